// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { memberOf, server, startServer, type Reply } from './ask'

// Checks that addresses sent repeatedly under one idempotency key are stored once, and that a
// refusal leaves the key free. enter posts an address and gives the status of the reply, and
// stored then reads from the world which streets were kept.
beforeEach(startServer)

/** Enters an address, as one try among others with its key. */
async function enter(account: string, tryKey: string, locations: string, more = {}) {
  const address = { resourceId: 2001, resourceType: '0', addressCode: '310104', def: '0' }
  // Each call opens a session of its own, so a repeat has to be recognised by member and key, not
  // by session.
  const reply = await server.api.request('/deliveryaddr', {
    method: 'POST',
    headers: {
      'x-user_session_key': server.openSession(memberOf(account)),
      'idempotency-key': tryKey,
    },
    body: JSON.stringify({ ...address, locations, ...more }),
  })
  return ((await reply.json()) as Reply<unknown>).status
}
const stored = () =>
  server.world.addresses.map(({ locations }) => locations).filter(street => street.endsWith('试'))

test('tries of one key are stored once, however close they come', async () => {
  // The delay holds the call back, so that the tries overlap.
  server.nextCall('deliveryaddr', { delay: 30 })
  const tries = ['一号试', '一号试', '二号试'].map(street => enter('car', 'a', street))
  // The repeat shares the success of the first try, while another street under the same key is
  // refused.
  expect(await Promise.all(tries)).toEqual([0, 0, 1])
  expect(stored()).toHaveLength(1)
  // Another key, or the same key from another member, makes a new try.
  expect([await enter('car', 'b', '三号试'), await enter('admin', 'a', '四号试')]).toEqual([0, 0])
  expect(stored()).toHaveLength(3)
})

test('a refused try is none: whoever corrects it may send it again', async () => {
  expect(await enter('car', 'a', '一号试', { resourceId: 1 })).not.toBe(0)
  expect(await enter('car', 'a', '二号试')).toBe(0)
  expect(stored()).toEqual(['二号试'])
})
