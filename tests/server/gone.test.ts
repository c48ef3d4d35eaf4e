// @vitest-environment node
// What is gone takes nothing more, and what is needed doesn't go.
import { beforeEach, describe, expect, test } from 'vitest'
import { stands } from '../../server/business/orderSearch'
import { settings } from '../../server/settings'
import { createSite } from '../../server/site'
import { ask, server, startServer } from './ask'

beforeEach(startServer)

/** An order that waits for its approval, and its customer. */
function waiting() {
  // The records come out of the world itself, not as copies, so what a test changes on them is
  // what the server works with.
  const order = server.world.orders.find(({ id }) => id === 52_003)!
  const customer = server.world.customers.find(({ id }) => id === order.customerId)!
  return { order, customer }
}

// The change is laid over the customer before the request, and the reason is the exact message
// expected. Both states run through the same requests, so a new kind of record is tested for both
// by adding one row.
describe.each([
  ['deleted', { delFlag: '1' }, '该客户已被删除'],
  ['in the pool', { pooled: true }, '该客户已退回公海，需先从公海领取'],
] as const)('a customer who is %s', (_, change, reason) => {
  test.each([
    ['an order', 'POST engineerOrder/save', (id: number) => ({ salesForm: { customerId: id } })],
    [
      'a contact',
      'POST contact/create',
      (id: number) => ({ name: '宋雅', resourceType: 'Customer', resourceId: id }),
    ],
    [
      'a note',
      'POST DynamicNote/Create',
      (id: number) => ({ operClass: 0, operId: id, recordType: 1, operContent: '你好' }),
    ],
    [
      'a comment',
      'POST dynamicReply/saveReply',
      (of: number) => {
        // A comment hangs on a note and not on a customer, so an existing note is first made one
        // about this customer.
        const note = { kind: 'Customer', of } as const
        const { id } = Object.assign(server.world.notes[0], note)
        return { dyId: id, replyContent: '你好' }
      },
    ],
    [
      'a team mate',
      'POST member/league/batchAdd/Customer',
      (id: number) => [{ resourceId: id, league: 1003 }],
    ],
    ['a demand', 'POST demand/create', (id: number) => ({ custId: id, material: 'PP' })],
    ['an opportunity', 'POST chance/create', (id: number) => ({ enpId: id })],
    [
      'a draft that names them',
      'PUT engineerOrder/update',
      (id: number) => {
        // The order is turned into a draft before the update is sent, so that its status '1',
        // waiting for approval, isn't what stops the change.
        waiting().order.statusKey = '0'
        return { id: 52_003, salesForm: { customerId: id } }
      },
    ],
  ])('takes no more: %s', async (_, request, bodyOf) => {
    const { customer } = waiting()
    Object.assign(customer, change)
    // The administrator asks, so a refusal can't be put down to missing rights; the message has to
    // name the state of the customer.
    expect(await ask('admin', request, bodyOf(customer.id))).toMatchObject({ message: reason })
  })

  test('has their addresses kept by administrators, unless they are deleted', async () => {
    const { customer } = waiting()
    Object.assign(customer, change)
    const address = { resourceType: '0', resourceId: customer.id, locations: '一号路' }
    const { message } = await ask('admin', 'POST deliveryaddr', address)
    // An administrator gets through for a customer in the pool and is refused for a deleted one.
    // The ordinary account below is refused in both cases.
    expect(message).toBe('pooled' in change ? '' : reason)
    expect((await ask('car', 'POST deliveryaddr', address)).message).toBe(reason)
  })

  test('gets no order approved', async () => {
    const { customer, order } = waiting()
    Object.assign(customer, change)
    const authorization = `Basic ${btoa(`manager:${settings.demoPassword}`)}`
    // Approving goes through the site's own form with Basic credentials, not through the app's
    // calls. The customer is looked at when the decision is made, since the order was handed in
    // before the customer was gone.
    const answer = await createSite(server).request('/workflow', {
      method: 'POST',
      headers: { authorization, 'sec-fetch-site': 'same-origin' },
      body: new URLSearchParams({ desk: 'order', id: '52003', decision: 'approve' }),
    })
    expect(await answer.text()).toContain(reason)
    // The order must still be waiting: the message alone wouldn't show that the approval wasn't
    // recorded.
    expect(order.statusKey).toBe('1')
  })
})

test('a customer stays as long as they have open opportunities or orders that stand', async () => {
  const { opportunities, orders, carOrders } = server.world
  const { customer } = waiting()
  const chance = opportunities.find(({ customerId }) => customerId === customer.id)!
  const ofCustomer = [...orders, ...carOrders].filter(
    ({ customerId }) => customerId === customer.id,
  )
  // The customer's opportunities are closed first and one is opened again, so that closing this
  // one later removes the last obstacle of its kind.
  for (const one of opportunities) if (one.customerId === customer.id) one.closeFlag = 1
  Object.assign(chance, { closeFlag: 0, stageCode: 1, doneSteps: [] })
  const refusal = async () => {
    // A customer in the pool is deleted under another path, and the open opportunity has to hold
    // it back on both.
    const request = customer.pooled ? 'custocean' : 'customer'
    return (await ask('admin', `DELETE ${request}/${customer.id}`)).message
  }
  expect(await refusal()).toBe('该客户有进行中的销售机会，不能删除')
  customer.pooled = true
  expect(await refusal()).toBe('该客户有进行中的销售机会，不能删除')
  // The obstacles are cleared one by one. With the opportunity closed, the orders become the
  // reason; with status '4' they no longer stand, and the deletion goes through.
  chance.closeFlag = 1
  expect(await refusal()).toBe('该客户已有订单，不能删除')
  for (const order of ofCustomer) if (stands(order)) order.statusKey = '4'
  expect(await refusal()).toBe('删除成功')
})

test('a supplier stays as long as orders that stand buy from them', async () => {
  const { carOrders, orders, suppliers } = server.world
  const all = [...orders, ...carOrders]
  const { supplierId } = all.find(order => order.supplierId && stands(order))!
  const supplier = suppliers.find(({ id }) => id === supplierId)!
  const remove = async () => (await ask('admin', `DELETE supplier/${supplierId}`)).message
  expect(await remove()).toBe('该供应商已有订单，不能删除')
  for (const order of all) order.statusKey = '4'
  // Lock and approval are put into a state that doesn't hinder the deletion, so the result depends
  // on the orders alone.
  Object.assign(supplier, { locked: '0', approvalStatus: '4' })
  expect(await remove()).toBe('删除成功')
})

test('whoever enters a customer who lies in the pool reads where they are, not whose they were', async () => {
  const customer = server.world.customers.find(
    ({ pooled, poolId, delFlag }) => pooled && poolId === 501 && delFlag !== '1',
  )!
  const { fullName, id, poolId } = customer
  const name = { fullName, poolId }
  const message = '该客户在公海中，可从公海领取'
  // Checking the name, creating the customer and searching by name must agree: the customer lies
  // in the pool. The search gives the pool in place of an owner, so the former owner isn't named.
  expect(await ask('car', 'POST customer/exist', name)).toMatchObject({ message })
  expect(await ask('car', 'POST customer', name)).toMatchObject({ data: [{ message }] })
  const { data } = await ask<object[]>('car', 'POST customer/fullname/poolId/1/20', name)
  expect(data).toContainEqual(expect.objectContaining({ id, ownerName: '公海' }))
  expect(await ask('car', `DELETE custocean/${id}`)).toMatchObject({
    message: '您没有该操作的权限',
  })
})

test('an address that is gone by now is no customer’s default one, and the form hears of it', async () => {
  const { customer } = waiting()
  // The intro would be fine by itself; the address with id 1 doesn't exist for this customer. The
  // whole change has to be refused, so the intro must not be saved either.
  const change = { id: customer.id, intro: '新写的', addrs: [{ id: 1 }] }
  const message = '所选地址已被删除，请重新选择'
  expect(await ask('admin', 'PUT customer/modify', change)).toMatchObject({ message })
  expect(customer.intro).not.toBe('新写的')
})
