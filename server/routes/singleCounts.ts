// What the older report forms ask for one by one: each count for itself, and the last plan.
import { sumInYuan } from '../business/orders.ts'
import { activitiesIn, newCustomersIn, ordersIn, periodOf } from '../business/reportCounts.ts'
import { lastPlanOf } from '../business/workReports.ts'
import { body, ok, type Routes } from '../http.ts'
import { endOfDay, startOfDay, timeOf } from '../time.ts'

/**
 * Answers four small questions for a report form, three of them over a span of days. Each of those
 * reads its dates, turns them into a period through periodFor and leaves the selection to
 * reportCounts.ts, so the routes only count or add up what comes back. The last route needs no
 * period: it looks up a plan by type and day.
 */
export const singleCountRoutes: Routes = (api, world) => {
  const days = { beginDate: timeOf, endDate: timeOf }
  // A missing date counts as 0, the start of the epoch, so a span sent without an end closes on
  // that first day.
  const periodFor = (author: number, beginDate?: number | null, endDate?: number | null) =>
    periodOf(world, author, startOfDay(beginDate ?? 0), endOfDay(endDate ?? 0))

  api.post('/customer/custnum', async c => {
    const { me } = c.var
    const { beginDate, endDate } = await body(c, days)
    return ok(c, newCustomersIn(world, me, periodFor(me.id, beginDate, endDate)).length)
  })
  // The amount travels as the message.
  api.post('/order/getAmount', async c => {
    const { me } = c.var
    const { beginDate, endDate } = await body(c, days)
    const orders = ordersIn(world, me, periodFor(me.id, beginDate, endDate))
    return ok(c, null, String(sumInYuan(orders)))
  })
  api.post('/DynamicNote/GetRecordCount', async c => {
    const { creator = 0, beginDate, endDate } = await body(c, { ...days, creator: Number })
    const period = periodFor(creator, beginDate, endDate)
    // Both types are answered even when nothing is found, with a recordNum of 0.
    const counts = [2, 3].map(recordType => {
      return { recordType, recordNum: activitiesIn(world, c.var.me, period, recordType).length }
    })
    return ok(c, counts)
  })

  api.post('/report/getLastTimeReport', async c => {
    const { type = '', beginDate } = await body(c, { type: String, beginDate: timeOf })
    return ok(c, lastPlanOf(world, c.var.me, type, beginDate ?? startOfDay(Date.now())))
  })
}
