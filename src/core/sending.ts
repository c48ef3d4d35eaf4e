// What is on its way to the server, here or where the app is open once more: all of it ends with the session.
import { watch } from 'vue'
import { stack, waiting } from '@/platform/windows'

/** What waits for an answer of the user, or for their next sign-in, isn't on its way. */
const isSending = () =>
  stack.at(-1)?.name !== 'CRMLogin' &&
  [...stack, ...waiting].some(({ sending, asking }) => sending > asking)

async function sentHere() {
  if (isSending()) await new Promise(end => watch(isSending, end, { once: true }))
}

/** The tabs of a browser know of each other by a lock: those that send share it. Some browsers have none. */
const lock = 'sending'

export function tellOtherTabs() {
  watch(isSending, sends => {
    if (sends) void navigator.locks?.request(lock, { mode: 'shared' }, sentHere)
  })
}

export async function everythingSent() {
  await sentHere()
  await navigator.locks?.request(lock, () => {})
}
