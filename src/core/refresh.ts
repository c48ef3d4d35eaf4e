// Which windows show a record, and when they load again.
import { watch } from 'vue'
import {
  callWindow,
  nameOf,
  stack,
  waiting,
  type Address,
  type OpenWindow,
  type WindowName,
} from '@/platform/windows'
import { kinds, type KindName } from '@/records/kinds'

/** A call by the name of its window. */
export type WindowCall = [window: WindowName, call: string]

/** A name that no window has doesn't compile. */
interface Shown {
  page?: Address
  lists?: readonly WindowName[]
}

/** What has the windows that show such records load again. */
function callsFor(names: KindName[]) {
  const calls = new Map<string, string>()
  for (const name of names) {
    const { lists = [], page }: Shown = kinds[name]
    if (page) calls.set(nameOf(page), 'reload()')
    for (const list of lists) calls.set(list, 'reloadData()')
  }
  return calls
}

/** Windows whose records may have changed: the answer was lost, and nobody knows. */
const inDoubt = new Map<OpenWindow, string>()

/** A list that can't be read is in doubt from then on. */
async function read(window: OpenWindow, call: string) {
  const isRead = await callWindow(window, call)
  if (isRead === false && stack.includes(window)) inDoubt.set(window, call)
}

/**
 * Has the windows that show such records load again. The detail that a change is made in knows itself what has changed,
 * and a window that closes needs nothing.
 */
export function reloadWindows(names: KindName[], { name: own }: OpenWindow, closes = false) {
  for (const [name, call] of callsFor(names)) {
    const isServed = name === own && (closes || call === 'reload()')
    if (!isServed) reloadNow([name, call])
  }
}

/**
 * Each task may have a window of the name, and all of them load again. One that does so now needn't do it once more when it
 * is seen.
 */
export function reloadNow([name, call]: [name: string, call: string]) {
  queueMicrotask(() => {
    for (const window of [...waiting, ...stack]) if (window.name === name) void read(window, call)
  })
  for (const [window, doubt] of inDoubt) {
    if (window.name === name && doubt === call) inDoubt.delete(window)
  }
}

/** What waits for the member, and its counts: they load again once something has been dealt with. */
export const inboxCalls: WindowCall[] = [
  ['ApproveList', 'reloadData()'],
  ['backlogList', 'reloadData()'],
  ['NewsIndex', 'getMsg()'],
]

/**
 * Has each of them load again as soon as it is on top: there the user sees whether the change has arrived. A detail that
 * has been refused a change knows itself what to do.
 */
export function reloadWhenSeen(names: KindName[], others: WindowCall[] = [], refused?: OpenWindow) {
  const calls = new Map([...callsFor(names), ...others])
  for (const window of stack) {
    const call = calls.get(window.name)
    const isServed = window === refused && call === 'reload()'
    if (call && !isServed) inDoubt.set(window, call)
  }
  void reloadSeen()
}

async function reloadSeen() {
  const window = stack.at(-1)
  const call = window && inDoubt.get(window)
  if (!call) return
  inDoubt.delete(window)
  await read(window, call)
}
watch(() => stack.at(-1), reloadSeen)
watch(
  () => stack.length,
  () => {
    for (const window of inDoubt.keys()) if (!stack.includes(window)) inDoubt.delete(window)
  },
)
