/*
 * Tests the layer that sends requests to the business server, against a fetch that looks its
 * replies up in answers and notes each request in calls. A request first needs the server's
 * address, which is looked up unless thismasip is in the store, so tests that set it find their
 * own request at calls[0]. The rest is about what an answer may do: renew the session, end it, or
 * be dropped because the user has changed meanwhile.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { whyRefused } from '@/core/ask'
import { callAjaxService, path, refusal } from '@/core/request'
import pages from '@/pages'
import { notices } from '@/platform/alerts'
import { clearStore, getLocVal, setLocVal } from '@/platform/store'
import { usePages } from '@/platform/windows'

type Answer = { reply?: unknown; headers?: Record<string, string>; text?: string }
let answers: Record<string, Answer | 'lost'>
let calls: { url: string; method: string; body?: string; headers: Record<string, string> }[]

usePages(pages)
// The store, the alerts and both records start afresh, so that no session or server address leaks
// into the next test.
beforeEach(() => {
  clearStore(/^$/)
  notices.alerts = []
  calls = []
  answers = { '/config/GetConfigMasip': { reply: { Data: { Masip: 'https://business/web' } } } }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    calls.push({
      url,
      method: init.method!,
      body: init.body as string,
      headers: init.headers as Record<string, string>,
    })
    // The query is cut off before the lookup, so answers are keyed by the bare address. An address
    // without an entry gets an empty success.
    const answer = answers[url.split('?')[0]] ?? { reply: { status: 0, message: '', data: null } }
    // fetch rejects with a TypeError when the network fails, so a lost answer takes the same way
    // here.
    if (answer === 'lost') throw new TypeError('Failed to fetch')
    return new Response(answer.text ?? JSON.stringify(answer.reply), { headers: answer.headers })
  })
})

test('the business server is looked up once, also by requests that start together', async () => {
  await Promise.all([
    callAjaxService('POST', 'customer/list/1/15', { ptype: '0' }),
    callAjaxService('GET', 'schedule/query', { day: '1 号' }),
  ])
  await callAjaxService('PUT', 'customer', '{"id":1}')
  // Three requests share one lookup. An object becomes JSON in a POST and a query in a GET, where
  // the space turns into a plus, while a string is sent as it stands.
  expect(calls.map(({ method, url, body }) => [method, url, body])).toEqual([
    ['POST', '/config/GetConfigMasip', expect.stringContaining('"Platform"')],
    ['POST', 'https://business/web/customer/list/1/15', '{"ptype":"0"}'],
    ['GET', 'https://business/web/schedule/query?day=1+%E5%8F%B7', undefined],
    ['PUT', 'https://business/web/customer', '{"id":1}'],
  ])
})

test('a connection that hangs is given up after a minute', async () => {
  vi.useFakeTimers()
  // This promise settles only through the abort signal, so a request without a time limit would
  // stay open for good.
  vi.stubGlobal('fetch', (_: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((_, failed) => signal.addEventListener('abort', failed))
  })
  const answered = vi.fn()
  void callAjaxService('PUT', 'customer').then(answered)
  // The lookup takes up the first 60,000 ms and the request itself the second.
  await vi.advanceTimersByTimeAsync(120_000) // the lookup of the server hangs, too
  expect(answered).toHaveBeenCalledWith(undefined)
  vi.useRealTimers()
})

test.each<[string, Answer | 'lost']>([
  ['is lost', 'lost'],
  ['names no server', { reply: {} }],
  ['names something else', { reply: { Data: { Masip: 'javascript:1' } } }],
  ['is garbage', { text: '<html>' }],
])('a lookup that %s leaves the built-in server, and is made again', async (_, answer) => {
  answers['/config/GetConfigMasip'] = answer
  await callAjaxService('GET', 'a')
  await callAjaxService('GET', 'b')
  // The built-in address is not remembered after a failed lookup, so the second request asks again
  // instead of staying with it.
  expect(calls.map(({ url }) => url)).toEqual([
    '/config/GetConfigMasip',
    '/web/a',
    '/config/GetConfigMasip',
    '/web/b',
  ])
})

test('a renewed session is taken from GET and POST, never from the login or a PUT', async () => {
  setLocVal('thismasip', 'https://business/web')
  const renews = (key: string) => ({
    reply: { status: '0' },
    headers: { 'x-user_session_key': key },
  })
  answers = {
    'https://business/web/a': renews('new'),
    'https://business/web/b': renews('no'),
    'https://business/web/member/ldap/login': renews('no'),
  }
  await callAjaxService('GET', 'a')
  await callAjaxService('PUT', 'b')
  await callAjaxService('POST', 'member/ldap/login', { username: '陈', password: 'a+/=' })
  expect(getLocVal('userSessionID')).toBe('new')
  // The request is under way when the session becomes 'next'. Its answer still brings 'new' and
  // must not put the older key back.
  const late = callAjaxService('GET', 'a')
  setLocVal('userSessionID', 'next')
  await late
  expect(getLocVal('userSessionID')).toBe('next')
  expect(calls[1].headers['X-user_session_key']).toBe('new')
  // The login is sent as a form, not as JSON, so the plus, slash and equals sign of the password
  // have to be escaped.
  expect(calls[2].body).toBe('username=%E9%99%88&password=a%2B%2F%3D')
})

test('an ended session is told once, and nobody is answered', async () => {
  setLocVal('thismasip', 'https://business/web')
  setLocVal('userSessionID', 'ended')
  setLocVal('noLoginTime', '1')
  answers = { 'https://business/web/a': { reply: { status: '401', message: 'x' } } }
  const answered = vi.fn()
  void callAjaxService('GET', 'a').then(answered)
  void callAjaxService('PUT', 'a').then(answered)
  await expect.poll(() => notices.alerts).toMatchObject([{ text: '用户凭证已过期，请重新登录' }])
  // Gives a second alert, or a late answer, the time to turn up before both are ruled out.
  await new Promise(later => setTimeout(later, 20))
  expect(notices.alerts).toHaveLength(1)
  expect(answered).not.toHaveBeenCalled()
  expect(getLocVal('noLoginTime')).toBe('')
})

test('a late answer speaks to nobody but the user who has asked', async () => {
  setLocVal('thismasip', 'https://business/web')
  setLocVal('userCode', 'car')
  setLocVal('userSessionID', 'first')
  setLocVal('noLoginTime', '1')
  answers = {
    'https://business/web/renews': { reply: { status: 0 }, headers: { 'x-user_session_key': 'x' } },
    'https://business/web/ended': { reply: { status: 401 } },
  }
  const answered = vi.fn()
  for (const path of ['renews', 'ended']) void callAjaxService('GET', path).then(answered)
  // The user changes before either answer can arrive, as promises continue only after this code
  // has run. The renewed key and the ended session both belong to car and must not touch the
  // manager's session.
  setLocVal('userCode', 'manager')
  setLocVal('userSessionID', 'next')
  await new Promise(later => setTimeout(later, 20))
  expect([getLocVal('userSessionID'), getLocVal('noLoginTime')]).toEqual(['next', '1'])
  expect(notices.alerts).toEqual([])
  expect(answered).not.toHaveBeenCalled()
})

test.each<[string, Answer | 'lost']>([
  ['lost', 'lost'],
  ['garbage', { text: 'oops' }],
  ['no envelope', { reply: {} }],
])('an answer that is %s is a failure', async (_, answer) => {
  setLocVal('thismasip', 'https://business/web')
  answers = { 'https://business/web/a': answer }
  expect(await callAjaxService('GET', 'a')).toBeUndefined()
})

test('rows that come without an envelope are its data', async () => {
  setLocVal('thismasip', 'https://business/web')
  answers = { 'https://business/web/a': { reply: [{ id: 1 }] } }
  expect(await callAjaxService('POST', 'a')).toMatchObject({ status: 0, data: [{ id: 1 }] })
})

test('refused form data speaks through its first entry, if it has one', () => {
  // With status 400, as text or number, the message of the first entry wins. With another status
  // the general message wins, and the entry is used only when that one is empty.
  expect(refusal({ status: '400', message: '有误', data: [{ message: '名称过长' }] })).toBe(
    '名称过长',
  )
  expect(refusal({ status: 400, message: '有误', data: null })).toBe('有误')
  expect(refusal({ status: 1, message: '有误', data: [{ message: '名称过长' }] })).toBe('有误')
  expect(refusal({ status: 1, message: '', data: [{ message: '名称过长' }] })).toBe('名称过长')
})

test('a refusal that says nothing is not blamed on the line', () => {
  const silent = { status: 1, message: '', data: null }
  expect(whyRefused(silent)).toBe('操作失败，请稍后重试！')
  expect(whyRefused(silent, '删除失败，请重试！')).toBe('删除失败，请重试！')
})

test('values in an address can not leave their place', () => {
  // Each inserted value is encoded, so a slash becomes %2F and a question mark %3F, and the value
  // stays a single segment. The literal parts keep their slashes.
  expect(path`customer/${'../a?b/c'}/${7}`).toBe('customer/..%2Fa%3Fb%2Fc/7')
})
