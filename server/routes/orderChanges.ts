// How an order is changed: as a draft, once it has been approved, and by an application.
import type { OrderItem, OrderRecord } from '../../src/records/order.ts'
import { hasRight, need, recordSeenBy, roleOf } from '../access.ts'
import { isApproved } from '../approvals.ts'
import { dictName } from '../codes.ts'
import { body, find, ok, refuse, refuseForm, type Routes } from '../http.ts'
import type { Order, OrderApplication, Staff } from '../kept.ts'
import { remember, submitOrder } from '../orderApprovals.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { kindOfOrder, orderSeenBy } from './orders.ts'
import { join } from './teams.ts'

/** A line as forms send it: what was typed is a text. */
type SentItem = { [Field in keyof OrderItem]?: OrderItem[Field] | string | null }

interface SentOrder extends Omit<Order, 'items'> {
  salesForm: Partial<OrderRecord>
  purchaseForm: Partial<OrderRecord>
  items: SentItem[]
  invalidReason: string
}

/** What is no number counts as none. */
const numberOf = (figure: unknown) => Number(figure ?? 0) || 0

function lineOf(world: World, order: Order, sent: SentItem, i: number): OrderItem {
  const product = find(world.products, sent.productId, '该产品不存在')
  const known = order.items.find(({ id, productId }) =>
    sent.id ? id === Number(sent.id) : productId === product.id,
  )
  const supplier = world.suppliers.find(({ id }) => id === Number(sent.supplierId))
  const approver = world.staff.find(({ id }) => id === Number(sent.auditer))
  return {
    ...known,
    id: i + 1,
    productId: product.id,
    pName: product.name,
    pMark: product.mark,
    productCategory: sent.productCategory as string,
    num: numberOf(sent.num),
    unitName: sent.unitName as string,
    unitCode: sent.unitCode as string,
    costPrice: sent.costPrice,
    salePrice: order.typeKey === '0' ? numberOf(sent.salePrice) : null,
    purchasePrice: order.typeKey === '0' ? null : numberOf(sent.purchasePrice),
    supplierId: supplier?.id ?? null,
    supplierName: supplier?.fullName ?? '',
    auditer: String(sent.auditer ?? ''),
    auditerName: approver?.name ?? '',
    memo: String(sent.memo ?? ''),
  }
}

/** Another customer or supplier must be one that the member may do business with. */
function newPartner(world: World, me: Staff, kind: 'Customer' | 'Supplier', id: unknown) {
  const partner = recordSeenBy(world, me, kind, id)
  if (!isApproved(partner)) refuseForm(`${partner.fullName}未启用`)
  return partner.id
}

function partnerFor(world: World, me: Staff, order: Order, sent: Partial<SentOrder>) {
  const { customerId, supplierId } = order
  if (order.typeKey === '0') {
    const wanted = Number(sent.salesForm?.customerId)
    return {
      customerId: wanted === customerId ? wanted : newPartner(world, me, 'Customer', wanted),
    }
  }
  const wanted = Number(sent.purchaseForm?.supplierId)
  return { supplierId: wanted === supplierId ? wanted : newPartner(world, me, 'Supplier', wanted) }
}

/** The order with what a form has changed. */
const withChanges = (world: World, me: Staff, order: Order, sent: Partial<SentOrder>): Order => ({
  ...order,
  ...partnerFor(world, me, order, sent),
  businessId: numberOf(sent.businessId) || null,
  sellerCompanyKey: sent.salesForm?.sellerCompanyKey ?? '',
  buyerCompanyKey: sent.purchaseForm?.buyerCompanyKey ?? '',
  currencyKey: sent.currencyKey ?? '',
  exchangeRate: sent.exchangeRate ?? '',
  tradeClauseKey: sent.tradeClauseKey ?? '',
  paymentTermsStr: sent.paymentTermsStr ?? '',
  deliveryModeKey: sent.deliveryModeKey ?? '',
  deliveryTime: numberOf(sent.deliveryTime) || null,
  selfPlace: sent.selfPlace ?? '',
  deliveryAddressStr: sent.salesForm?.deliveryAddressStr ?? '',
  takeDeliveryAddress: sent.purchaseForm?.takeDeliveryAddress ?? '',
  memo: sent.memo ?? '',
  items: (sent.items ?? []).map((item, i) => lineOf(world, order, item, i)),
})

/** Nobody approves an order that lacks something. */
function checkComplete(order: Order) {
  const { items, deliveryModeKey, selfPlace, deliveryAddressStr, takeDeliveryAddress } = order
  const isFetched = deliveryModeKey === '1'
  const isMissing: [boolean, string][] = [
    [!items.length, '请选择产品！'],
    [items.some(({ num }) => num <= 0), '产品数量必须大于0！'],
    [!order.paymentTermsStr, '请输入付款条款！'],
    [!order.deliveryTime, '请选择交货时间！'],
    [!deliveryModeKey, '请选择交货方式！'],
    [isFetched && !selfPlace, '请输入自提地点！'],
    [!isFetched && !deliveryAddressStr && !takeDeliveryAddress, '请选择送货地址！'],
    [!order.sellerCompanyKey && !order.buyerCompanyKey, '请选择公司！'],
    [!order.businessId, '请选择商务人员！'],
  ]
  const first = isMissing.find(([broken]) => broken)
  if (first) refuseForm(first[1])
}

/** An order for somebody who may change it. */
function orderEditedBy(world: World, me: Staff, id: unknown) {
  need(me, 'editOrder')
  const order = orderSeenBy(world, me, id)
  const role = roleOf(world, me, kindOfOrder(order), order)
  const maintains = role === 'ADMIN' || role === 'EDITOR' || order.businessId === me.id
  if (!maintains || order.delFlg === '1') refuse('您无权修改该订单')
  return order
}

/** What may still be filled in once an order has been approved. */
function addToApproved(order: Order, sent: Partial<SentOrder>) {
  const { salesForm, purchaseForm, items = [] } = sent
  order.sapContactNO = sent.sapContactNO ?? ''
  order.sellerCompanyKey = salesForm?.sellerCompanyKey ?? ''
  order.buyerCompanyKey = purchaseForm?.buyerCompanyKey ?? ''
  order.businessId = numberOf(sent.businessId) || null
  for (const item of order.items) {
    const itemProfitCenter = String(items.find(({ id }) => id === item.id)?.itemProfitCenter ?? '')
    item.itemProfitCenter = itemProfitCenter
    item.itemProfitCenterStr = dictName('profitCenter', itemProfitCenter)
  }
}

/** Only what has been approved is changed or cancelled by an application, one at a time. */
function apply(
  world: World,
  order: Order,
  application: Pick<OrderApplication, 'applyType' | 'reason' | 'businessId' | 'deptId' | 'wanted'>,
) {
  const isChange = application.applyType === '0406'
  const earlier = world.orderApplications.filter(({ orderId }) => orderId === order.id)
  world.orderApplications.unshift({
    ...application,
    id: world.newId(),
    no: `${isChange ? 'XG' : 'ZF'}-${order.no}-${earlier.length + 1}`,
    orderId: order.id,
    createTime: Date.now(),
    applyStatus: '1',
  })
}

function approvedOrder(world: World, me: Staff, id: unknown, word: string) {
  const order = orderSeenBy(world, me, id)
  if (order.statusKey !== '3') refuse(`该订单不能进行${word}申请操作！`)
  return order
}

export const orderChangeRoutes: Routes = (api, world) => {
  api.put('/engineerOrder/update', async c => {
    const { me } = c.var
    const sent = await body<SentOrder>(c)
    const order = orderEditedBy(world, me, sent.id)
    if (order.statusKey === '3') addToApproved(order, sent)
    else if (order.statusKey === '0') Object.assign(order, withChanges(world, me, order, sent))
    else refuse('该订单不能修改')
    if (order.businessId) join(world, kindOfOrder(order), order, order.businessId)
    remember(world, order)
    tell(world, me, kindOfOrder(order), order.id, '修改了订单')
    return ok(c)
  })

  api.put('/order/updateSubmit', async c => {
    const { me } = c.var
    const sent = await body<SentOrder>(c)
    const order = orderEditedBy(world, me, sent.id)
    if (order.statusKey !== '0') refuse('该订单已提交')
    if (order.ownerId !== me.id && !hasRight(me, 'everything')) refuse('只有订单所有人可以提交')
    const changed = withChanges(world, me, order, sent)
    checkComplete(changed)
    Object.assign(order, changed)
    if (order.businessId) join(world, kindOfOrder(order), order, order.businessId)
    submitOrder(world, me, order)
    return ok(c)
  })

  api.post('/orderUpdateApply/saveSubmit', async c => {
    const { me } = c.var
    need(me, 'changeOrder')
    const sent = await body<SentOrder>(c)
    const order = approvedOrder(world, me, sent.id, '修改')
    const { invalidReason: reason = '' } = sent
    if (!reason) refuseForm('请输入修改原因！')
    const wanted = withChanges(world, me, order, sent)
    checkComplete(wanted)
    const { businessId, deptId } = wanted
    apply(world, order, { applyType: '0406', reason, businessId, deptId, wanted })
    submitOrder(world, me, order, '6')
    return ok(c)
  })

  api.post('/orderInvalidApply/saveSubmit', async c => {
    const { me } = c.var
    need(me, 'cancelOrder')
    const sent = await body<{
      orderId: number
      invalidReason: string
      businessId: number
      deptId: number
    }>(c)
    const order = approvedOrder(world, me, sent.orderId, '作废')
    const reason = sent.invalidReason?.trim()
    if (!reason) refuseForm('请输入作废原因！')
    const { id: businessId } = find(world.staff, sent.businessId, '请选择商务人员！')
    const { id: deptId } = find(world.departments, sent.deptId, '请选择所属部门！')
    if (deptId !== order.deptId && !me.isAdmin) refuse('只有管理员可以选择部门')
    apply(world, order, { applyType: '0407', reason, businessId, deptId })
    submitOrder(world, me, order, '5')
    return ok(c)
  })
}
