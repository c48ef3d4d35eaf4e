// @vitest-environment node
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CustomerRow } from '../../src/records/customer'
import { createSite } from '../../server/site'
import { ask, memberOf, send, server, startServer, upload } from './ask'

// Covers what surrounds the business calls: how session keys are renewed and ended, limits on
// size, uploads, response headers, the demo data and who may send a notice. Requests go through
// ask and send, or straight to server.api or a site where a test has to control the body, the
// headers or the socket. startServer runs before each test, so that sessions and records begin
// afresh.
beforeEach(startServer)

interface Row {
  id: number
}
const minute = 60_000
const header = 'x-user_session_key'

describe('a session', () => {
  beforeEach(() => {
    // Only Date is faked. Real timers go on, so a request that waits for one can still finish.
    vi.useFakeTimers({ toFake: ['Date'] })
  })
  afterEach(() => {
    vi.useRealTimers()
  })
  const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * minute)
  const isOpen = async (key: string) =>
    (await (await send(key, 'GET member/member/select/now')).json()).status === 0
  // The header holds a new key when one is offered, and null means that the old key simply goes
  // on.
  const renewed = async (key: string) =>
    (await send(key, 'GET member/member/select/now')).headers.get(header)

  it('goes on with its old key until the new one has arrived, and a moment longer', async () => {
    const key = server.openSession(memberOf('car'))
    expect(await renewed(key)).toBeNull()
    pass(11)
    const lost = await renewed(key)
    pass(60)
    const next = (await renewed(key))!
    // Nobody has used the first offer, so it counts as lost. An hour later the same key is offered
    // again instead of another one.
    expect(next).toBe(lost)

    // Using the new key shows that it has arrived. From here the old key has a short time left: it
    // still works at once, but not two minutes later.
    expect(await renewed(next)).toBeNull()
    expect(await isOpen(key)).toBe(true) // a request that was under way
    pass(2)
    expect(await isOpen(key)).toBe(false)
    expect(await isOpen(next)).toBe(true)
  })

  it('is renewed by an upload as well', async () => {
    const key = server.openSession(memberOf('car'))
    pass(11)
    const form = new FormData()
    form.append('file', new File(['a'], 'a.png'))
    // An upload carries its key in the query as _s, yet the renewed key comes back in the same
    // header as elsewhere.
    const reply = await server.api.request(`/Attach/createByApp/A/0?_s=${key}`, {
      method: 'POST',
      body: form,
    })
    expect(await isOpen(reply.headers.get(header)!)).toBe(true)
  })

  it('ends with the sign-out, and a request that was under way does not bring it back', async () => {
    const key = server.openSession(memberOf('car'))
    pass(11)
    const offered = (await renewed(key))!
    // Looked up before the sign-out, as a request under way would still hold the session after its
    // end.
    const session = server.world.sessions.find(key)!
    await send(key, 'PATCH member/login/out')
    expect([await isOpen(key), await isOpen(offered)]).toEqual([false, false])
    expect(server.world.sessions.keyToOffer(session)).toBeUndefined()
  })
})

// The first body fails by its size as a whole. The second is small enough for that and fails by
// one field, with 5001 characters where 5000 are allowed.
it.each([
  ['a body of more than a megabyte', 'x'.repeat(1_100_000), 413],
  ['a text of more than 5000 characters', { material: 'x'.repeat(5001), custId: 2001 }, 400],
])('refuses %s', async (_, body, status) => {
  const before = server.world.demands.length
  expect(await ask('car', 'POST demand/create', body)).toMatchObject({ status })
  expect(server.world.demands).toHaveLength(before)
})

it.each([
  ['is too large', '60000000', 413],
  ['comes after the session has ended', '3', 401],
])(
  'hears an upload out that %s: a browser that still sends reads no answer',
  async (_, length, status) => {
    // Each pull takes one number and sends one byte, and the stream closes once none is left. The
    // numbers begin at 1 because a 0 would be falsy and close it early. An empty array at the end
    // shows that the server went on reading although the headers were enough to refuse.
    const pieces = [1, 2, 3]
    const body = new ReadableStream({
      pull(upload) {
        if (pieces.pop()) upload.enqueue(new Uint8Array(1))
        else upload.close()
      },
    })
    const key = server.openSession(memberOf('car'))
    if (status === 401) server.endSessions()
    // The length is merely declared: 60000000 leads to 413 though three bytes follow. Node demands
    // duplex for a body that is a stream.
    const request = new Request(`http://server/web/Attach/createByApp/A/0?_s=${key}`, {
      method: 'POST',
      headers: { 'content-type': 'multipart/form-data', 'content-length': length },
      body,
      duplex: 'half',
    } as RequestInit)
    expect(await (await server.api.request(request)).json()).toMatchObject({ status })
    expect(pieces).toEqual([])
  },
)

it('takes files that are larger than other requests', async () => {
  // Five million bytes are far beyond the megabyte at which a demand is refused.
  const { id } = await upload('car', 'a.png', 5_000_000)
  expect(server.world.files.find(file => file.id === id)!.data).toHaveLength(5_000_000)
})

it('leaves nothing on the phone, and can be framed by no other page', async () => {
  const { headers } = await createSite(server).request('/web/member/ldap/getKey')
  expect(headers.get('cache-control')).toBe('no-store')
  expect(headers.get('x-frame-options')).toBe('DENY')
})

it.each(['engineering', 'manager', 'admin'])(
  'starts with a demo in which %s can begin an order for every colleague that is offered',
  async account => {
    const { deptId } = memberOf(account)
    const query = { deptId, busiFlag: false }
    const { data: owners } = await ask<Row[]>(account, 'POST member/member/select/all', query)
    for (const { id: loginUId } of owners) {
      const list = 'POST customer/list/fullname/owner/1/15'
      const { data: customers } = await ask<CustomerRow[]>(account, list, { loginUId })
      const active = customers.filter(({ enable }) => enable === '1')
      // At least three active customers are needed. The id stands on both sides so that a failure
      // names the colleague.
      expect([loginUId, active.length > 2]).toEqual([loginUId, true])
    }
  },
)

it('starts with a demo in which every record stands once', () => {
  // The filter keeps the plain lists of the world and passes over the rest, such as the map of
  // inboxes.
  const lists: { id: number }[][] = Object.values(server.world).filter(Array.isArray)
  for (const rows of lists) {
    const ids = rows.map(({ id }) => id)
    // A Set drops repeats and keeps the order, so ids of 1, 2, 1 would be compared with 1, 2 and
    // fail.
    expect(ids).toEqual([...new Set(ids)])
  }
})

it.each([
  ['127.0.0.1', 200],
  ['::ffff:127.0.0.1', 200],
  ['::1', 200],
  ['192.168.1.127', 403],
])(
  'a notice from %s is answered with %i, whatever it says of itself',
  async (remoteAddress, status) => {
    const headers = { 'content-type': 'application/json', 'x-forwarded-for': '127.0.0.1' }
    const incoming = { socket: { remoteAddress } }
    const notice = { method: 'POST', headers, body: '{"account":"car"}' }
    const reply = await createSite(server).request('/notice', notice, { incoming })
    expect(reply.status).toBe(status)
  },
)
