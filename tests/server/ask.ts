// The business server, asked without the app.
import { createTestServer } from '../testServer.ts'

export interface Reply<Data> {
  status: number | string
  message: string
  data: Data
}

/**
 * Importers see the new server after each start because the binding is live; a copy kept in a
 * variable would stay with the old one.
 */
export let server: ReturnType<typeof createTestServer>
export function startServer() {
  server = createTestServer()
}

export const memberOf = (account: string) =>
  server.world.staff.find(member => member.account === account)!

/**
 * The request is a method and a path parted by a space. An object is turned into JSON, while text
 * goes out as it stands, so broken JSON can be sent too.
 */
export const send = (key: string, request: string, body?: object | string) => {
  const [method, path] = request.split(' ')
  return server.api.request(`http://server/web/${path}`, {
    method,
    headers: { 'x-user_session_key': key },
    body: typeof body === 'object' ? JSON.stringify(body) : body,
  })
}

/** What a member is answered, in a session of their own. */
export async function ask<Data = never>(account: string, request: string, body?: object | string) {
  // Opens another session for every call, so calls don't depend on one another's.
  const reply = await send(server.openSession(memberOf(account)), request, body)
  return (await reply.json()) as Reply<Data>
}

export async function upload(account: string, name = 'a.png', size = 1) {
  const form = new FormData()
  form.append('file', new File([new Uint8Array(size)], name))
  const key = server.openSession(memberOf(account))
  // The session key travels in the address here, not in the header that send uses.
  const reply = await server.api.request(`http://server/web/Attach/createByApp/A/0?_s=${key}`, {
    method: 'POST',
    body: form,
  })
  const { data } = (await reply.json()) as Reply<{ id: number; host: string; files: string }>
  return data
}
