/*
 * Tests the window stack directly, without drawing a screen: how windows are opened, reused, left
 * and closed, how calls written as text reach them, and how pages are fetched ahead. The last
 * element of stack is the window in front. The stack, the page table and localStorage are shared
 * by the tests, so the first two are reset around each test that alters them and the store is
 * emptied before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import pages from '@/pages'
import { getLocVal, setLocVal } from '@/platform/store'
import {
  callText,
  closeWindow,
  endWait,
  evaluate,
  goBack,
  leave,
  openWindow,
  parseCall,
  preparePage,
  stack,
  usePages,
  type Address,
} from '@/platform/windows'

usePages(pages)
const open = (name: string, page: Address = 'CommonUnopen') => openWindow(page, name)
beforeEach(() => {
  // Empties the array in place, since an imported binding cannot be assigned a new one.
  stack.length = 0
  localStorage.clear()
})

test('an open window comes forward as it stands', () => {
  open('a')
  open('b')
  const first = stack[0]
  open('a')
  expect(stack.map(window => window.name)).toEqual(['b', 'a'])
  expect(stack[1]).toBe(first)
})

test('another page or another record loads afresh', () => {
  open('a')
  const first = stack[0]
  open('a', 'CRMLogin')
  expect(stack).toHaveLength(1)
  expect(stack[0]).not.toBe(first)

  setLocVal('CusID', 1)
  // startedFrom remembers the stored values a window was started with. No page runs here to record
  // them, so the test does it; the window is kept while CusID still equals '1' and replaced once
  // it is 2.
  stack[0].startedFrom.set('CusID', '1')
  const started = stack[0]
  open('a', 'CRMLogin')
  expect(stack[0]).toBe(started)
  setLocVal('CusID', 2)
  open('a', 'CRMLogin')
  expect(stack[0]).not.toBe(started)
})

test('what the user has written stays below another record, and comes forward with its own', () => {
  open('a')
  setLocVal('CusID', 1)
  stack[0].startedFrom.set('CusID', '1')
  // A window that holds work is not replaced but stays in the stack below the new one.
  stack[0].holdsWork = () => true
  const [first] = stack
  for (const id of [2, 3]) {
    setLocVal('CusID', id)
    open('a')
    stack.at(-1)!.startedFrom.set('CusID', String(id))
    // Record 3 takes the place of record 2, which holds no work, so the stack does not grow beyond
    // two.
    expect(stack).toHaveLength(2)
  }
  setLocVal('CusID', 1)
  open('a')
  expect(stack.at(-1)).toBe(first)
})

test('the back key closes the newest panel, then asks the window, then closes it, but never one of the shell that has come up', () => {
  openWindow('CommonUnopen', 'home', true)
  open('a')
  const panels = stack[1].panels
  // A panel is represented by the function that closes it, which also has to take itself off the
  // list.
  panels.push(() => panels.pop())
  goBack()
  expect(panels).toHaveLength(0)
  // Returning true means that the window has dealt with the key itself, so it stays open.
  stack[1].beforeBack = () => true
  goBack()
  expect(stack).toHaveLength(2)
  stack[1].beforeBack = undefined
  panels.push(() => panels.pop())
  leave() // by the header's key, whatever hangs under it
  goBack()
  expect(stack.map(window => window.name)).toEqual(['home'])
  openWindow('CommonUnopen', 'tab', true)
  // A shell window that could not be loaded is the exception: the back key may close it.
  stack[1].failed = true
  goBack()
  expect(stack.map(window => window.name)).toEqual(['home'])
})

test('a tab whose code has come late stays like any other', async () => {
  vi.useFakeTimers()
  let arrive: (module: object) => void
  const late = () =>
    new Promise<object>(come => {
      arrive = come
    })
  usePages({ ...pages, CommonUnopen: late })
  openWindow('CommonUnopen', 'home', true)
  // Ten seconds without the page's code mark the window as failed. When the code does arrive, the
  // mark must no longer let the back key close the tab.
  vi.advanceTimersByTime(10_000)
  expect(stack[0].failed).toBe(true)
  arrive!({ default: {} })
  await expect.poll(() => stack[0].screen).toBeTruthy()
  goBack()
  expect(stack.map(window => window.name)).toEqual(['home'])
  usePages(pages)
  vi.useRealTimers()
})

// Accepted is one call with literal arguments, in either kind of quotes and with an optional
// semicolon. An expression such as document.cookie or a second call yields undefined. callText
// writes an undefined argument as null, so later arguments would keep their places.
test.each([
  ['reloadData()', ['reloadData', []]],
  ['getData(true);', ['getData', [true]]],
  [' set(\'2\', "it\'s", {"a":[1]}) ', ['set', ['2', "it's", { a: [1] }]]],
  [callText('setDept', { name: 'a\'b")(' }, undefined), ['setDept', [{ name: 'a\'b")(' }, null]]],
  ['alert(document.cookie)', undefined],
  ['a();b()', undefined],
  ['', undefined],
])('the call text %s', (text, call) => expect(parseCall(text)).toEqual(call))

test('a call reaches the function that a window offers, and nothing else', async () => {
  open('a')
  const reloadData = vi.fn()
  stack[0].offers.set('reloadData', reloadData)
  evaluate('a', 'reloadData(1)')
  evaluate('b', 'reloadData(2)')
  // constructor exists on ordinary objects, so a plain property lookup would find it; only names
  // that were offered may be called.
  evaluate('a', 'constructor(3)')
  // Calls are delivered later, not during evaluate, so the test has to wait before it counts them.
  await new Promise(later => setTimeout(later, 10))
  expect(reloadData.mock.calls).toEqual([[1]])
})

test('a window that comes back over another one of its name is the one that is meant by it', async () => {
  open('form')
  const [first] = stack
  // While something is being sent, leaving does not destroy the window: endWait can bring it back,
  // even though a second one of that name has been opened meanwhile.
  first.sending = 1
  leave()
  open('form')
  endWait(first, true)
  expect(stack).toHaveLength(2)

  const setDept = vi.fn()
  first.offers.set('setDept', setDept)
  evaluate('form', 'setDept(7)')
  await expect.poll(() => setDept).toHaveBeenCalledWith(7)
  // Both windows are called form, and the one that came back is closed.
  closeWindow('form')
  expect(stack).not.toContain(first)
})

test('pages that will probably be opened are fetched one at a time, those of the newest screen first', async () => {
  const asked: string[] = []
  let arrives = () => {}
  // Notes the order of requests and stays unfinished until arrives is called, so the test decides
  // when the next page may be fetched.
  const fetched = (name: string) => () => {
    asked.push(name)
    return new Promise<void>(done => {
      arrives = done
    })
  }
  usePages({
    ...pages,
    CRMIndex: fetched('CRM'),
    MyIndex: fetched('me'),
    Settings: fetched('settings'),
  })
  preparePage('CRMIndex', 'MyIndex')
  await expect.poll(() => asked).toEqual(['CRM'])
  preparePage('Settings')
  arrives()
  // settings was asked for last but overtakes me, which had been waiting since the first call.
  await expect.poll(() => asked).toEqual(['CRM', 'settings'])
  arrives()
  await expect.poll(() => asked).toEqual(['CRM', 'settings', 'me'])
  usePages(pages)
})

test('a full phone hands over until the app ends, and brings no old value back', () => {
  setLocVal('CusID', 1)
  // Keeps the real store at hand, because the stub takes over its name while still reading and
  // removing through it.
  const storage = localStorage
  vi.stubGlobal('localStorage', {
    setItem() {
      throw new Error('full')
    },
    getItem: (key: string) => storage.getItem(key),
    removeItem: (key: string) => storage.removeItem(key),
  })
  setLocVal('CusID', 2)
  expect(getLocVal('CusID')).toBe('2')
  vi.unstubAllGlobals()
  // The new value lived in memory only. The old '1' must have been removed from the real store, or
  // it would return at the next start.
  expect(localStorage.getItem('CusID')).toBeNull()
})
