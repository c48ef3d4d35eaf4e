// Visits as the dashboards count them; the lists behind their figures find them here, too.
import type { Sent } from '../http.ts'
import type { Customer, Staff, VisitReport } from '../kept.ts'
import type { World } from '../world.ts'
import { isWithin } from './departments.ts'
import { reportsIn } from './reports.ts'
import { inSpan } from './spans.ts'

/** The department and the time of a figure. */
export const figureSpan = {
  deptPath: String,
  timeSearchType: String,
  beginTime: String,
  endTime: String,
}

/** Tells what the people of the department have done in the time; without a department it is everybody. */
export function inFigure({ staff }: World, query: Sent<typeof figureSpan>) {
  const dept = query.deptPath?.split('/').findLast(Boolean)
  const people = staff.filter(({ idPath }) => !dept || isWithin(idPath, dept))
  const ids = new Set(people.map(({ id }) => id))
  const isInTime = inSpan({
    timeType: query.timeSearchType,
    beginDate: query.beginTime,
    endDate: query.endTime,
  })
  return (member: number, time: number) => ids.has(member) && isInTime(time)
}

export const visitQuery = {
  ...figureSpan,
  customId: Number,
  /** The author. */
  salesMan: Number,
  custType: String,
  /** "0" customers that are still being developed, "1" the others. */
  developStatus: String,
}
export type VisitQuery = Sent<typeof visitQuery>

interface Visit {
  report: VisitReport
  customer: Customer
}

export const isDraft = ({ states }: VisitReport) => states === '0'

/** By the day of the visit: whoever reports late has still been there earlier. */
const byVisit = (one: VisitReport, other: VisitReport) =>
  one.visitDate! - other.visitDate! || one.submitTime! - other.submitTime!

/** The visits that a member may read about, the latest first. What is only a draft counts for none. */
export function visitsFor(world: World, me: Staff, query: VisitQuery): Visit[] {
  const { customId, salesMan, custType, developStatus } = query
  const isCounted = inFigure(world, query)
  const customers = new Map(world.customers.map(customer => [customer.id, customer]))

  return reportsIn(world, me, world.visitReports, 'all', isDraft)
    .filter(
      report =>
        !isDraft(report) &&
        isCounted(report.creator, report.submitTime!) &&
        (customId === undefined || report.customId === customId) &&
        (!salesMan || report.creator === salesMan),
    )
    .sort((one, other) => byVisit(other, one))
    .map(report => ({ report, customer: customers.get(report.customId!)! }))
    .filter(
      ({ customer }) =>
        (!custType || customer.custType === custType) &&
        (!developStatus || String(customer.developState) === developStatus),
    )
}

/** Gives a colleague a copy of what a member may read about the visits to a customer. */
export function copyVisitReports(world: World, me: Staff, customId: number, reader: number) {
  for (const { report } of visitsFor(world, me, { customId })) {
    const copies = report.cc.split(',').filter(Boolean)
    const people = [report.creator, report.reviewId, ...copies.map(Number)]
    if (!people.includes(reader)) report.cc = [...copies, reader].join(',')
  }
}

/** The stage that each customer has come to, by id: that of the last visit, whoever has reported it. */
export function reachedStages({ visitReports }: World) {
  const named = visitReports
    .filter(report => !isDraft(report) && Number(report.developStage))
    .sort(byVisit)
  return new Map(named.map(({ customId, developStage }) => [customId!, developStage]))
}
