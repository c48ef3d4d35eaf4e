// The orders behind a figure: a bar of the dashboards, or a counter of a work report.
import { barQuery, countedOrders } from '../business/countedOrders.ts'
import { orderQuery, rowsOf } from '../business/orderSearch.ts'
import { countedFor, ofNewCustomers, ordersIn, periodOf } from '../business/reportCounts.ts'
import { body, ok, type Routes, type Sent } from '../http.ts'

const reportQuery = {
  ...orderQuery,
  uid: Number,
  beginDate: Number,
  endDate: Number,
  isHave: Number,
}
type ReportQuery = Sent<typeof reportQuery>

export const orderReportRoutes: Routes = (api, world) => {
  // The orders behind a bar of the dashboards.
  api.post('/order/report/reportColumnarList/:page/:size', async c => {
    const orders = countedOrders(world, c.var.me, await body(c, barQuery))
    return ok(c, rowsOf(world, orders, c.req.param()))
  })

  const periodFor = ({ uid, beginDate, endDate, isHave }: ReportQuery) =>
    periodOf(world, uid, beginDate, endDate, isHave === 1)

  // The orders that the author of a work report, or their people too, got in its period.
  api.post('/order/reportOrderAmountList/:page/:size', async c => {
    const query = await body(c, reportQuery)
    const period = periodFor(query)
    const orders = countedFor(c.var.me, period, member => ordersIn(world, member, period, query))
    return ok(c, rowsOf(world, orders, c.req.param()))
  })
  api.post('/order/reportAddCusOrderAmountList/:page/:size', async c => {
    const query = await body(c, reportQuery)
    const period = periodFor(query)
    const orders = countedFor(c.var.me, period, member =>
      ofNewCustomers(world, period, ordersIn(world, member, period, query)),
    )
    return ok(c, rowsOf(world, orders, c.req.param()))
  })
}
