export interface HttpRequest {
  headers?: Record<string, string>
  body?: BodyInit
  /** Milliseconds; none waits as long as the connection does. */
  timeout?: number
}

/** Sends one request and reads its JSON answer. Rejects with "timeout", "network" or "parse". */
export async function sendHttp(method: string, url: string, { headers, body, timeout }: HttpRequest = {}) {
  const signal = timeout ? AbortSignal.timeout(timeout) : undefined
  const response = await fetch(url, { method, headers, body, signal })
    .catch(error => Promise.reject(error?.name === 'TimeoutError' ? 'timeout' : 'network'))
  const reply: unknown = await response.json().catch(() => Promise.reject('parse'))
  return { reply, headers: response.headers }
}
