// Pre-orders: the list with its filters, its totals and scopes, and the detail.
import { sumOf } from '../../src/records/money.ts'
import { preOrderStates, type PreOrderRecord } from '../../src/records/preOrder.ts'
import { need, sees } from '../business/access.ts'
import { currencyOf } from '../business/codes.ts'
import { written } from '../business/orders.ts'
import { countScopes, found, totalsOf } from '../business/scopes.ts'
import { inSpan } from '../business/spans.ts'
import { body, find, ok, outOfReach, pageOf, refuse, type Routes, type Sent } from '../http.ts'
import type { PreOrder, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Answers the list of pre-orders, their totals, their counts by scope and the detail of a single
 * one. The three list routes take the same query: it becomes a predicate, which goes to the shared
 * search together with the caller, so page, totals and counts start from the same selection. Rows
 * and detail are built by the same function, and amounts come from one helper for records and
 * totals alike. Pre-orders are only read here.
 */
const preOrderQuery = {
  type: String,
  chanceId: Number,
  preOrderNo: String,
  orderStatus: [Number],
  createTimeType: String,
  beginTime: String,
  endTime: String,
  trialTimeType: String,
  trialBeginTime: String,
  trialEndTime: String,
  applyId: [Number],
  customerIds: [Number],
  /** "1": written off. */
  writeOffStatus: String,
}
type PreOrderQuery = Sent<typeof preOrderQuery>

/**
 * Turns a query into one test in which all conditions must hold, and a filter that wasn't sent
 * lets everything pass. The two time spans are worked out once, before the test runs over the
 * pre-orders.
 */
function matching(query: PreOrderQuery) {
  const { orderStatus, applyId, customerIds, chanceId, preOrderNo, writeOffStatus = '' } = query
  // An empty list means no filter, not no match: [] passes every value, while [5] passes only 5.
  const isOneOf = (wanted: number[] = [], value: number) => !wanted.length || wanted.includes(value)
  const isCreatedIn = inSpan({
    timeType: query.createTimeType,
    beginDate: query.beginTime,
    endDate: query.endTime,
  })
  const isTriedIn = inSpan({
    timeType: query.trialTimeType,
    beginDate: query.trialBeginTime,
    endDate: query.trialEndTime,
  })
  // The status filter compares with 0 or 1, not with the statusKey 0 or 3 of the record: [1] finds
  // the ordered ones. The number must match in full. For writeOffStatus, '1' keeps those written
  // off, another non-empty value keeps the rest.
  return (preOrder: PreOrder) =>
    preOrder.delFlg !== '1' &&
    isOneOf(orderStatus, Number(preOrder.isOrdered)) &&
    isOneOf(applyId, preOrder.ownerId) &&
    isOneOf(customerIds, preOrder.customerId) &&
    (!chanceId || Boolean(preOrder.chanceIds?.includes(chanceId))) &&
    (!preOrderNo || preOrder.orderNo === preOrderNo) &&
    (writeOffStatus === '' || preOrder.isWrittenOff === (writeOffStatus === '1')) &&
    isCreatedIn(preOrder.createTime) &&
    isTriedIn(preOrder.trialMoldTime)
}

const amountOf = ({ items, currencyKey }: PreOrder) => ({
  amount: sumOf(items.map(({ amount }) => amount)),
  priceUnit: currencyOf(currencyKey).unit,
})

/**
 * The stored fields are spread first, so the derived ones after them win. Applicant, customer and
 * supplier are looked up on every call and must exist in the world. The locale 'sv' writes a date
 * as year-month-day, such as 2024-03-05, in the server's time zone. Of several chances only the
 * first is shown, or null if there is none.
 */
function preOrderRecord(world: World, preOrder: PreOrder): PreOrderRecord {
  const { ownerId, customerId, supplierId, isOrdered, isWrittenOff } = preOrder
  const { name } = currencyOf(preOrder.currencyKey)
  const { amount, priceUnit } = amountOf(preOrder)
  return {
    ...preOrder,
    status: preOrderStates[Number(isOrdered)].name,
    statusKey: isOrdered ? 3 : 0,
    amount: written(amount),
    priceUnit,
    currencyType: name,
    currencyStr: name,
    writeOffStatusStr: isWrittenOff ? '已核销' : '未核销',
    applyDeptName: find(world.staff, ownerId).deptName,
    applyName: preOrder.ownerName,
    deliveryModeStr: preOrder.deliveryModeKey === '1' ? '自提' : '配送',
    trialMoldTimeStr: new Date(preOrder.trialMoldTime).toLocaleDateString('sv'),
    customerName: find(world.customers, customerId).fullName,
    supplierName: find(world.suppliers, supplierId).fullName,
    chanceId: preOrder.chanceIds?.[0] ?? null,
  }
}

export const preOrderRoutes: Routes = (api, world) => {
  // The right is checked here, once for the three list routes, before anything is searched.
  function preOrdersFor(me: Staff, query: PreOrderQuery) {
    need(me, 'seePreOrders')
    return found(world, me, 'PreOrder', matching(query), query)
  }

  api.post('/preOrder/list/:page/:size', async c => {
    const preOrders = preOrdersFor(c.var.me, await body(c, preOrderQuery))
    const { page, size } = c.req.param()
    // The page is cut before the records are built, so the lookups run only for the rows that are
    // sent.
    const rows = pageOf(preOrders, page, size).map(preOrder => preOrderRecord(world, preOrder))
    return ok(c, rows)
  })
  api.post('/preOrder/queryAmount', async c => {
    const preOrders = preOrdersFor(c.var.me, await body(c, preOrderQuery))
    return ok(c, totalsOf(preOrders.map(amountOf)), '查询成功')
  })
  api.post('/preOrder/count', async c => {
    const { me } = c.var
    const preOrders = preOrdersFor(me, await body(c, preOrderQuery))
    return ok(c, countScopes(world, me, 'PreOrder', preOrders))
  })

  api.get('/preOrder/:id', c => {
    const { me } = c.var
    need(me, 'seePreOrders')
    // A missing pre-order and one that the caller may not see are refused with different words but
    // the same outOfReach.
    const preOrder = find(world.preOrders, c.req.param('id'), '该预订单不存在', outOfReach)
    if (!sees(world, me, 'PreOrder', preOrder)) refuse('您无权查看该预订单', outOfReach)
    return ok(c, preOrderRecord(world, preOrder))
  })
}
