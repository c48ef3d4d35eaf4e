// Reports about a day or a week of work: what is counted for them, and how they go from their author to their reviewer.
import { dayBegunAt, dayEndedAt } from '../../src/records/days.ts'
import type { WorkReportCounters, WorkReportRecord } from '../../src/records/workReport.ts'
import { hasRight, need, submittedSeenBy } from '../business/access.ts'
import { refuseUnseen } from '../business/decisions.ts'
import { settle } from '../business/inbox.ts'
import {
  endReview,
  namesOf,
  reportsIn,
  reviewerFor,
  submitReport,
  type ReportScope,
} from '../business/reports.ts'
import {
  contentOf,
  isDraft,
  knownOf,
  longest,
  sentReport,
  spanOf,
  spanQuery,
  typeNames,
} from '../business/workReports.ts'
import {
  body,
  find,
  ok,
  okPage,
  outOfReach,
  refuse,
  refuseForm,
  remove,
  type Routes,
} from '../http.ts'
import type { Staff, WorkReport } from '../kept.ts'
import { timeText } from '../time.ts'
import type { World } from '../world.ts'

/**
 * A `listType` that isn't a key here, a missing one included, makes the query route fall back on
 * 'all'. A new kind of list therefore needs an entry of its own.
 */
const scopes = new Map<string | undefined, ReportScope>([
  ['1', 'own'],
  ['2', 'toReview'],
  ['3', 'copied'],
])

/**
 * The kept report is spread first, so that the fields derived below win over kept ones of the same
 * name. The result is a new object, and nothing derived here gets into the kept report. The `!`
 * after the lookup of the type's name checks nothing at run time: each type in use needs its entry
 * in `typeNames`.
 */
function recordOf(world: World, me: Staff, report: WorkReport): WorkReportRecord {
  const author = find(world.staff, report.creator)
  const { type, beginDate, endDate, createTime, reviewId, cc } = report
  return {
    ...report,
    typeName: typeNames.get(type)!,
    ifDraft: isDraft(report) && author === me,
    creatorName: author.name,
    departmentName: author.deptName,
    // The rows of weeks cut these down to month and day, and put brackets of their own around them.
    beginTimeStr: `【${dayBegunAt(beginDate)}】`,
    endTimeStr: `【${dayEndedAt(endDate)}】`,
    createTimeStr: timeText(createTime),
    reviewName: namesOf(world, String(reviewId)),
    ccName: namesOf(world, cc),
    orderAmountStr: String(report.orderAmount),
  }
}

/**
 * A report's `applyStatus` goes from '0' to '1' when it is submitted and from '1' to '2' when it
 * is reviewed. A recall takes it from '1' back to '0'.
 */
export const workReportRoutes: Routes = (api, world) => {
  const { workReports } = world

  /** A report that its author hasn't submitted yet. */
  function draftOf(me: Staff, id: unknown, ofAnybody = false) {
    const report = find(workReports, id, '该工作报告不存在', outOfReach)
    // `ofAnybody` lifts the check of the author and nothing else: the check for a draft below
    // still applies.
    if (report.creator !== me.id && !ofAnybody) refuse('只能操作自己的工作报告')
    if (!isDraft(report)) refuse('该工作报告已提交')
    return report
  }

  /** Lays a report before its reviewer, if its author wants that. */
  function submitIf(isWanted: boolean, me: Staff, report: WorkReport) {
    if (!isWanted) return '保存成功'
    submitReport(world, me, 'WorkReport', report)
    report.applyStatus = '1'
    // The time of writing gives way to the time of submission. That moves the report up in the
    // query's list, which is sorted by this field, and gives the review route a new value to
    // compare after a recall.
    report.createTime = Date.now()
    return '提交成功'
  }

  api.post('/report/query/:size/:page', async c => {
    const { me } = c.var
    need(me, 'seeWorkReports')
    const { listType } = await body(c, { listType: String })
    const rows = reportsIn(world, me, workReports, scopes.get(listType) ?? 'all', isDraft)
    rows.sort((one, other) => other.createTime - one.createTime)
    return okPage(
      c,
      rows.map(report => recordOf(world, me, report)),
    )
  })

  api.get('/report/getReportById/:id', c => {
    const { me } = c.var
    const report = submittedSeenBy(world, me, workReports, c.req.param('id'), isDraft)
    return ok(c, recordOf(world, me, report))
  })

  api.post('/report/getDynamicData', async c => {
    const { me } = c.var
    // There may be no reviewer. The counters then carry null as `leader` and an empty
    // `leaderName`.
    const reviewer = reviewerFor(world, me)
    const counters: WorkReportCounters = {
      ...knownOf(world, me, spanOf(await body(c, spanQuery))),
      leader: reviewer?.id ?? null,
      leaderName: reviewer?.name ?? '',
    }
    return ok(c, counters)
  })

  // Both routes read `applyStatus` as a wish: '1' submits the report, and any other value just
  // saves it. The `id` is for the modify route, since create takes a new one from the world.
  const savedReport = { ...sentReport, id: Number, applyStatus: String }

  api.post('/report/create', async c => {
    const { me } = c.var
    need(me, 'addWorkReport')
    const sent = await body(c, savedReport)
    const report: WorkReport = {
      ...contentOf(world, me, sent),
      id: world.newId(),
      creator: me.id,
      applyStatus: '0',
      createTime: Date.now(),
      reviewOpinion: '',
    }
    // Comes before the report enters the list: if submitting throws, the list stays as it was. The
    // report is changed in place, so it is listed with its final status and time.
    const message = submitIf(sent.applyStatus === '1', me, report)
    workReports.unshift(report)
    return ok(c, null, message)
  })
  api.post('/report/modify', async c => {
    const { me } = c.var
    need(me, 'editWorkReport')
    const sent = await body(c, savedReport)
    const report = draftOf(me, sent.id)
    Object.assign(report, contentOf(world, me, sent))
    return ok(c, null, submitIf(sent.applyStatus === '1', me, report))
  })

  api.delete('/report/delete/:id', c => {
    const { me } = c.var
    need(me, 'deleteWorkReport')
    remove(workReports, draftOf(me, c.req.param('id'), hasRight(me, 'everything')))
    return ok(c, null, '删除成功')
  })

  api.get('/report/recall/:id', c => {
    const { me } = c.var
    need(me, 'withdrawWorkReport')
    const report = find(workReports, c.req.param('id'), '该工作报告不存在', outOfReach)
    if (report.creator !== me.id) refuse('只能撤回自己的工作报告')
    if (report.applyStatus !== '1') refuse('该工作报告已批阅，不能撤回')
    // `createTime` keeps the time of the recalled submission until `submitIf` sets it anew.
    report.applyStatus = '0'
    settle(world, 'WorkReport', report.id)
    return ok(c, null, '撤回成功')
  })
  api.post('/report/review', async c => {
    const { me } = c.var
    need(me, 'reviewWorkReport')
    const sent = await body(c, { id: Number, reviewOpinion: String, createTime: Number })
    const { id, reviewOpinion = '', createTime } = sent
    const report = find(workReports, id, '该工作报告不存在', outOfReach)
    if (report.reviewId !== me.id) refuse('您不是该工作报告的批阅人')
    if (report.applyStatus !== '1') refuse('该工作报告不在待批阅状态')
    // The reviewer sends back the `createTime` of the report as it was read. If the report has
    // been recalled and submitted again meanwhile, `submitIf` has renewed the kept one and the two
    // differ.
    refuseUnseen(createTime, report.createTime)
    if (reviewOpinion.length > longest) refuseForm(`审批意见不能超过${longest}字`)
    // Status and opinion change together, after all the checks above, so a refused review leaves
    // the report as it was.
    Object.assign(report, { applyStatus: '2', reviewOpinion })
    endReview(world, me, 'WorkReport', report)
    return ok(c, null, '审批成功')
  })
}
