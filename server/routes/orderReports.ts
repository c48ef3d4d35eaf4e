// The orders behind a figure: a bar of the dashboards, or a counter of a work report.
import { reportsTo } from '../access.ts'
import { body, find, ok, type Routes, type Sent } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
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

  /** The orders that the author of a report, or his people too, got in its period. */
  function reported(me: Staff, { uid, beginDate = 0, endDate = 0, isHave, ...query }: ReportQuery) {
    const author = find(world.staff, uid)
    const isIn = ({ ownerId, createTime }: Order) =>
      (ownerId === author.id || (isHave === 1 && reportsTo(find(world.staff, ownerId), author))) &&
      createTime >= beginDate &&
      createTime <= endDate
    const both = ['1', '2'].flatMap(bizType =>
      ordersFor(world, me, { ...query, type: 'All', bizType }),
    )
    return both.filter(isIn).sort((one, other) => other.createTime - one.createTime)
  }
  api.post('/order/reportOrderAmountList/:page/:size', async c =>
    ok(c, rowsOf(world, reported(c.var.me, await body(c, reportQuery)), c.req.param())),
  )
  api.post('/order/reportAddCusOrderAmountList/:page/:size', async c => {
    const query = await body(c, reportQuery)
    const { beginDate = 0 } = query
    const isNew = ({ customerId }: Order) =>
      world.customers.some(({ id, createTime }) => id === customerId && createTime >= beginDate)
    return ok(c, rowsOf(world, reported(c.var.me, query).filter(isNew), c.req.param()))
  })
}
