// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import { settings } from '../../server/settings'
import { createSite } from '../../server/site'
import { server, startServer } from './ask'

beforeEach(startServer)

it('lets nobody approve an order but whoever leads its owner', async () => {
  const order = server.world.orders.find(({ id }) => id === 52_003)!
  async function decide(account: string, decision: string, opinion = '', site = 'same-origin') {
    const authorization = `Basic ${btoa(`${account}:${settings.demoPassword}`)}`
    const { status } = await createSite(server).request('/workflow', {
      method: 'POST',
      headers: { authorization, 'sec-fetch-site': site },
      body: new URLSearchParams({ id: '52003', decision, opinion }),
    })
    return [status, order.statusKey, order.opinion]
  }
  expect(await decide('nobody', 'approve')).toEqual([401, '1', undefined])
  expect(await decide('engineering', 'approve')).toEqual([200, '1', undefined])
  expect(await decide('manager', 'approve', '', 'cross-site')).toEqual([403, '1', undefined])
  expect(await decide('manager', 'refuse', ' ')).toEqual([200, '1', undefined])
  expect(await decide('manager', 'refuse', '单价过低')).toEqual([303, '2', '单价过低'])
  expect(await decide('manager', 'approve')).toEqual([200, '2', '单价过低'])
})
