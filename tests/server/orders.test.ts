// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { CurrencyTotal, OrderModification, OrderRow } from '../../src/records/order'
import { decide } from '../../server/business/orderApprovals'
import type { Order } from '../../server/kept.ts'
import { ask, memberOf, server, startServer } from './ask'

// The tests below rewrite currencies, shorten the list of orders and move owners directly in
// server.world, so each counts on this call for its starting state.
beforeEach(startServer)

/**
 * The Swedish locale writes a date as year-month-day, which lets `${today}T00:00` below parse as
 * midnight in local time.
 */
const today = new Date().toLocaleDateString('sv')

// Each row pairs the conditions sent to the server with a predicate that picks the same orders
// straight from the kept world. Ids may travel as text while the kept ones are numbers: '1002' has
// to find ownerId 1002, and '40003' has to find 40003 among chanceIds.
test.each<[object, (order: Order) => boolean]>([
  [{ orderStatus: ['3', '0'] }, ({ statusKey }) => '30'.includes(statusKey)],
  [{ orderType: ['1'] }, ({ typeKey }) => typeKey === '1'],
  [{ sapChoice: 0 }, ({ sapContactNO }) => !sapContactNO],
  [{ currencyIds: ['USD', 'EUR'] }, ({ currencyKey }) => currencyKey !== '1'],
  [{ ownerIds: ['1002'], type: 'People' }, ({ ownerId }) => ownerId === 1002],
  [{ cusIds: [2002] }, ({ customerId }) => customerId === 2002],
  [{ chanceId: '40003' }, ({ chanceIds }) => chanceIds!.includes(40_003)],
  [
    { timeSearchType: '5', beginTime: today, endTime: '' },
    ({ createTime }) => createTime >= new Date(`${today}T00:00`).getTime(),
  ],
])('orders are found by %o, and their totals add up', async (conditions, matches) => {
  // The conditions are spread last so that a row can override the defaults, as the one with type
  // 'People' does.
  const query = { type: 'All', bizType: '2', ...conditions }
  // With 0 as its last segment the list is expected to hold every match, since the ids are
  // compared with all the wanted ones, and in the same order.
  const { data: rows } = await ask<OrderRow[]>('manager', 'POST order/list/1/0', query)
  const wanted = server.world.orders.filter(order => order.delFlg !== '1' && matches(order))
  // Without this, a condition that matches no sample would pass by comparing two empty lists.
  expect(wanted.length).toBeGreaterThan(0)
  expect(rows.map(({ id }) => id)).toEqual(wanted.map(({ id }) => id))

  const { data: totals } = await ask<CurrencyTotal[]>('manager', 'POST order/queryAmount', query)
  // Each total is recomputed from the listed rows of its own currency: rows of 100 and 50 in one
  // unit and 30 in another give 150 and 30.
  const sums = totals.map(({ priceUnit }) =>
    rows.reduce((sum, row) => sum + (row.priceUnit === priceUnit ? row.priceAndCost : 0), 0),
  )
  // Three digits allow a difference below 0.0005, because sums of floating-point numbers need not
  // be identical.
  totals.forEach(({ amount }, i) => expect(amount).toBeCloseTo(sums[i], 3))
  // The loop above sees only currencies that the server returned; comparing the counts catches one
  // that it left out.
  expect(new Set(rows.map(({ priceUnit }) => priceUnit)).size).toBe(totals.length)
})

test('totals stand by currency, and leave out a draft that has none', async () => {
  const currencyKeys = ['', '5', '2', '1']
  server.world.orders.slice(0, 4).forEach((order, i) => {
    order.currencyKey = currencyKeys[i]
  })
  // Setting the length cuts the array in place, so the server goes on with the same list, now of
  // the four prepared orders. The one with an empty key must add no fourth total.
  server.world.orders.length = 4
  const { data } = await ask<CurrencyTotal[]>('manager', 'POST order/queryAmount', { type: 'All' })
  // toEqual also compares positions, so the sequence of the currencies is tested along with their
  // names.
  expect(data.map(({ priceUnit }) => priceUnit)).toEqual(['元', '美元', '日元'])
})

test('an order of the demo stands as its approved changes have it', () => {
  const { carOrders, orders, orderApplications } = server.world
  const approved = orderApplications.filter(
    ({ applyStatus, wanted }) => applyStatus === '3' && wanted,
  )
  expect(approved.length).toBeGreaterThan(0)
  // If an order has several approved changes, its items must equal those of each one, not just of
  // the last.
  for (const { orderId, wanted } of approved) {
    const order = [...carOrders, ...orders].find(({ id }) => id === orderId)
    expect(order!.items).toEqual(wanted!.items)
  }
})

test('an application to change an order tells the state that the order is in by now', async () => {
  const { carOrders, orderApplications } = server.world
  const { id: orderId } = carOrders.find(({ statusKey }) => statusKey === '6')!
  const { id } = orderApplications.find(one => one.orderId === orderId && one.wanted)!
  // The state is requested anew on each call, because the same application has to read differently
  // once its order has moved on.
  const state = async () => {
    const { data } = await ask<OrderModification>('admin', `GET orderUpdateApply/${id}`)
    return data.statusValue
  }
  expect(await state()).toBe('变更中')
  // The decision is made directly on the world, without a request, so only the two readings around
  // it go through the server.
  decide(server.world, memberOf('manager'), orderId, true, '')
  expect(await state()).toBe('审批通过')
})

test('an order and all that belongs to it are for those who work on it', async () => {
  const { world } = server
  // Starting from a delivery ensures that the chosen order has logistics to ask for; its owner,
  // 1002, is the engineering account.
  const { orderId: id, row } = world.deliveries.find(({ orderId }) =>
    world.orders.some(order => order.id === orderId && order.ownerId === 1002),
  )!
  const application = (type: string) =>
    world.orderApplications.find(one => one.orderId === id && one.applyType === type)!.id
  const former = world.formerOrders.find(({ order }) => order.id === id)!.id
  // These requests reach the same order by different keys: its own id, a former state, an
  // application or a delivery. A new route to an order's data belongs in this list.
  const requests: [string, object?][] = [
    [`GET order/${id}`],
    ['POST orderLog/list/1/10', { orderId: id }],
    [`GET orderLog/${former}`],
    ['POST orderApply/list/1/10', { orderId: id, applyType: '0406' }],
    [`GET orderUpdateApply/${application('0406')}`],
    [`GET orderInvalidApply/${application('0407')}`],
    [`GET orderLogistics/${id}`],
    ['POST orderLogistics/getDetail', { id, lnid: row.lNID }],
  ]
  for (const [request, body] of requests) {
    // Soft expectations let the loop go on after a failure, so one run names every request that
    // answers wrongly.
    expect.soft(await ask('engineering', request, body), request).toMatchObject({ status: 0 })
    expect
      .soft(await ask('car', request, body), request)
      .toMatchObject({ status: 9999, data: null })
  }
  expect(await ask('car', 'POST order/delete', { orderId: id })).toMatchObject({ status: 9999 })
  expect(await ask('engineering', `GET engineerOrder/reCall/${id}`)).toMatchObject({ status: 1 })
})

test('whoever takes over a customer or an opportunity reads its orders there, and changes none', async () => {
  const { customers, opportunities, orders } = server.world
  // The order needs both a customer and an opportunity, since access is tried through one and then
  // through the other.
  const order = orders.find(
    ({ ownerId, chanceIds, statusKey }) =>
      ownerId === 1002 && chanceIds!.length && statusKey === '3',
  )!
  const { customerId } = order
  const [chanceId] = order.chanceIds!
  const heir = 'zhang.lei'
  const found = async (where: object) => {
    const query = { type: 'All', bizType: '2', ...where }
    const { data } = await ask<OrderRow[]>(heir, 'POST order/list/1/0', query)
    return data.some(({ id }) => id === order.id)
  }
  const opened = async () => (await ask(heir, `GET order/${order.id}`)).status === 0
  // This is the state before any handover; without it, the later successes would not show that the
  // handover opened the order.
  expect([await found({ customerId }), await found({ chanceId }), await opened()]).toEqual([
    false,
    false,
    false,
  ])

  const customer = customers.find(({ id }) => id === customerId)!
  // The customer changes hands in two steps: the owner returns it first, and then the heir
  // receives it.
  await ask('engineering', 'PUT customer/returnocean', { id: customerId, rejReason: '其它' })
  await ask(heir, `PUT custocean/receive/${customerId}`)
  expect(customer.ownerId).toBe(memberOf(heir).id)
  expect([await found({ customerId }), await opened(), await found({})]).toEqual([
    true,
    true,
    false, // it isn't their own work
  ])
  const cancellation = { orderId: order.id, invalidReason: '其它', businessId: 1201 }
  const sent = { ...cancellation, deptId: order.deptId }
  // Reading must not bring the right to cancel, so the request has to fail and the status has to
  // stay at '3'.
  expect((await ask(heir, 'POST orderInvalidApply/saveSubmit', sent)).status).not.toBe(0)
  expect(order.statusKey).toBe('3')

  // Giving the customer back closes the first way in, so whatever opens after this must come
  // through the opportunity.
  customer.ownerId = 1002
  expect(await opened()).toBe(false)
  const chance = opportunities.find(({ id }) => id === chanceId)!
  const targetOwnerId = memberOf(heir).id
  await ask('engineering', 'POST chance/chanceTransform', { chanceId, targetOwnerId })
  expect(chance.ownerId).toBe(targetOwnerId)
  expect([await found({ chanceId }), await opened()]).toEqual([true, true])
})
