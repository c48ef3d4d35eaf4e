// Notices from the push service, as lines of one long answer.
import { channel } from './device'
import { settings } from './settings'
import { getLocVal } from './store'

let bound = new AbortController()

export const unbindAccount = () => bound.abort()

/** Registers the phone and binds it to an account; from then on it receives the account's notices, until it is unbound. */
export async function bindAccount(account: string, receive: (payload: string) => void) {
  unbindAccount()
  const { signal } = (bound = new AbortController())
  while (!signal.aborted) {
    try {
      const response = await fetch(settings.pushUrl, {
        method: 'PUT',
        signal,
        headers: {
          'Content-Type': 'application/json',
          'X-user_session_key': getLocVal('userSessionID'),
          channel,
        },
        body: JSON.stringify({ ...settings.push, account }),
      })
      if (!response.body || response.headers.get('content-type') !== 'application/x-ndjson') return // the next sign-in tries again
      let rest = ''
      for (const reader = response.body.pipeThrough(new TextDecoderStream()).getReader(); ;) {
        const { done, value } = await reader.read()
        if (done || signal.aborted) break
        const lines = (rest + value).split('\n')
        rest = lines.pop()!
        lines.forEach(receive)
      }
    } catch {
      /* lost, or unbound */
    }
    await new Promise(later => setTimeout(later, 10_000))
  }
}
