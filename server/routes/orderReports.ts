// The orders behind a figure: a bar of the dashboards, or a counter of a work report.
import { body, find, ok, type Routes, type Sent } from '../http.ts'
import type { Order } from '../kept.ts'
import { ofNewCustomers, ordersIn, periodOf } from '../reportCounts.ts'
import { isWithin } from './members.ts'
import { orderQuery, ordersFor, rowsOf } from './orderLists.ts'

const barQuery = {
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

export const orderReportRoutes: Routes = (api, world) => {
  // The orders of a department with products of one class.
  api.post('/order/report/reportColumnarList/:page/:size', async c => {
    const query = await body(c, barQuery)
    const { deptId, productCategory = [] } = query
    const isInClass = ({ items }: Order) =>
      !productCategory.length || items.some(item => productCategory.includes(item.productCategory!))
    const isOfDept = ({ ownerId }: Order) =>
      !deptId || isWithin(find(world.staff, ownerId).idPath, deptId)
    const orders = ordersFor(world, c.var.me, query).filter(
      order => isInClass(order) && isOfDept(order),
    )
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
