// How an order is changed: as a draft, once it has been approved, and by an application.
import type { OrderItem } from '../../src/records/order.ts'
import { priceIn } from '../../src/records/units.ts'
import { involves, need, roleOf } from '../business/access.ts'
import { linkTo, tell } from '../business/activities.ts'
import { dictName } from '../business/codes.ts'
import { refuseOutdated } from '../business/decisions.ts'
import { remember, submitOrder } from '../business/orderApprovals.ts'
import { checkComplete, checkDelivery, checkLines } from '../business/orderChecks.ts'
import { headOf, lineOf, partnerFor } from '../business/orderContent.ts'
import {
  chancesOf,
  disposesOf,
  kindOfOrder,
  orderSeenBy,
  orderState,
  refusePartnerless,
} from '../business/orders.ts'
import { sentOrder, type SentOrder, type SentOrderLine } from '../business/sentOrder.ts'
import { informOf } from '../business/teams.ts'
import { body, find, ok, outOfReach, refuse, refuseForm, type Routes } from '../http.ts'
import type { Note, Order, OrderApplication, OwnedKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** Another customer or supplier must be one that the member may do business with. */
function wantedPartner(world: World, me: Staff, order: Order, sent: SentOrder) {
  const { salesForm = {}, purchaseForm = {} } = sent
  const isSale = order.typeKey === '0'
  const wanted = isSale ? salesForm.customerId : purchaseForm.supplierId
  const known = isSale ? order.customerId : order.supplierId
  const isSame = Number(wanted) === known
  if (isSame) refusePartnerless(world, order)
  const id = isSame ? known : partnerFor(world, me, isSale ? { salesForm } : { purchaseForm }).id
  return isSale ? { customerId: id } : { supplierId: id }
}

/** What the companies of the group pay for a product follows its unit: no form asks for it. */
function companyPrices(known: OrderItem, { unitName }: OrderItem) {
  const inUnit = (price?: number | null) => priceIn(unitName ?? '', price, known.unitName ?? '')
  return {
    hkPurchasePrice: inUnit(known.hkPurchasePrice),
    bjPurchasePrice: inUnit(known.bjPurchasePrice),
    shPurchasePrice: inUnit(known.shPurchasePrice),
  }
}

/** How many fields of a line have another value, and by how much its quantity has changed. */
function distance(known: OrderItem, line: OrderItem) {
  const fields = ['num', 'unitCode', 'salePrice', 'purchasePrice', 'supplierId', 'memo'] as const
  return {
    changes: fields.filter(field => (known[field] ?? '') !== (line[field] ?? '')).length,
    amount: Math.abs(known.num - line.num),
  }
}

/**
 * The old line that each line of a draft has come from. Its form sends no ids, and the same product may stand there several
 * times: then it is the line in the same place, or, once some have gone, the one that has changed least.
 */
function likeliestLines(known: OrderItem[], lines: OrderItem[]) {
  const found = new Map<OrderItem, OrderItem>()
  for (const product of new Set(lines.map(({ productId }) => productId))) {
    const [old, present] = [known, lines].map(rows =>
      rows.filter(({ productId }) => productId === product),
    )
    const isInPlace = (line: OrderItem, i: number) => distance(old[i], line).changes < 2
    if (old.length === present.length && present.every(isInPlace)) {
      present.forEach((line, i) => found.set(line, old[i]))
      continue
    }
    const pairs = present.flatMap(line =>
      old.map(former => ({ line, former, ...distance(former, line) })),
    )
    pairs.sort((one, other) => one.changes - other.changes || one.amount - other.amount)
    const taken = new Set<OrderItem>()
    for (const { line, former } of pairs) {
      if (found.has(line) || taken.has(former)) continue
      found.set(line, former)
      taken.add(former)
    }
  }
  return found
}

/** The products as a form has them. What it doesn't know of one stays, and so do its delivery notes. */
function wantedItems(world: World, order: Order, { items = [] }: SentOrder) {
  const lines = items.map(item => lineOf(world, item, order.typeKey === '0'))
  const likeliest = order.statusKey === '0' && likeliestLines(order.items, lines)
  /** In any form but that of a draft, what has no id is new. */
  const namedBy = ({ id, productId }: SentOrderLine) =>
    order.items.find(one => one.id === Number(id) && one.productId === Number(productId))
  return lines.map((line, i) => {
    const known = likeliest ? likeliest.get(line) : namedBy(items[i])
    return known ? { ...known, ...companyPrices(known, line), ...line, id: known.id } : line
  })
}

/** The order with what a form has changed. */
function withChanges(world: World, me: Staff, order: Order, sent: SentOrder): Order {
  refuseOutdated(sent.updateTime, order.updateTime)
  const partner = wantedPartner(world, me, order, sent)
  return {
    ...order,
    deptId: find(world.staff, order.ownerId).deptId,
    ...headOf(sent),
    ...partner,
    chanceIds: chancesOf(world, partner.customerId, order.chanceIds),
    items: wantedItems(world, order, sent),
  }
}

/** Whoever a draft is written for by now has the news of it in their feed, and nobody else. */
function moveNews(world: World, order: Order, { customerId, supplierId, chanceIds = [] }: Order) {
  const link = linkTo(kindOfOrder(order), order.id, order.no)
  const isAbout = (note: Note, kind: OwnedKind, of?: number) =>
    note.kind === kind && note.of === of && note.operContent.includes(link)
  const lost = chanceIds.filter(id => !order.chanceIds?.includes(id))
  world.notes = world.notes.filter(note => !lost.some(id => isAbout(note, 'Chance', id)))
  for (const note of world.notes) {
    if (isAbout(note, 'Customer', customerId)) note.of = order.customerId!
    if (isAbout(note, 'Supplier', supplierId)) note.of = order.supplierId!
  }
}

function changeDraft(world: World, me: Staff, order: Order, sent: SentOrder) {
  const former = { ...order }
  Object.assign(order, withChanges(world, me, order, sent))
  moveNews(world, order, former)
}

/** An order for somebody who may change it. */
function orderEditedBy(world: World, me: Staff, id: unknown) {
  need(me, 'editOrder')
  const order = orderSeenBy(world, me, id)
  const role = roleOf(world, me, kindOfOrder(order), order)
  const maintains = role === 'ADMIN' || role === 'EDITOR'
  if (order.delFlg === '1') refuse('该订单已被删除')
  if (!maintains) refuse('您无权修改该订单')
  return order
}

/** What may still be filled in once an order has been approved. */
function addToApproved(world: World, me: Staff, order: Order, sent: SentOrder) {
  const { salesForm, purchaseForm, items = [] } = sent
  // The form of a draft sends no ids: the order has been approved while it was open.
  if (items.some(({ id }) => !id)) refuse('该订单已审批通过，请重新打开后修改')
  order.sapContactNO = sent.sapContactNO ?? ''
  order.sellerCompanyKey = salesForm?.sellerCompanyKey ?? ''
  order.buyerCompanyKey = purchaseForm?.buyerCompanyKey ?? ''
  const business = world.staff.find(({ id }) => id === Number(sent.businessId))
  const isNew = business?.id !== order.businessId
  order.businessId = business?.id ?? null
  if (business && isNew) {
    informOf(world, me, business, kindOfOrder(order), order, '请您担任$的商务人员')
  }
  for (const item of order.items) {
    const itemProfitCenter = String(items.find(({ id }) => id === item.id)?.itemProfitCenter ?? '')
    item.itemProfitCenter = itemProfitCenter
    item.itemProfitCenterStr = dictName('profitCenter', itemProfitCenter)
  }
}

function apply(
  world: World,
  me: Staff,
  order: Order,
  application: Pick<OrderApplication, 'applyType' | 'reason' | 'businessId' | 'deptId' | 'wanted'>,
) {
  const isChange = application.applyType === '0406'
  const earlier = world.orderApplications.filter(({ orderId }) => orderId === order.id)
  world.orderApplications.unshift({
    ...application,
    id: world.newId(),
    applicant: me.id,
    no: `${isChange ? 'XG' : 'ZF'}-${order.no}-${earlier.length + 1}`,
    orderId: order.id,
    createTime: Date.now(),
    applyStatus: '1',
  })
}

/** Only what has been approved is changed or cancelled by an application, one at a time. */
function approvedOrder(world: World, me: Staff, id: unknown, word: string) {
  const order = orderSeenBy(world, me, id)
  if (!involves(world, me, kindOfOrder(order), order)) refuse('您不在该订单的团队中')
  if (roleOf(world, me, kindOfOrder(order), order) === 'MEMBER') refuse('您无权修改该订单')
  const state = orderState(order.statusKey)
  if (order.statusKey !== '3') refuse(`该订单${state}，不能进行${word}申请操作！`)
  return order
}

export const orderChangeRoutes: Routes = (api, world) => {
  api.put('/engineerOrder/update', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    const order = orderEditedBy(world, me, sent.id)
    if (order.statusKey === '3') addToApproved(world, me, order, sent)
    else if (order.statusKey === '0') changeDraft(world, me, order, sent)
    else refuse(`该订单${orderState(order.statusKey)}，不能修改`)
    remember(world, order)
    tell(world, me, kindOfOrder(order), order.id, '修改了订单')
    return ok(c)
  })

  api.put('/order/updateSubmit', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    const order = orderEditedBy(world, me, sent.id)
    if (order.statusKey !== '0') refuse('该订单已提交', outOfReach)
    if (!disposesOf(world, me, order)) refuse('只有订单所有人可以提交')
    checkLines(world, sent)
    checkComplete(sent)
    checkDelivery(sent)
    changeDraft(world, me, order, sent)
    submitOrder(world, me, order)
    return ok(c)
  })

  api.post('/orderUpdateApply/saveSubmit', async c => {
    const { me } = c.var
    need(me, 'changeOrder')
    const sent = await sentOrder(c)
    const order = approvedOrder(world, me, sent.id, '修改')
    const { invalidReason: reason = '' } = sent
    if (!reason) refuseForm('请输入修改原因！')
    checkLines(world, sent, '审批人')
    checkComplete(sent)
    // The day that was agreed may have passed by now.
    if (sent.deliveryTime !== order.deliveryTime) checkDelivery(sent)
    const wanted = withChanges(world, me, order, sent)
    const { businessId, deptId } = wanted
    apply(world, me, order, { applyType: '0406', reason, businessId, deptId, wanted })
    submitOrder(world, me, order, '6')
    return ok(c)
  })

  api.post('/orderInvalidApply/saveSubmit', async c => {
    const { me } = c.var
    need(me, 'cancelOrder')
    const sent = await body(c, {
      orderId: Number,
      invalidReason: String,
      businessId: Number,
      deptId: Number,
    })
    const order = approvedOrder(world, me, sent.orderId, '作废')
    const reason = sent.invalidReason?.trim()
    if (!reason) refuseForm('请输入作废原因！')
    const { id: businessId } = find(world.staff, sent.businessId, '请选择商务人员！')
    const { id: deptId } = find(world.departments, sent.deptId, '请选择所属部门！')
    if (deptId !== order.deptId && !me.isAdmin) refuse('只有管理员可以选择部门')
    apply(world, me, order, { applyType: '0407', reason, businessId, deptId })
    submitOrder(world, me, order, '5')
    return ok(c)
  })
}
