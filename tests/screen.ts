// The whole app over the business server in memory, driven by what the user reads and taps.
import { expect, vi } from 'vitest'
import { createApp as createVueApp, nextTick, type App as VueApp } from 'vue'
import App from '@/App.vue'
import pages from '@/pages'
import { closeToast, notices } from '@/platform/alerts'
import { setLocVal } from '@/platform/store'
import { closeAllBut, goBack, openWindow, stack, usePages, type Address } from '@/platform/windows'
import { createTestServer } from './testServer'

export type Account = 'car' | 'engineering' | 'manager' | 'admin'

usePages(pages)

let running: VueApp | undefined
export let server: ReturnType<typeof createTestServer>

/** Opens a window as a signed-in member, over a fresh server. The keys are what its opener leaves in the store. */
export function start(
  name: string,
  address: Address,
  keys: Record<string, unknown> = {},
  account: Account = 'car',
) {
  running?.unmount()
  closeAllBut('')
  notices.alerts = []
  closeToast()
  localStorage.clear()
  const own = createTestServer()
  server = own
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    const answer = await own.api.request(url, init)
    // What an earlier test still waits for is told in none that comes after it.
    return own === server ? answer : new Promise(() => {})
  })
  become(account, keys)

  document.body.innerHTML = '<div id="app"></div>'
  running = createVueApp(App)
  running.mount('#app')
  openWindow(address, name)
}

/** The phone is in this member's hands from now on. */
export function become(account: Account, keys: Record<string, unknown> = {}) {
  const member = server.world.staff.find(one => one.account === account)!
  const { rights, isAdmin, deptType, pools } = member
  const [firstLine, ...furtherLines] = pools.map(
    id => server.world.pools.find(pool => pool.id === id)!.code,
  )
  const profile = {
    thismasip: 'http://server/web',
    userSessionID: server.openSession(member),
    userId: member.id,
    userName: member.name,
    userInfo: member,
    UserRole: rights,
    isAdmin,
    userDeptType: deptType,
    CRMindexcode: firstLine,
    furtherPoolCodes: furtherLines.join(),
  }
  for (const [key, value] of Object.entries({ ...profile, ...keys })) {
    setLocVal(key, typeof value === 'string' ? value : JSON.stringify(value))
  }
}

export const open = (name: string, address: Address) => openWindow(address, name)
export const back = goBack

/** Nothing keeps the customer from being deleted any more. */
export function endBusiness(customer: { id: number }) {
  const { carOrders, opportunities, orders } = server.world
  for (const order of [...orders, ...carOrders]) {
    if (order.customerId === customer.id) order.statusKey = '4'
  }
  for (const chance of opportunities) {
    if (chance.customerId === customer.id) chance.closeFlag = 1
  }
}

/** The open windows, the topmost last. */
export const windows = () => stack.map(({ name }) => name)
export const onTop = (name: string) => expect.poll(() => windows().at(-1)).toBe(name)

export const front = () => document.querySelector<HTMLElement>(`#window-${stack.at(-1)?.id}`)!
const text = () =>
  [
    front()?.textContent,
    notices.toast,
    ...notices.alerts.map(({ title, text }) => title + text),
  ].join(' ')

export const see = (wanted: string) => expect.poll(text).toContain(wanted)
export const gone = (unwanted: string) => expect.poll(text).not.toContain(unwanted)

/** Waits for an element, which may have to be drawn first. */
export async function found<Found>(find: () => Found | null | undefined, what = 'the element') {
  await expect.poll(find, { message: what }).toBeTruthy()
  return find()!
}

/** Taps what reads so, or is labelled so; the last such element is the innermost and the topmost. */
export async function tap(label: string) {
  await nextTick() // a window that has just been opened isn't drawn yet
  // A panel that is sliding out takes no taps.
  const named = () =>
    [...front().querySelectorAll<HTMLElement>('*')].findLast(
      element =>
        (element.textContent?.trim() === label || element.getAttribute('aria-label') === label) &&
        !element.closest('.panel-leave-active, .menu-leave-active'),
    )
  const element = await found(named, `what reads "${label}"`)
  element.click()
}

export function tapTwice(label: string) {
  const button = [...front().querySelectorAll('button')].find(
    one => one.textContent!.trim() === label || one.getAttribute('aria-label') === label,
  )!
  button.click()
  button.click()
}

/** Types into the field with this placeholder or label; of several, into the one that is meant. */
export async function type(field: string, value: string, nth = 0) {
  await nextTick() // a window that has just been opened isn't drawn yet
  const find = () =>
    [...front().querySelectorAll<HTMLInputElement>('input, textarea')].filter(
      input => input.placeholder === field || input.getAttribute('aria-label') === field,
    )[nth]
  const input = await found(find, `the field "${field}"`)
  input.value = value
  for (const event of ['input', 'change']) input.dispatchEvent(new Event(event, { bubbles: true }))
}

/** Waits until the server has had the request this many times, and answers its last body. */
export async function sent(request: string, times = 1) {
  const [method, path] = request.split(' ')
  const of = () => server.received.filter(entry => entry.method === method && entry.path === path)
  await expect.poll(() => of().length, { message: request }).toBe(times)
  return JSON.parse(of().at(-1)?.body || 'null')
}
