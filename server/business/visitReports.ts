// A report about a visit to a customer.
import type { VisitReportRecord } from '../../src/records/visitReport.ts'
import { refuse } from '../http.ts'
import type { Staff, VisitReport } from '../kept.ts'
import type { World } from '../world.ts'
import { submittedSeenBy } from './access.ts'
import { stagesOf, stageTable } from './developmentStages.ts'
import { namesOf } from './reports.ts'
import { isDraft } from './visits.ts'

export const customerOf = ({ customers }: World, { customId }: VisitReport) =>
  customers.find(({ id }) => id === customId)

/** What messages name a report by. */
export const subjectOf = (world: World, report: VisitReport) =>
  `“${customerOf(world, report)?.fullName}”`

/** A report as its detail and its form show it. */
export function detailOf(world: World, report: VisitReport): VisitReportRecord {
  const customer = customerOf(world, report)
  const [stage] = stagesOf(report.developStage)
  return {
    ...report,
    customName: customer?.fullName ?? '',
    followNames: namesOf(world, report.fellowWorkers),
    ccNames: namesOf(world, report.cc),
    developState: customer?.developState ?? 1,
    custType: customer?.custType ?? '',
    custTypeStr: stage?.cvParm1 ?? (customer ? stageTable(customer.custType) : ''),
    creatorName: namesOf(world, String(report.creator)),
    reviewName: namesOf(world, String(report.reviewId)),
  }
}

/** A report for its author, who may still take it back. */
export function ownReport(world: World, me: Staff, id: unknown) {
  const report = submittedSeenBy(world, me, world.visitReports, id, isDraft)
  if (report.creator !== me.id) refuse('只能操作自己的拜访报告')
  return report
}
