export interface HttpRequest {
  headers?: Record<string, string>
  body?: BodyInit
  /** In milliseconds. */
  timeout?: number
}

/** Sends one request and reads its JSON answer; rejects when there is none. */
export async function sendHttp(
  method: string,
  url: string,
  { headers, body, timeout }: HttpRequest,
) {
  const response = await fetch(url, {
    method,
    headers,
    body,
    signal: timeout ? AbortSignal.timeout(timeout) : undefined,
  })
  const reply: unknown = await response.json()
  return { reply, headers: response.headers }
}
