import { zipSync } from 'fflate'
import { afterEach, expect, it, vi } from 'vitest'
import { showNotice } from '@/pages/shell/pushNotices'
import { isNewer } from '@/pages/shell/update'
import { notices } from '@/platform/alerts'
import { publish } from '@/platform/channels'
import { downloadPackage, installPackage } from '@/platform/package'
import { getLocVal } from '@/platform/store'
import { downloadFile, type Part } from '@/platform/transfers'
import { stack } from '@/platform/windows'
import { settings } from '../server/settings'
import { front, onTop, see, sent, server, start, tap, type } from './screen'
import type { Trouble } from './testServer'

const running = vi.hoisted(() => ({ version: '' }))
vi.mock('@/platform/package', async original => ({
  ...(await original<typeof import('@/platform/package')>()),
  canReplacePackage: () => Boolean(running.version),
  packageVersion: () => running.version,
}))
afterEach(() => {
  running.version = ''
})

const open = (keys: Record<string, string> = {}) =>
  start('CRMLogin', 'CRMLogin', { userSessionID: '', ...keys })

async function signIn(account: string, password = settings.demoPassword) {
  await type('账号', ` ${account} `)
  await type('密码', password)
  await tap('登录')
}

it('tells who starts without a network that the app goes on by itself, and lets them in', async () => {
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  start('CRMLogin', 'CRMLogin', { userCode: 'car', noLoginTime: '1' })
  await see('当前没有网络，恢复后将自动进入')
  network.mockRestore()
  dispatchEvent(new Event('online'))
  await onTop('Home')
})

it('signs in one user after the other, and the second finds nothing of the first', async () => {
  open({
    CusID: '7',
    poolData: '{"poolIds":[503]}',
    ProductCheckHistory: '[{"pMark":"PP","costPrice":8900}]',
    admincomeBackValueByOrder: '{"id":1}',
  })
  await signIn('admin')
  await onTop('Home')
  await expect.poll(() => getLocVal('isAdmin')).toBe('true')
  stack.splice(1)
  publish('removeLoginPassword')

  await signIn('engineering')
  await onTop('Home')
  await expect
    .poll(() =>
      Object.fromEntries(
        [
          'userCode',
          'userName',
          'isAdmin',
          'CRMindexcode',
          'userDeptType',
          'CusID',
          'poolData',
          'ProductCheckHistory',
        ].map(key => [key, getLocVal(key)]),
      ),
    )
    .toEqual({
      userCode: 'engineering',
      userName: '林静',
      isAdmin: 'false',
      CRMindexcode: 'proj',
      userDeptType: '2',
      CusID: '',
      poolData: '',
      ProductCheckHistory: '',
    })
  expect(JSON.parse(getLocVal('UserRole'))).not.toContain(9999)
  expect(getLocVal('admincomeBackValueByOrder')).toBe('{"id":1}')
  expect(document.querySelector<HTMLInputElement>('[placeholder=密码]')!.value).toBe('')
})

it('tells once that the rights are lost, and asks for them again as soon as they are looked for', async () => {
  open()
  server.nextCall('member/member/getRoleAndStation', { drop: true })
  server.nextCall('custpool/list/filteruser', { drop: true })
  await signIn('car')
  await see('网络异常，请稍后重试！')
  expect(notices.alerts).toHaveLength(1)
  await tap('CRM')
  // Long before the app would have tried again by itself.
  await expect.poll(() => front().textContent).toContain('汽车料订单')
  expect(notices.alerts).toHaveLength(1)
})

it.each([
  ['no user code', '请输入用户名！', '', '', 0],
  ['no password', '请输入密码！', 'car', '', 0],
  ['a wrong password', '用户名或密码错误', 'car', 'wrong', 1],
  ['a refused key', '系统维护中', 'car', 'x', 0, { status: 1, message: '系统维护中' }],
  ['an unusable key', '网络异常，请稍后重试！', 'car', 'x', 0, { status: 0, data: '' }],
  ['a lost key', '网络异常，请稍后重试！', 'car', 'x', 0, { drop: true }],
])('stays on the form after %s', async (_, text, account, password, logins, trouble?: Trouble) => {
  open()
  if (trouble) server.nextCall('member/ldap/getKey', trouble)
  await signIn(account, password)
  await see(text)
  expect(stack).toHaveLength(1)
  expect(getLocVal('noLoginTime')).toBe('')
  expect(server.received.filter(({ path }) => path === 'member/ldap/login')).toHaveLength(logins)
})

it('comes back without a password', async () => {
  start('CRMLogin', 'CRMLogin', { noLoginTime: '1000', userCode: 'car' })
  await onTop('Home')
  await sent('GET order/queryDept')
  expect(server.received.some(({ path }) => path.startsWith('member/ldap'))).toBe(false)
})

it('gets the first tab ready while the start is checked, and opens it once the check allows it', async () => {
  running.version = '1.0.9'
  start('CRMLogin', 'CRMLogin', { noLoginTime: '1000', userCode: 'car' })
  server.nextCall('Pkg/GetNewVersion', { status: 0, data: { version: '1.1', needConfirm: 'T' } })
  await sent('POST schedule/query')
  await see('现在要更新吗？')
  expect(stack.at(-1)!.name).toBe('CRMLogin')
  await tap('下次再说')
  await onTop('Home')

  start('CRMLogin', 'CRMLogin', { noLoginTime: '1000', userCode: 'car' })
  server.nextCall('Pkg/GetNewVersion', { status: 1 })
  await see('暂时无法启动')
  expect(stack.at(-1)!.name).toBe('CRMLogin')
})

it.each([
  ['1.0.10', '1.0.9', true],
  ['1.0.9', '1.0.10', false],
  ['1.0.9', '1.0.9', false],
  ['1.1', '1.0.9', true],
  ['1.0.0', '1.0', false],
  ['1.0.b', '1.0.a', true],
  ['1.0.1', '', false],
])('package %s over %s: %s', (version, than, newer) => expect(isNewer(version, than)).toBe(newer))

it.each([
  [
    'a package that asks',
    { version: '1.0.10', needConfirm: 'T' },
    '发现新版本的APP，现在要更新吗？',
  ],
  ['a package that neither forces nor asks', { version: '1.0.10' }, '版本 1.0.9'],
  ['the running package', { version: '1.0.9', forceupdate: 'T' }, '版本 1.0.9'],
  ['no package at all', {}, '未找到应用，请联系管理员'],
])('goes on at the start after %s', async (_, data, text) => {
  running.version = '1.0.9'
  open()
  server.nextCall('Pkg/GetNewVersion', { status: 0, data })
  await see(text)
})

const newest = { version: '1.0.10', needConfirm: 'T', pkgFileUrl: 'http://elsewhere/1.0.10.zip' }

it('installs a package from a protected address only, and goes on without one that can wait', async () => {
  running.version = '1.0.9'
  open()
  server.nextCall('Pkg/GetNewVersion', { status: 0, data: newest })
  server.nextCall('Pkg/GetNewVersion', { status: 0, data: newest })
  await tap('立即更新')
  await see('更新失败，请稍后重试')
  await tap('暂不更新')
  await see('版本 1.0.9')
})

it('installs a forced package without a question, and offers no way past it', async () => {
  running.version = '1.0.9'
  open()
  server.nextCall('Pkg/GetNewVersion', { status: 0, data: { ...newest, forceupdate: 'T' } })
  server.nextCall('Pkg/GetNewVersion', { drop: true })
  await see('网络超时，请稍候重试！')
  await see('重试')
  expect(front().textContent).not.toContain('暂不更新')
})

it('asks about a forced package that did not come up before, and goes on without it', async () => {
  running.version = '1.0.9'
  open({ MainAppVersion: '1.0.10' })
  server.nextCall('Pkg/GetNewVersion', { status: 0, data: { version: '1.0.10', forceupdate: 'T' } })
  await tap('下次再说')
  await see('版本 1.0.9')
})

const startPage = new TextEncoder().encode('<meta name="version" content="1.0.1">')
it.each([
  ['../x.js', { 'index.html': startPage, '../x.js': startPage }, 'outside its folder'],
  ['/x.js', { 'index.html': startPage, '/x.js': startPage }, 'outside its folder'],
  ['no start page', { 'x.js': startPage }, 'does not hold'],
  ['another version', { 'index.html': new Uint8Array() }, 'does not hold'],
])('refuses an archive with %s', async (_, files, problem) => {
  await expect(
    installPackage(
      new Blob([zipSync(files as Record<string, Uint8Array>) as Uint8Array<ArrayBuffer>]),
      '1.0.1',
    ),
  ).rejects.toThrow(problem)
})

it('refuses an archive that would fill the phone, before it is unpacked', async () => {
  const archive = zipSync({ 'index.html': startPage }, { level: 0 }) as Uint8Array<ArrayBuffer>
  const bytes = new DataView(archive.buffer, archive.byteOffset)
  const directory = bytes.getUint32(archive.length - 6, true)
  bytes.setUint32(directory + 24, 2 ** 30, true) // the unpacked size of the first file
  await expect(installPackage(new Blob([archive]), '1.0.1')).rejects.toThrow('too large')
})

it.each([
  'http://host/one.zip',
  'http://localhost.host/one.zip',
  'http://127.0.0.1.host/one.zip',
  'data:application/zip,abc',
])('takes no archive from %s, which others could have changed', async address => {
  const folder = { match: async () => undefined, delete: async () => false }
  vi.stubGlobal('caches', { open: async () => folder })
  vi.stubGlobal('fetch', async () => new Response('abc'))
  await expect(downloadPackage(address, () => {})).rejects.toThrow('not protected')
})

it.each([
  [
    'goes on with an interrupted archive',
    'https://host/one.zip',
    'today',
    ['', 'bytes=3-'],
    'abcdef',
  ],
  [
    'starts again when the archive has changed',
    'https://host/one.zip',
    'tomorrow',
    ['', 'bytes=3-', ''],
    'def',
  ],
  ['never mixes the archives of two addresses', 'https://host/two.zip', 'today', ['', ''], 'def'],
])('%s', async (_, second, changed, ranges, content) => {
  const files = new Map<string, Response>()
  vi.stubGlobal('caches', {
    open: async () => ({
      match: async (key: string) => files.get(key),
      put: async (key: string, file: Response) => {
        files.set(key, file)
      },
      delete: async (key: string) => files.delete(key),
    }),
  })
  const asked: string[] = []
  vi.stubGlobal('fetch', async (_: string, init?: { headers: { Range: string } }) => {
    const range = init?.headers.Range ?? ''
    if (asked.push(range) > 1)
      return new Response('def', {
        status: range ? 206 : 200,
        headers: { 'last-modified': changed },
      })
    return new Response(
      new ReadableStream({
        start: stream => stream.enqueue(new TextEncoder().encode('abc')),
        pull: stream => stream.error(new Error('lost')),
      }),
      { headers: { 'last-modified': 'today' } },
    )
  })
  await expect(downloadPackage('https://host/one.zip', () => {})).rejects.toThrow('lost')
  expect(await (await downloadPackage(second, () => {})).text()).toBe(content)
  expect(asked).toEqual(ranges)
})

it('gives up a download whose connection has died, and keeps what has arrived', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (_: string, { signal }: { signal: AbortSignal }) => {
    const start = (stream: ReadableStreamDefaultController) => {
      stream.enqueue(new TextEncoder().encode('abc'))
      signal.onabort = () => stream.error(signal.reason)
    }
    return new Response(new ReadableStream({ start }))
  })
  const keep = vi.fn<(part: Part) => void>()
  const download = downloadFile('https://host/one.zip', undefined, { keep })
  const end = expect(download).rejects.toThrow()
  await vi.advanceTimersByTimeAsync(90_000)
  vi.useRealTimers()
  await end
  expect(keep.mock.calls[0][0].data.size).toBe(3)
})

const application = [
  { pushKey: 'tmaId', pushValue: '5' },
  { pushKey: 'tmaId', pushValue: '6' },
]
const aps = { alert: { title: '提醒', body: '今天有客户拜访' } }
it.each([
  [
    'opens the application that it names last',
    '1000',
    { customBody: application, aps },
    'TrialMoldDetail',
    0,
  ],
  [
    'shows its words while nobody is signed in',
    '',
    { customBody: application, aps },
    'CRMLogin',
    1,
  ],
  ['shows its words', '1000', { aps }, 'CRMLogin', 1],
  ['is dropped without words', '1000', {}, 'CRMLogin', 0],
])('a notice %s', (_, noLoginTime, payload, front, alerts) => {
  open({ noLoginTime })
  showNotice(JSON.stringify(payload))
  expect(stack.at(-1)!.name).toBe(front)
  expect(notices.alerts).toHaveLength(alerts)
  if (front !== 'CRMLogin') expect(getLocVal('TryModelID')).toBe('6')
})

it('receives what the server sends to the signed-in member', async () => {
  open()
  await signIn('car')
  await expect.poll(() => server.world.phones.size).toBe(1)
  server.world.sendNotice('manager', { title: '', text: '给别人的通知' })
  server.world.sendNotice('car', { title: '提醒', text: '今天有客户拜访' })
  await expect.poll(() => notices.alerts).toEqual([{ title: '提醒', text: '今天有客户拜访' }])
})
