// How orders are found, and their rows.
import { orderAmount, type OrderRow } from '../../src/records/order.ts'
import { pageOf, type Sent } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { need } from './access.ts'
import { currencyOf } from './codes.ts'
import { orderState, partnerOf } from './orders.ts'
import { found } from './scopes.ts'
import { inSpan } from './spans.ts'

export const orderQuery = {
  type: String,
  bizType: String,
  customerId: Number,
  supplierId: Number,
  chanceId: Number,
  preOrderNo: String,
  orderStatus: [String],
  orderType: [String],
  timeSearchType: String,
  beginTime: String,
  endTime: String,
  ownerIds: [String],
  cusIds: [String],
  suppIds: [String],
  /** "1": with a contract number, "0": without. */
  sapChoice: String,
  currencyIds: [String],
}
export type OrderQuery = Sent<typeof orderQuery>

/** Tells the orders that the conditions of a list let through. An empty condition lets all through. */
function matching(query: OrderQuery) {
  const { orderStatus, orderType, ownerIds, cusIds, suppIds, currencyIds } = query
  const { customerId, supplierId, chanceId, preOrderNo, sapChoice = '' } = query
  const isOneOf = (wanted: string[] = [], value?: string | number) =>
    !wanted.length || wanted.includes(String(value))
  const isInTime = inSpan({
    timeType: query.timeSearchType,
    beginDate: query.beginTime,
    endDate: query.endTime,
  })
  return (order: Order) =>
    order.delFlg !== '1' &&
    isOneOf(orderStatus, order.statusKey) &&
    isOneOf(orderType, order.typeKey) &&
    isOneOf(ownerIds, order.ownerId) &&
    isOneOf(cusIds, order.customerId) &&
    isOneOf(suppIds, order.supplierId) &&
    isOneOf(currencyIds, currencyOf(order.currencyKey).code) &&
    (!customerId || order.customerId === customerId) &&
    (!supplierId || order.supplierId === supplierId) &&
    (!chanceId || Boolean(order.chanceIds?.includes(chanceId))) &&
    (!preOrderNo || order.preOrderNo === preOrderNo) &&
    (sapChoice === '' || Boolean(order.sapContactNO) === (sapChoice === '1')) &&
    isInTime(order.createTime)
}

const rowOf = (world: World, order: Order): OrderRow => ({
  id: order.id,
  no: order.no,
  typeKey: order.typeKey,
  ownerName: order.ownerName,
  statusKey: order.statusKey,
  statusValue: orderState(order.statusKey),
  fullName: partnerOf(world, order)?.fullName ?? '',
  priceAndCost: orderAmount(order),
  priceUnit: currencyOf(order.currencyKey).unit,
  orderBizType: order.orderBizType,
  items: order.items,
})

/** The orders of a business line; any other line than car material is engineering material. */
export const kindOf = (bizType: unknown) => (String(bizType) === '1' ? 'CarOrder' : 'Orders')

/** The orders that a member may look at and that a query wants. */
export function ordersFor(world: World, me: Staff, query: OrderQuery) {
  need(me, 'seeOrders')
  return found(world, me, kindOf(query.bizType), matching(query), query)
}

/** Whether an order is business: drafts, refused and cancelled ones are none. */
export const stands = ({ statusKey }: Order) => !['0', '2', '4'].includes(statusKey)

/** One page of a list. */
export const rowsOf = (world: World, orders: Order[], { page, size }: Record<string, string>) =>
  pageOf(orders, page, size).map(order => rowOf(world, order))
