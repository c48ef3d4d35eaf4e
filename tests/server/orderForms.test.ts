// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { OutgoingMaterial } from '../../src/records/delivery'
import { kinds } from '../../src/records/kinds'
import type { OrderRow } from '../../src/records/order'
import type { Order } from '../../server/kept'
import { decide } from '../../server/business/orderApprovals'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/**
 * Accepts an id as a string too, since some replies carry it in their message. It returns the kept
 * object, so tests can both read later changes from it and write to it.
 */
const orderOf = (id: number | string) => server.world.orders.find(order => order.id === Number(id))!
/** An order as the forms send it. */
const formOf = (order: Order) => ({
  ...order,
  chanceId: order.chanceIds![0],
  [order.typeKey === '0' ? 'salesForm' : 'purchaseForm']: order,
})
/** The answer of the server: nothing, or why it refuses. */
async function refusal(account: string, request: string, body?: object) {
  // A refusal gives its reason in the first entry of data or, where data is null or undefined, in
  // the message of the reply.
  const { status, data, message } = await ask<{ message: string }[]>(account, request, body)
  if (status === 0) return ''
  return data?.[0].message ?? message
}
/** Changes an approved order, with the word of whoever leads its owner. */
async function change(order: Order, changes: object) {
  // The changes are spread last and can therefore replace a field of the form or the reason.
  const body = { ...formOf(order), invalidReason: '客户要求', ...changes }
  // An application that is refused fails right here, before the decision that would need it. The
  // order must be one that this account may change.
  expect(await refusal('engineering', 'POST orderUpdateApply/saveSubmit', body)).toBe('')
  decide(server.world, memberOf('manager'), order.id, true, '')
}

test.each(['copy', 'save'])(
  'whoever makes an order for a colleague by %s can change it',
  async way => {
    const order = orderOf(52_023)
    const reply = await ask<number>('manager', `POST engineerOrder/${way}`, formOf(order))
    // The new id comes in data for one way and in the message for the other, so whichever is there
    // is used.
    const made = orderOf(reply.data ?? reply.message)
    expect(made.ownerId).toBe(memberOf('engineering').id)
    const body = { ...formOf(made), memo: '加急' }
    expect(await refusal('manager', 'PUT engineerOrder/update', body)).toBe('')
    const former = server.world.formerOrders.filter(one => one.order.id === made.id)
    // Two former versions are kept with the newest first: the one with the new memo, then the one
    // made at the start.
    expect(former.map(one => one.order.memo)).toEqual(['加急', order.memo])
  },
)

const newsOf = (account: string) =>
  server.world.inboxes.get(memberOf(account).id)!.notices.map(({ eventDesc }) => eventDesc)
/**
 * Empties only the notices, so that the next newsOf shows what a single step has caused. Pending
 * messages and reminders stay.
 */
function forgetNews() {
  for (const inbox of server.world.inboxes.values()) inbox.notices = []
}

test('the commercial staff write an order for whoever sells, and either of them submits it', async () => {
  const query = { busiFlag: false, deptId: memberOf('han.bing').deptId }
  const path = 'POST member/member/select/all'
  const { data: sellers } = await ask<{ id: number }[]>('han.bing', path, query)
  // 1002 is the owner expected further down and 1202 belongs to the commercial staff, who may
  // therefore choose themselves; 1201 must not be offered.
  expect(sellers.map(({ id }) => id)).toEqual(expect.arrayContaining([1002, 1202]))
  expect(sellers.map(({ id }) => id)).not.toContain(1201)

  for (const account of ['han.bing', 'engineering']) {
    forgetNews()
    // An empty chanceId sends the new order without an opportunity.
    const sent = { ...formOf(orderOf(52_023)), chanceId: '' }
    const { data: id } = await ask<number>('han.bing', 'POST engineerOrder/save', sent)
    const order = orderOf(id)
    expect(newsOf('engineering')).toEqual([`为您新建了工程料订单“${order.no}”`])
    // The delivery day is set to now, because a day that has passed would be refused on
    // submission.
    const body = { ...formOf(order), deliveryTime: Date.now() }
    expect(await refusal(account, 'PUT order/updateSubmit', body)).toBe('')
    expect(order).toMatchObject({ statusKey: '1', ownerId: 1002 })
    // The submission has moved the order to status '1', in which even the account that wrote it
    // can no longer change it.
    const late = await refusal('han.bing', 'PUT engineerOrder/update', body)
    expect(late).toBe('该订单审批中，不能修改')
    // The status is set by hand to reach both cases quickly: at '2' a person who is not the owner
    // may not delete the order, at '0' the one who wrote it may.
    order.statusKey = '2'
    expect(await refusal('han.bing', 'POST order/delete', { orderId: id })).toMatch('所有人')
    order.statusKey = '0'
    expect(await refusal('han.bing', 'POST order/delete', { orderId: id })).toBe('')
  }
})

test('whoever works on an order hears what has become of it', async () => {
  const order = orderOf(52_003)
  // Fixes who is involved, so that the expected lists do not depend on the demo: 1202 as the
  // business person and 1002 as the creator.
  Object.assign(order, { businessId: 1202, creator: 1002 })
  // The lists come in the order of these four accounts: the owner, the business people 1202 and
  // 1203, and the administrator.
  const heard = () => ['engineering', 'han.bing', 'xu.nuo', 'admin'].map(newsOf)
  const manager = memberOf('manager')

  forgetNews()
  await ask('admin', `GET engineerOrder/reCall/${order.id}`)
  // Only the owner is told of the recall; the administrator who made it gets no notice of their
  // own act.
  expect(heard()).toEqual([[`撤回了工程料订单“${order.no}”的审批`], [], [], []])
  // Puts the order back under approval by hand, as the recall has ended that and the decision
  // below needs it.
  order.statusKey = '1'

  forgetNews()
  decide(server.world, manager, order.id, true, '')
  const approved = [`审批通过了订单“${order.no}”`]
  expect(heard()).toEqual([approved, approved, [], []])

  forgetNews()
  await ask('han.bing', 'PUT engineerOrder/update', { ...formOf(order), businessId: 1203 })
  // Only the newly named business person hears of the handover, not the former one who made it.
  expect(heard()).toEqual([[], [], [`请您担任工程料订单“${order.no}”的商务人员`], []])

  forgetNews()
  const application = { orderId: order.id, invalidReason: '重复', businessId: 1203, deptId: 21 }
  expect(await refusal('admin', 'POST orderInvalidApply/saveSubmit', application)).toBe('')
  decide(server.world, manager, order.id, false, '请先联系客户')
  const refused = [`驳回了订单作废申请“${order.no}”`]
  // A refusal goes to the owner and to the applicant, who is the administrator here. The business
  // person is left out.
  expect(heard()).toEqual([refused, [], [], refused])

  forgetNews()
  // The application names 1202 while the order itself has 1203 by now, so the approval must reach
  // both of them besides the owner.
  const byAnother = { ...application, businessId: 1202 }
  expect(await refusal('engineering', 'POST orderInvalidApply/saveSubmit', byAnother)).toBe('')
  decide(server.world, manager, order.id, true, '')
  const cancelled = [`审批通过了订单作废申请“${order.no}”`]
  expect(heard()).toEqual([cancelled, cancelled, cancelled, []])
  expect(await refusal('han.bing', `GET order/${order.id}`)).toBe('')
})

test('whoever has given an order away hears so, and is led to nothing that is shut by now', async () => {
  const order = orderOf(52_023)
  order.businessId = 1202
  // Setting the length to 0 empties the kept list in place. Without mates, the business person can
  // open the order by that role alone and loses access when the role moves on.
  server.world.matesOf('Orders', order.id).length = 0
  const application = { ...formOf(order), businessId: 1203, invalidReason: '休假' }
  expect(await refusal('engineering', 'POST orderUpdateApply/saveSubmit', application)).toBe('')
  decide(server.world, memberOf('manager'), order.id, true, '')
  expect(await refusal('han.bing', `GET order/${order.id}`)).toBe('您无权查看该订单')
  // The newest notice comes first. It still tells of the approval, but its code is that of a
  // member, since the order can no longer be opened by its reader.
  const [notice] = server.world.inboxes.get(1202)!.notices
  expect(notice).toMatchObject({
    eventDesc: `审批通过了订单修改申请“${order.no}”`,
    resourceCode: kinds.Member.code,
  })
})

test('the business person takes part in an order by that alone, also if named by a change', async () => {
  const order = orderOf(52_023)
  const { id: businessId, account } = memberOf('xu.nuo')
  // Shows that the account has no access beforehand; otherwise the later checks would prove
  // nothing about the role.
  expect(await refusal(account, `GET order/${order.id}`)).toBe('您无权查看该订单')
  await change(order, { businessId })
  // Emptied after the change, so that being named as the business person is all that is left to
  // give access.
  server.world.matesOf('Orders', order.id).length = 0

  const body = { ...formOf(order), sapContactNO: 'HT-7' }
  expect(await refusal(account, 'PUT engineerOrder/update', body)).toBe('')
  expect(order.sapContactNO).toBe('HT-7')
  const joined = { type: 'Joined', bizType: '2' }
  const { data } = await ask<OrderRow[]>(account, 'POST order/list/1/0', joined)
  expect(data.map(({ id }) => id)).toContain(order.id)
})

test('a change leaves each product its profit centre, and what was delivered of it', async () => {
  const order = orderOf(52_023)
  const [first, second] = order.items
  // The same product twice, at a profit centre of its own.
  Object.assign(second, { ...first, id: 2, num: 25, itemProfitCenter: '2' })
  const delivered = async () => {
    const { data } = await ask<OutgoingMaterial[]>('engineering', `GET orderLogistics/${order.id}`)
    return data
  }
  // Skips the first product and keeps the entry of the second, the one that survives the change.
  const [, before] = await delivered()
  const { productId, supplierId, auditer } = second
  // The goods are now counted in kilograms: 25,000 kg are the former 25 t, and 13.392 per kilogram
  // is 13,392 per ton.
  const added = { productId, supplierId, auditer, num: 25_000, salePrice: 13.392, unitName: '千克' }
  // Drops the first product, keeps the second by its id and adds the same product once more
  // without an id. Only the id tells the two lines apart.
  await change(order, { items: [{ ...added, id: 2 }, added] })

  expect(order.items).toMatchObject([{ id: 2, num: 25_000, itemProfitCenter: '2' }, added])
  // The added line must not inherit the profit center of its twin.
  expect(order.items[1].itemProfitCenter).toBeUndefined()
  // One entry is left, that of the kept line. Its price is told per ton, 13.392 × 1000, and the
  // rest is as before.
  expect(await delivered()).toEqual([{ ...before, price: 13_392 }])
})

test('an order whose form could not read the rates has the one of its currency', async () => {
  const sent = { ...formOf(orderOf(52_023)), currencyKey: '5', exchangeRate: '' }
  const { data: id } = await ask<number>('engineering', 'POST engineerOrder/save', sent)
  // The empty rate of the form is replaced by the one kept for currency '5', as a number.
  expect(orderOf(id).exchangeRate).toBe(0.048)
})

test('what each company pays for car material follows its unit', async () => {
  const { id: ownerId } = memberOf('car')
  const order = server.world.carOrders.find(
    ({ typeKey, statusKey, ...one }) =>
      typeKey === '1' && statusKey === '3' && one.ownerId === ownerId,
  )!
  // Takes the price out of what is sent, so that the server has to work it out again for the new
  // unit.
  const [{ bjPurchasePrice, ...item }] = order.items
  const items = [{ ...item, unitName: '千克', num: item.num * 1000 }]
  const body = { ...formOf(order), items, invalidReason: '客户要求' }
  expect(await refusal('car', 'POST orderUpdateApply/saveSubmit', body)).toBe('')
  decide(server.world, memberOf('manager'), order.id, true, '')
  // With the quantity multiplied by 1000 for kilograms, the price for one unit must be a
  // thousandth of the former one.
  expect(order.items[0].bjPurchasePrice).toBe(bjPurchasePrice! / 1000)
})

test('a change keeps the day of delivery that has passed, and takes no other such day', async () => {
  const order = orderOf(52_023)
  order.deliveryTime = Date.parse('2025-12-30T10:00Z')
  const request = 'POST orderUpdateApply/saveSubmit'
  // Built after the delivery time was set, so this body carries the very day that the order
  // already has.
  const body = { ...formOf(order), invalidReason: '客户要求' }
  const past = { ...body, deliveryTime: '2025-01-30' }
  // The refused application comes first and must leave nothing behind that would block the valid
  // one after it.
  expect(await refusal('engineering', request, past)).toBe('交货时间不能早于今天！')
  expect(await refusal('engineering', request, body)).toBe('')
})

test('a draft with the same product twice keeps what its form does not know of either', async () => {
  const order = orderOf(52_002)
  const [first, second] = order.items
  Object.assign(second, { ...first, id: 2, itemProfitCenter: '2' })
  // Sends no ids, only the product and its quantity. Equal products can then be matched by their
  // sequence alone, the first to the first and the second to the second.
  const items = order.items.map(({ productId, num }) => ({ productId, num }))
  await ask('engineering', 'PUT engineerOrder/update', { ...formOf(order), items })
  expect(order.items.map(({ itemProfitCenter }) => itemProfitCenter)).toEqual(['1', '2'])
})

// The second column overrides the head of the form, the third the part for the kind of order, and
// an empty answer means that it is accepted. Terms of trade are demanded of a sale by company
// 2000, but neither of one by 1000 nor of the purchase.
test.each([
  ['sale', { tradeClauseKey: '' }, { sellerCompanyKey: '2000' }, '请选择贸易条件！'],
  ['sale', { tradeClauseKey: '' }, { sellerCompanyKey: '1000' }, ''],
  ['sale', { deliveryTime: '2020-01-02' }, {}, '交货时间不能早于今天！'],
  ['sale', {}, { sellerCompanyKey: '' }, '请选择卖方公司！'],
  ['sale', {}, { customerId: 0 }, '请选择客户名称！'],
  ['purchase', { tradeClauseKey: '' }, {}, ''],
  ['purchase', {}, { buyerCompanyKey: '' }, '请选择买方公司！'],
  ['purchase', { deliveryModeKey: '2' }, { takeDeliveryAddress: '' }, '请选择交提货地址！'],
  ['purchase', {}, { supplierId: 0 }, '请选择供应商名称！'],
])(
  'a %s with %o and %o is answered in the words of its form',
  async (kind, head, ofKind, answer) => {
    const order = orderOf(kind === 'sale' ? 52_023 : 52_051)
    const part = kind === 'sale' ? 'salesForm' : 'purchaseForm'
    const deliveryTime = Date.now()
    // The order of the spreads matters: the row comes after the valid delivery time and can
    // replace it with one that has passed, and the part comes last to replace the one built by
    // formOf.
    const body = {
      ...formOf(order),
      chanceId: '',
      deliveryTime,
      ...head,
      [part]: { ...order, ...ofKind },
    }
    expect(await refusal('engineering', 'POST engineerOrder/saveSubmit', body)).toBe(answer)
  },
)

test('nothing is bought from a supplier who has been deleted', async () => {
  const order = orderOf(52_023)
  const body = { ...formOf(order), chanceId: '', deliveryTime: Date.now() }
  const supplierId = Number(order.items[0].supplierId)
  // Marks the supplier as deleted in the kept data while the order still refers to them. The
  // answer counts products from 1, so items[0] is the first.
  server.world.suppliers.find(({ id }) => id === supplierId)!.delFlag = '1'
  const answer = await refusal('engineering', 'POST engineerOrder/saveSubmit', body)
  expect(answer).toBe('第1个产品的供应商已被删除，请重新选择！')
})

test('an order for another customer leaves the opportunity of the former one', async () => {
  const order = orderOf(52_024)
  const [chanceId] = order.chanceIds!
  const copied = async (customerId?: number) => {
    // Only the part for the sale gets the other customer; the head still sends the former
    // opportunity, which the server has to drop by itself. Copying answers with the new id in its
    // message.
    const body = { ...formOf(order), salesForm: { ...order, customerId } }
    return orderOf((await ask('engineering', 'POST engineerOrder/copy', body)).message)
  }
  const copy = await copied(order.customerId)
  expect(copy.chanceIds).toEqual([chanceId])
  // The newest note comes first, and it must belong to the opportunity and mention the number of
  // the copy.
  const [told] = server.world.notes
  expect([told.kind, told.of, told.operContent]).toEqual([
    'Chance',
    chanceId,
    expect.stringContaining(copy.no),
  ])
  expect((await copied(2002)).chanceIds).toEqual([])

  // The copy still has its opportunity at this point, so the update is what must remove it.
  const body = { ...formOf(copy), salesForm: { ...copy, customerId: 2002 } }
  await ask('engineering', 'PUT engineerOrder/update', body)
  expect(copy).toMatchObject({ customerId: 2002, chanceIds: [] })
  // So does the news of it, which is the new customer's now.
  const news = server.world.notes.filter(
    ({ kind, operContent }) => kind !== 'Orders' && operContent.includes(copy.no),
  )
  // One note is left besides those of the order itself, and it belongs to the new customer; none
  // may remain with the opportunity.
  expect(news.map(({ kind, of }) => [kind, of])).toEqual([['Customer', 2002]])

  const approved = orderOf(52_023)
  // The same rule has to hold when the customer changes through an approved application instead of
  // a direct update.
  await change(approved, { salesForm: { ...approved, customerId: 2002 } })
  expect(approved).toMatchObject({ customerId: 2002, chanceIds: [] })
})
