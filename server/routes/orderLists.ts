// How orders are found: the list with its filters, its totals and scopes, and the orders behind a figure.
import { orderAmount, type OrderRow } from '../../src/records/order.ts'
import { need, reportsTo } from '../access.ts'
import { currencyOf } from '../codes.ts'
import { body, find, ok, pageOf, type Routes } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import { countScopes, found, totalsOf } from '../scopes.ts'
import { inSpan, isNamed } from '../search.ts'
import type { World } from '../world.ts'
import { isWithin } from './members.ts'
import { orderState, partnerOf } from './orders.ts'

type Ids = (string | number)[]

interface OrderQuery {
  type: string
  bizType: string
  customerId: string | number
  supplierId: string | number
  chanceId: string | number
  preOrderNo: string
  orderStatus: Ids
  orderType: Ids
  timeSearchType: string
  beginTime: string
  endTime: string
  ownerIds: Ids
  cusIds: Ids
  suppIds: Ids
  /** 1: with a contract number, 0: without. */
  sapChoice: string | number
  currencyIds: string[]
}

/** Tells the orders that the conditions of a list let through. An empty condition lets all through. */
function matching(query: Partial<OrderQuery>) {
  const { orderStatus, orderType, ownerIds, cusIds, suppIds, currencyIds } = query
  const { customerId, supplierId, chanceId, preOrderNo, sapChoice = '' } = query
  const isOneOf = (wanted: Ids = [], value?: string | number) =>
    !wanted.length || wanted.map(String).includes(String(value))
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
    (!customerId || order.customerId === Number(customerId)) &&
    (!supplierId || order.supplierId === Number(supplierId)) &&
    (!chanceId || Boolean(order.chanceIds?.includes(Number(chanceId)))) &&
    (!preOrderNo || order.preOrderNo === preOrderNo) &&
    (sapChoice === '' || Boolean(order.sapContactNO) === (String(sapChoice) === '1')) &&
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
  items: order.items,
})

/** The orders of a business line; any other line than car material is engineering material. */
const kindOf = (bizType: unknown) => (String(bizType) === '1' ? 'CarOrder' : 'Orders')

const amountOf = (order: Order) => ({
  amount: orderAmount(order),
  priceUnit: currencyOf(order.currencyKey).unit,
})

/** The partners of these orders by name, each once. */
function partnersIn(world: World, orders: Order[], name?: string) {
  const partners = new Set(orders.map(order => partnerOf(world, order)))
  return [...partners]
    .filter(partner => partner !== undefined)
    .filter(({ fullName }) => isNamed(fullName, name))
}

interface BarQuery extends OrderQuery {
  deptId: number
  /** The names of the product classes. */
  productCategory: string[]
}
interface ReportQuery extends OrderQuery {
  uid: string
  beginDate: string
  endDate: string
  isHave: number
}

export const orderListRoutes: Routes = (api, world) => {
  const ordersFor = (me: Staff, query: Partial<OrderQuery>) => {
    need(me, 'seeOrders')
    return found(world, me, kindOf(query.bizType), matching(query), query.type)
  }
  const rows = (orders: Order[], { page, size }: { page: string; size: string }) =>
    pageOf(orders, page, size).map(order => rowOf(world, order))

  api.post('/order/list/:page/:size', async c => {
    const orders = ordersFor(c.var.me, await body<OrderQuery>(c))
    return ok(c, rows(orders, c.req.param()))
  })
  api.post('/order/queryAmount', async c => {
    const orders = ordersFor(c.var.me, await body<OrderQuery>(c))
    return ok(c, totalsOf(orders.map(amountOf)), '查询成功')
  })
  api.post('/order/count', async c => {
    const { me } = c.var
    const query = await body<OrderQuery>(c)
    return ok(c, countScopes(world, me, kindOf(query.bizType), ordersFor(me, query)))
  })

  api.post('/order/list/cusname', async c => {
    const { customerName, bizType } = await body<{ customerName: string; bizType: string }>(c)
    const orders = ordersFor(c.var.me, { bizType, orderType: ['0'] })
    const customers = partnersIn(world, orders, customerName)
    return ok(
      c,
      customers.map(({ id, fullName }) => ({ customerId: id, fullName })),
    )
  })
  api.post('/order/list/suppname', async c => {
    const { supplierName, bizType } = await body<{ supplierName: string; bizType: string }>(c)
    const orders = ordersFor(c.var.me, { bizType, orderType: ['1'] })
    const suppliers = partnersIn(world, orders, supplierName)
    return ok(
      c,
      suppliers.map(({ id, fullName }) => ({ supplierId: id, fullName })),
    )
  })

  // Behind a bar of the dashboards: the orders of a department with products of one class.
  api.post('/order/report/reportColumnarList/:page/:size', async c => {
    const query = await body<BarQuery>(c)
    const { deptId, productCategory = [] } = query
    const isInClass = ({ items }: Order) =>
      !productCategory.length || items.some(item => productCategory.includes(item.productCategory!))
    const isOfDept = ({ ownerId }: Order) =>
      !deptId || isWithin(find(world.staff, ownerId).idPath, deptId)
    const orders = ordersFor(c.var.me, query).filter(order => isInClass(order) && isOfDept(order))
    return ok(c, rows(orders, c.req.param()))
  })

  // Behind a counter of a work report: the orders that its author, or his people too, got in the period.
  function reported(
    me: Staff,
    { uid, beginDate, endDate, isHave, ...query }: Partial<ReportQuery>,
  ) {
    const author = find(world.staff, uid)
    const isIn = ({ ownerId, createTime }: Order) =>
      (ownerId === author.id || (isHave === 1 && reportsTo(find(world.staff, ownerId), author))) &&
      createTime >= Number(beginDate) &&
      createTime <= Number(endDate)
    const both = ['1', '2'].flatMap(bizType => ordersFor(me, { ...query, type: 'All', bizType }))
    return both.filter(isIn)
  }
  api.post('/order/reportOrderAmountList/:page/:size', async c =>
    ok(c, rows(reported(c.var.me, await body<ReportQuery>(c)), c.req.param())),
  )
  api.post('/order/reportAddCusOrderAmountList/:page/:size', async c => {
    const query = await body<ReportQuery>(c)
    const isNew = ({ customerId }: Order) =>
      world.customers.some(
        ({ id, createTime }) => id === customerId && createTime >= Number(query.beginDate),
      )
    return ok(c, rows(reported(c.var.me, query).filter(isNew), c.req.param()))
  })
}
