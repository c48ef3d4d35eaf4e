// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import type { CustomerRecord } from '../../src/records/customer'
import { orderRecord } from '../../server/business/orders'
import { settings } from '../../server/settings'
import { createSite } from '../../server/site'
import { ask, memberOf, server, startServer } from './ask'

// Checks the page on which orders, customers and suppliers are approved or refused, and what a
// decision brings about in the world and the inboxes. post sends a decision as the form of that
// page would, and the tests then read the records that it should have changed or left alone. Later
// tests turn to the API for submitting, withdrawing and editing, which determines what waits for a
// decision and who may touch an order.
beforeEach(startServer)

/**
 * Signs in by Basic authentication with the demo password that the accounts share. site goes into
 * the header by which a browser tells where a request comes from. Each call builds a new site
 * around the same server, so decisions add up within a test. Without a request of its own, the
 * decision is about order 52003.
 */
function post(
  account: string,
  decision: string,
  opinion = '',
  site = 'same-origin',
  request: Record<string, string> = { desk: 'order', id: '52003' },
) {
  const authorization = `Basic ${btoa(`${account}:${settings.demoPassword}`)}`
  return createSite(server).request('/workflow', {
    method: 'POST',
    headers: { authorization, 'sec-fetch-site': site },
    body: new URLSearchParams({ ...request, decision, opinion }),
  })
}

it('lets nobody approve an order but whoever leads its owner', async () => {
  const order = server.world.orders.find(({ id }) => id === 52_003)!
  // Reads the order after the reply, so each result shows what the decision has left behind. A
  // decision that was carried out is answered with 303, and one that the page turns down with 200.
  async function decide(...decision: Parameters<typeof post>) {
    const { status } = await post(...decision)
    return [status, order.statusKey, order.opinion]
  }
  expect(await decide('nobody', 'approve')).toEqual([401, '1', undefined])
  expect(await decide('engineering', 'approve')).toEqual([200, '1', undefined])
  // The right person decides here, but the request comes from another site and is refused before
  // it reaches the order.
  expect(await decide('manager', 'approve', '', 'cross-site')).toEqual([403, '1', undefined])
  // A refusal needs a reason, and a blank doesn't count as one.
  expect(await decide('manager', 'refuse', ' ')).toEqual([200, '1', undefined])
  // Four characters 500 times are 2000, which must be stored uncut.
  const opinion = '单价过低'.repeat(500)
  expect(await decide('manager', 'refuse', opinion)).toEqual([303, '2', opinion])
  expect(await decide('manager', 'approve')).toEqual([200, '2', opinion])
})

it('makes a customer a won one as soon as an order of theirs is approved', async () => {
  const { customers, orders } = server.world
  const { customerId } = orders.find(({ id }) => id === 52_003)!
  const customer = customers.find(({ id }) => id === customerId)!
  // Set by hand, so that the change to 1 can come from nothing but the approval.
  customer.developState = 0
  await post('manager', 'refuse', '单价过低')
  expect(customer.developState).toBe(0)
  // Puts the order back among those waiting, since a refused one can't be approved any more.
  orders.find(({ id }) => id === 52_003)!.statusKey = '1'
  await post('manager', 'approve')
  expect(customer.developState).toBe(1)
})

it('decides about what was shown alone, and keeps the opinion for what has come since', async () => {
  const customer = server.world.customers.find(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1001 && approvalStatus === '2' && !pooled,
  )!
  // Taken before the customer changes, so updateTime stays that of the version the approver has
  // seen.
  const { id, updateTime } = customer
  // changed tells the server which version the decision is about.
  const decide = (changed: number) => {
    const request = { desk: 'customer', id: String(id), changed: String(changed) }
    return post('shen.yue', 'approve', '资质齐全', 'same-origin', request)
  }
  await ask('admin', 'PUT customer', { id, fullName: '海棠塑业', locations: '新港路8号' })
  const page = await (await decide(updateTime)).text()
  expect(customer.approvalStatus).toBe('2')
  // Instead of deciding, the page shows the new name and address and puts the typed opinion back
  // into its field. The pattern [^]* also runs across line breaks, which a dot would not.
  expect(page).toMatch(/内容已更新，请查看后再审批[^]*海棠塑业[^]*新港路8号[^]*资质齐全<\/textarea/)
  // With the time of the current version, the same decision goes through.
  await decide(customer.updateTime)
  expect(customer.approvalStatus).toBe('4')
})

it('ends a second click on the page, with a word about the order', async () => {
  await post('manager', 'approve')
  // The order is already approved, so the second click decides nothing. The approver still gets
  // the page, with the number and the present state of the order.
  const page = await (await post('manager', 'approve')).text()
  expect(page).toContain('<h1>周建国的审批')
  expect(page).toMatch(/订单GC\d+已不在审批中，当前状态：审批通过/)
})

it('shows an order that is to be changed as it would be then, whoever owns it by now', async () => {
  const { orderApplications, orders } = server.world
  // Takes an open application that says what the order should become and whose order exists in
  // this list.
  const { orderId, wanted } = orderApplications.find(
    ({ applyStatus, orderId, wanted }) =>
      applyStatus === '1' && wanted && orders.some(({ id }) => id === orderId),
  )!
  const authorization = `Basic ${btoa(`manager:${settings.demoPassword}`)}`
  const page = await createSite(server).request('/workflow', { headers: { authorization } })
  // The price is worked out from the wanted version. The space behind it ends the number, so that
  // 120 would not be found at the start of 1200.
  expect(await page.text()).toContain(`${orderRecord(server.world, wanted!).countPrice} `)

  const order = orders.find(({ id }) => id === orderId)!
  // The order changes hands while its change is waiting. The approval has to bring in the wanted
  // memo without putting the owner back.
  order.ownerId = 1001
  await post('manager', 'approve', '', 'same-origin', { desk: 'order', id: String(orderId) })
  expect(order).toMatchObject({ statusKey: '3', memo: wanted!.memo, ownerId: 1001 })
})

it('lets the chosen approver or an administrator open a new customer for business', async () => {
  const customer = server.world.customers.find(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1001 && approvalStatus === '2' && !pooled,
  )!
  const decide = async (account: string, decision: string) => {
    await post(account, decision, '', 'same-origin', { desk: 'customer', id: String(customer.id) })
    return customer.approvalStatus
  }
  // The first two decisions leave the customer waiting, so the third one starts from the same
  // state.
  expect(await decide('manager', 'approve')).toBe('2')
  expect(await decide('admin', 'refuse')).toBe('2') // without a reason
  expect(await decide('shen.yue', 'approve')).toBe('4')
  const { data } = await ask<CustomerRecord>('car', `GET customer/${customer.id}`)
  // The approval opens the customer for business and leaves one entry in its history.
  expect(data).toMatchObject({ enable: '1', audits: [{ statusStr: '审批通过' }] })
  expect(server.world.inboxes.get(1001)!.notices[0]).toMatchObject({ resourceId: customer.id })
})

it.each([
  ['customer', '客户'],
  ['supplier', '供应商'],
])(
  'lays a new %s before those who may decide, until it is withdrawn or decided about',
  async (path, word) => {
    /** What waits for each of them. */
    const waiting = () =>
      ['shen.yue', 'admin', 'han.bing', 'manager'].map(account =>
        server.world.inboxes
          .get(memberOf(account).id)!
          .pending.filter(({ status, resourceId }) => !status && resourceId === id)
          .map(({ eventDesc }) => eventDesc),
      )
    // The approver 1201 is shen.yue, the first account in waiting.
    const submission = { poolId: 501, submitType: 1, approver: 1201 }
    // waiting reads this id, so it can be called only from here on.
    const { data: id } = await ask<number>('car', `POST ${path}`, {
      ...submission,
      fullName: '海棠',
    })
    const first = [`提交了${word}“海棠”，请您审批`]
    // The entry goes to the chosen approver and the administrator, and to neither of the other
    // two.
    expect(waiting()).toEqual([first, first, [], []])
    await ask('car', `POST ${path}/withdraw/${id}`)
    expect(waiting()).toEqual([[], [], [], []])

    await ask('car', `PUT ${path}/modify`, { ...submission, id, fullName: '海棠塑业' })
    const second = [`提交了${word}“海棠塑业”，请您审批`]
    // The entry has the new name and stands alone, as the one from before the withdrawal is done.
    expect(waiting()).toEqual([second, second, [], []])
    await post('shen.yue', 'approve', '', 'same-origin', { desk: path, id: String(id) })
    // A decision by one of them settles the entry of the other as well.
    expect(waiting()).toEqual([[], [], [], []])
  },
)

// Both submissions name 1201 as approver, which is shen.yue.
it.each([
  ['supplier', { poolId: 501, submitType: 1, fullName: '海棠', approver: 1201 }],
  [
    'product/pendingApprove',
    {
      name: '聚丙烯',
      mark: 'PP X9',
      catagory: 301,
      supplierId: 6001,
      companyType: 'pd',
      auditPerson: 1201,
    },
  ],
])('lays no new %s before whoever submits it', async (path, sent) => {
  // Whoever names themselves is answered as if no approver had been chosen. The same submission
  // from another account is accepted.
  expect(await ask('shen.yue', `POST ${path}`, sent)).toMatchObject({ message: '请选择审批人' })
  expect(await ask('han.bing', `POST ${path}`, sent)).toMatchObject({ status: 0 })
})

it.each([
  ['approve', '同意'],
  ['refuse', '驳回'],
])('tells the proposer what a decision to %s has made of the trial', async (path, deed) => {
  const { inboxes, trialMolds } = server.world
  // The trial must still be waiting, and for the manager, who decides about it below.
  const { id, moldName, proposer } = trialMolds.find(
    ({ approver, status }) => approver === 1003 && status === '待审阅',
  )!
  await ask('manager', `POST tryModelAppl/${path}`, { id })
  expect(inboxes.get(proposer)!.notices[0]).toMatchObject({
    eventDesc: `${deed}了试模申请“${moldName}”`,
    resourceId: id,
  })
})

it('lets only those change or submit an order who may', async () => {
  const order = server.world.orders.find(({ id }) => id === 52_002)!
  // No items are needed to save a draft, but they are to submit one, which is why the same content
  // gives different answers below.
  const edited = { id: 52_002, salesForm: { customerId: order.customerId }, items: [] }
  const ofOther = { ...edited, salesForm: { customerId: 1 } }
  const say = async (account: string, request: string, body: object) => {
    const { data, message } = await ask<{ message: string }[] | null>(account, request, body)
    // A refusal may come as a row in data or as the message of the reply. An empty message in the
    // row is kept, since ?? passes over null and undefined alone.
    return data?.[0].message ?? message
  }
  const answers = [
    await say('car', 'PUT engineerOrder/update', edited),
    await say('manager', 'PUT engineerOrder/update', edited),
    await say('engineering', 'PUT engineerOrder/update', ofOther),
    await say('engineering', 'PUT order/updateSubmit', edited),
    await say('engineering', 'POST orderUpdateApply/saveSubmit', { ...edited, invalidReason: 'x' }),
    await say('engineering', 'PUT engineerOrder/update', edited),
  ]
  // In order: the salesperson can't see the order, the leader sees it but may not change it, the
  // owner can't move it to a customer they don't have, can't submit it without products, and can't
  // apply to change what isn't submitted yet. The last, plain edit succeeds with an empty message.
  expect(answers).toEqual([
    '您无权查看该订单',
    '您无权修改该订单',
    '该数据不存在',
    '请选择产品！',
    '该订单待提交，不能进行修改申请操作！',
    '',
  ])
})

it('takes no draft for an order that has been approved meanwhile', async () => {
  const order = server.world.orders.find(({ id }) => id === 52_002)!
  // Approves the order behind the back of the draft, as if the decision had come while the form
  // was open.
  order.statusKey = '3'
  // Copied, because the check at the end needs the order as it was, not the object an update would
  // change.
  const before = structuredClone(order)
  const { customerId, items } = before
  const draft = {
    id: order.id,
    salesForm: { customerId },
    items: items.map(({ productId }) => ({ productId, num: '999' })),
  }
  // Were the draft taken, each quantity would become 999 in an order that has been approved.
  const { message } = await ask('engineering', 'PUT engineerOrder/update', draft)
  expect(message).toBe('该订单已审批通过，请重新打开后修改')
  expect(order).toEqual(before)
})
