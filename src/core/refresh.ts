// Which windows show a record, and when they load again.
import { watch } from 'vue'
import { evaluate, nameOf, stack, type OpenWindow } from '@/platform/windows'
import { kinds, type Kind, type KindName } from '@/records/kinds'

/** By window, the call that has it load such records again. */
function callsFor(names: KindName[]) {
  const calls = new Map<string, string>()
  for (const name of names) {
    const { lists = [], page }: Kind = kinds[name]
    if (page) calls.set(nameOf(page), 'reload()')
    for (const list of lists) calls.set(list, 'reloadData()')
  }
  return calls
}

/**
 * Has the windows that show such records load again. The detail that a change is made in knows itself what has changed,
 * and a window that closes needs nothing.
 */
export function reloadWindows(names: KindName[], { name: own }: OpenWindow, closes = false) {
  for (const [name, call] of callsFor(names)) {
    const isServed = name === own && (closes || call === 'reload()')
    if (!isServed) evaluate(name, 'content', call)
  }
}

/** What waits for the member, and its counts: they load again once he has dealt with something. */
export const inboxCalls: [window: string, call: string][] = [
  ['ApproveList', 'reloadData()'],
  ['backlogList', 'reloadData()'],
  ['NewsIndex', 'getMsg()'],
]

/** Windows whose records may have changed: the answer was lost, and nobody knows. */
const inDoubt = new Map<OpenWindow, string>()

/** Has each of them load again as soon as it is on top: there the user sees whether the change has arrived. */
export function reloadWhenSeen(names: KindName[]) {
  const calls = callsFor(names)
  for (const window of stack) {
    const call = calls.get(window.name)
    if (call) inDoubt.set(window, call)
  }
  reloadSeen()
}

function reloadSeen() {
  const window = stack.at(-1)
  const call = window && inDoubt.get(window)
  if (!call) return
  inDoubt.delete(window)
  evaluate(window.name, 'content', call)
}
watch(() => stack.at(-1), reloadSeen)
watch(
  () => stack.length,
  () => {
    for (const window of inDoubt.keys()) if (!stack.includes(window)) inDoubt.delete(window)
  },
)
