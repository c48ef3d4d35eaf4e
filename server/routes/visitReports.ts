// Reports about visits to customers: who reads them, and what becomes of them. visitReportForms.ts writes them.
import type { Context } from 'hono'
import type { VisitReportRow } from '../../src/records/visitReport.ts'
import { need, submittedSeenBy } from '../business/access.ts'
import { refuseUnseen } from '../business/decisions.ts'
import { stagesOf } from '../business/developmentStages.ts'
import { settle } from '../business/inbox.ts'
import { endReview, namesOf, reportsIn, type ReportScope } from '../business/reports.ts'
import { customerOf, detailOf, ownReport, subjectOf } from '../business/visitReports.ts'
import { isDraft, visitsFor, type VisitQuery } from '../business/visits.ts'
import { body, ok, pageOf, refuse, remove, type Routes } from '../http.ts'
import type { Staff, VisitReport } from '../kept.ts'
import { dayText } from '../time.ts'
import type { World } from '../world.ts'

/**
 * Lists visit reports for their readers and carries them through their states: '1' is submitted,
 * withdrawing leads back to '0', and a review leads on to '3'. The lists differ in how they
 * select, by scope through reportsIn or by query through visitsFor, but okReports sorts, pages and
 * turns them into rows alike. The changing routes first check the right, then the report and its
 * state, and change it only after that.
 */
const authorOf = ({ staff }: World, { creator }: VisitReport) =>
  staff.find(({ id }) => id === creator)

/**
 * Flattens a report into a row of texts. A customer or author that can't be found leaves an empty
 * text, so one lost record doesn't break the whole list.
 */
function rowOf(world: World, report: VisitReport): VisitReportRow {
  const customer = customerOf(world, report)
  const nameStages = (codes: string) => stagesOf(codes).map(({ cvName }) => cvName)
  return {
    id: report.id,
    statesId: report.states,
    creator: report.creator,
    creatorName: namesOf(world, String(report.creator)),
    customName: customer?.fullName ?? '',
    visitDate: report.visitDate ? dayText(report.visitDate) : '',
    department: authorOf(world, report)?.deptName ?? '',
    updateTime: report.updateTime,
    developStage: nameStages(report.developStage)[0] ?? null,
    missionObjectives: nameStages(report.missionObjectives),
    reviewId: report.reviewId,
  }
}

/**
 * Any other searchType, or none, falls back to 'all' where this is used.
 */
const scopes: Record<string, ReportScope> = { '1': 'own', '2': 'toReview', '3': 'copied' }

export const visitReportRoutes: Routes = (api, world) => {
  /** Answers the page that the path asks for, the reports that were changed last first. */
  function okReports(c: Context, reports: VisitReport[]) {
    // Both are read by name, so it doesn't matter that the paths put the size before the page.
    const { page, size } = c.req.param()
    // toSorted makes a new array, which leaves the order of the list passed in alone.
    const latest = reports.toSorted((one, other) => other.updateTime - one.updateTime)
    return ok(
      c,
      pageOf(latest, page, size).map(report => rowOf(world, report)),
    )
  }
  const counted = (me: Staff, query: VisitQuery) =>
    visitsFor(world, me, query).map(({ report }) => report)

  api.post('/visit/getList/:size/:page', async c => {
    const { me } = c.var
    const query = await body(c, { searchType: String, customId: Number, developStage: String })
    const { searchType = '0', customId, developStage } = query
    // The visits to a customer in one stage, as a dashboard has counted them.
    if (customId) {
      // With a customer given, searchType plays no part; the stage alone narrows the visits.
      const visits = counted(me, { customId })
      return okReports(
        c,
        visits.filter(report => report.developStage === developStage),
      )
    }
    const scope = scopes[searchType] ?? 'all'
    return okReports(c, reportsIn(world, me, world.visitReports, scope, isDraft))
  })

  api.post('/visit/getRelevantList/:size/:page', async c => {
    const { customId } = await body(c, { customId: Number })
    const reports = reportsIn(world, c.var.me, world.visitReports, 'all', isDraft)
    return okReports(
      c,
      reports.filter(report => report.customId === customId),
    )
  })

  // The visits to a customer that a dashboard has counted.
  api.post('/visit/getCustomVistList/:size/:page', async c => {
    const { submitDateStart, submitDateEnd, ...query } = await body(c, {
      deptPath: String,
      timeSearchType: String,
      submitDateStart: String,
      submitDateEnd: String,
      customId: Number,
      developStatus: String,
      salesMan: Number,
    })
    // The query knows the two dates by other names, so they are taken out of the body and renamed;
    // the remaining fields pass through unchanged.
    const span = { beginTime: submitDateStart, endTime: submitDateEnd }
    return okReports(c, counted(c.var.me, { ...query, ...span }))
  })

  api.get('/visit/getDetail/:id', c => {
    const { id } = c.req.param()
    return ok(c, detailOf(world, submittedSeenBy(world, c.var.me, world.visitReports, id, isDraft)))
  })

  api.post('/visit/withdraw', async c => {
    const { me } = c.var
    need(me, 'withdrawVisitReport')
    const { id } = await body(c, { id: Number })
    const report = ownReport(world, me, id)
    // Only state '1' can be withdrawn; after a review the state is '3', and the report stays as it
    // is.
    if (report.states !== '1') refuse('该报告已批阅，不能撤回')
    report.states = '0'
    // The report is a draft again, so it has no time of submission until submit sets a new one.
    report.submitTime = null
    report.updateTime = Date.now()
    settle(world, 'CustomVisit', report.id)
    return ok(c, null, '撤回成功')
  })

  api.post('/visit/del', async c => {
    const { me } = c.var
    need(me, 'deleteVisitReport')
    const { id } = await body(c, { id: Number })
    const report = submittedSeenBy(world, me, world.visitReports, id, isDraft)
    // A report that awaits its review can't be deleted, not even by an admin; it has to be
    // withdrawn or reviewed first.
    if (report.states === '1') refuse('该报告已提交，不能删除')
    // Past the check above, an admin may delete what they can reach here, reviewed reports
    // included. Others may delete only a draft of their own.
    if (!me.isAdmin && !(isDraft(report) && report.creator === me.id)) {
      refuse('您没有该操作的权限')
    }
    remove(world.visitReports, report)
    return ok(c, null, '删除成功')
  })

  api.post('/visit/review', async c => {
    const { me } = c.var
    need(me, 'reviewVisitReport')
    const sent = await body(c, { id: Number, reviewOpinion: String, updateTime: Number })
    const { id, reviewOpinion = '', updateTime } = sent
    const report = submittedSeenBy(world, me, world.visitReports, id, isDraft)
    if (report.reviewId !== me.id) refuse('只有批阅人可以批阅')
    if (report.states !== '1') refuse('该报告已批阅')
    // Compares the time of change that was sent with the stored one, so it must run before
    // updateTime is set anew below.
    refuseUnseen(updateTime, report.updateTime)
    // Exactly 200 characters still pass.
    if (reviewOpinion.length > 200) refuse('批阅意见不能超过200字')
    report.states = '3'
    report.reviewOpinion = reviewOpinion
    report.updateTime = Date.now()
    // Comes last, so that endReview gets the report with its new state and opinion.
    endReview(world, me, 'CustomVisit', report, subjectOf(world, report))
    return ok(c, null, '批阅成功')
  })
}
