/**
 * The full address, if it is one of the web: any other could run a script or look into the phone, and an empty one is that
 * of the app itself.
 */
export function webAddress(address: string) {
  if (!address) return
  try {
    const { href, protocol } = new URL(address, location.href)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return
  }
}

export interface HttpRequest {
  headers?: Record<string, string>
  body?: BodyInit
  /** In milliseconds; a connection may hang for ever. */
  timeout?: number
}

/** Sends one request and reads its JSON answer; rejects when there is none. */
export async function sendHttp(
  method: string,
  url: string,
  { headers, body, timeout = 60_000 }: HttpRequest,
) {
  const connection = new AbortController()
  const end = setTimeout(() => connection.abort(), timeout)
  try {
    const response = await fetch(url, { method, headers, body, signal: connection.signal })
    const reply: unknown = await response.json()
    return { reply, headers: response.headers }
  } finally {
    clearTimeout(end)
  }
}
