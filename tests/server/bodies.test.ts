// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { ask, memberOf, send, server, startServer } from './ask'

beforeEach(startServer)

// The last row nests 20,000 lists, deep enough to trouble code that walks a body recursively.
test.each([
  ['no JSON', '{"id":'],
  ['nothing', 'null'],
  ['a list', '[null]'],
  ['lists in lists', '['.repeat(20_000) + ']'.repeat(20_000)],
])('no route fails at %s', async (_, body) => {
  const key = server.openSession(memberOf('admin'))
  const failed: string[] = []
  for (const { method, path } of server.api.routes) {
    const endsSession = path === '/member/login/out'
    // One session serves the whole loop, so logging out would leave the remaining routes answering
    // a stranger.
    if (method === 'ALL' || method === 'GET' || endsSession) continue
    // The leading slash is cut off, since send puts its own before the path.
    const reply = await send(key, `${method} ${path.slice(1)}`, body)
    // Read as text, because not every answer need be JSON. Failures are gathered, so one run names
    // all the routes concerned.
    if ((await reply.text()).includes('"status":500')) failed.push(`${method} ${path}`)
  }
  expect(failed).toEqual([])
})

const address = { resourceType: 0, resourceId: '2001', locations: '港口大道9号', def: 1 }
const contact = { resourceType: 'Customer', resourceId: '2001', contactDept: '采购部' }

// The record is given as a function, as the server doesn't exist yet when the table is built.
// Numbers sent as text and text sent as numbers come out in the kept type, null becomes an empty
// string, and the day 2010-03-01 becomes 10:00 UTC.
test.each<[string, object, () => object, object]>([
  [
    'POST deliveryaddr',
    { ...address, addressCode: 310_000 },
    () => server.world.addresses[0],
    { addressCode: '310000', resourceId: 2001, def: '1' },
  ],
  [
    'POST contact/create',
    { ...contact, name: 7, tel: 215_870, post: null },
    () => server.world.contacts[0],
    { name: '7', tel: '215870', post: '', customerId: 2001 },
  ],
  [
    'PUT customer/modify',
    { id: '2001', regTime: '2010-03-01', employees: 40 },
    () => server.world.customers[0],
    { regTime: Date.UTC(2010, 2, 1, 10), employees: '40' },
  ],
])('%s keeps what is sent in the types of the record', async (request, body, record, kept) => {
  expect(await ask('car', request, body)).toMatchObject({ status: 0 })
  expect(record()).toMatchObject(kept)
  // A different member reads the customer afterwards, to show that what was kept doesn't break the
  // reading.
  expect(await ask('li.fang', 'GET customer/2001')).toMatchObject({ status: 0 })
})

test.each([
  ['POST deliveryaddr', { ...address, addressCode: { a: 1 } }, '“addressCode”格式不正确'],
  ['POST demand/list/ids/1/10', { ids: [null] }, '“ids”格式不正确'],
  ['POST demand/list/ids/1/10', { ids: ['x'] }, '“ids”格式不正确'],
  ['POST member/league/batchAdd/Customer', [null], '提交的数据格式不正确'],
  ['POST contact/create', '{"name":', '提交的数据无法识别'],
])('%s is told what is wrong with %j', async (request, body, message) => {
  expect(await ask('car', request, body)).toMatchObject({ status: 400, data: [{ message }] })
})

test('a record takes no field that its form doesn’t have', async () => {
  const [customer] = server.world.customers
  // Written as text: in an object literal __proto__ would set the prototype, and JSON.stringify
  // would leave it out.
  const fields = '"ownerId":1101,"constructor":1,"__proto__":{"pooled":true},"intro":"改"'
  await ask('car', 'PUT customer/modify', `{"id":2001,${fields}}`)
  // The new intro shows that the request was accepted and just the foreign fields were dropped.
  expect(customer).toMatchObject({ intro: '改', ownerId: 1001, pooled: false })
  // Every object inherits a constructor, so only a look at its own properties tells.
  expect(Object.hasOwn(customer, 'constructor')).toBe(false)
  expect(await ask('car', 'GET member/res_link/targets/Customer/2001/constructor')).toMatchObject({
    data: [],
  })
})
