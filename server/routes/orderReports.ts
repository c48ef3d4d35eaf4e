// The orders behind a figure: a bar of the dashboards, or a counter of a work report.
import { body, ok, type Routes, type Sent } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import { ofNewCustomers, ordersIn, periodOf } from '../reportCounts.ts'
import type { World } from '../world.ts'
import { isWithin } from './members.ts'
import { orderQuery, ordersFor, rowsOf, stands } from './orderLists.ts'

export const barQuery = {
  ...orderQuery,
  deptId: Number,
  /** The names of the product classes. */
  productCategory: [String],
}
const reportQuery = {
  ...orderQuery,
  uid: Number,
  beginDate: Number,
  endDate: Number,
  isHave: Number,
}
type ReportQuery = Sent<typeof reportQuery>

/** The orders that a figure counts, and that the list behind it shows: of a department, with products of certain classes. */
export function countedOrders(world: World, me: Staff, query: Sent<typeof barQuery>) {
  const { deptId, productCategory = [] } = query
  const owners = new Set(
    world.staff.filter(({ idPath }) => !deptId || isWithin(idPath, deptId)).map(({ id }) => id),
  )
  const isInClass = ({ items }: Order) =>
    !productCategory.length || items.some(item => productCategory.includes(item.productCategory!))
  return ordersFor(world, me, query).filter(
    order => stands(order) && owners.has(order.ownerId) && isInClass(order),
  )
}

export const orderReportRoutes: Routes = (api, world) => {
  // The orders behind a bar of the dashboards.
  api.post('/order/report/reportColumnarList/:page/:size', async c => {
    const orders = countedOrders(world, c.var.me, await body(c, barQuery))
    return ok(c, rowsOf(world, orders, c.req.param()))
  })

  const periodFor = ({ uid, beginDate, endDate, isHave }: ReportQuery) =>
    periodOf(world, uid, beginDate, endDate, isHave === 1)

  // The orders that the author of a work report, or his people too, got in its period.
  api.post('/order/reportOrderAmountList/:page/:size', async c => {
    const query = await body(c, reportQuery)
    const orders = ordersIn(world, c.var.me, periodFor(query), query)
    return ok(c, rowsOf(world, orders, c.req.param()))
  })
  api.post('/order/reportAddCusOrderAmountList/:page/:size', async c => {
    const query = await body(c, reportQuery)
    const period = periodFor(query)
    const orders = ofNewCustomers(world, period, ordersIn(world, c.var.me, period, query))
    return ok(c, rowsOf(world, orders, c.req.param()))
  })
}
