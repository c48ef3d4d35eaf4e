// Reports about visits to customers.
import { visitText } from '../../src/records/reportText.ts'
import type { VisitReportRecord, VisitReportRow } from '../../src/records/visitReport.ts'
import { need, recordSeenBy, seesPart, submittedSeenBy } from '../access.ts'
import { stageNames } from '../developmentStages.ts'
import { body, ok, okPage, refuse, remove, type Routes, type Sent } from '../http.ts'
import { settle } from '../inbox.ts'
import type { Customer, Staff, VisitReport } from '../kept.ts'
import { endReview, namesOf, reportsIn, submitReport, type ReportScope } from '../reports.ts'
import { inSpan } from '../search.ts'
import { dayText, timeOf } from '../time.ts'
import type { World } from '../world.ts'
import { isWithin } from './members.ts'

const isDraft = ({ states }: VisitReport) => states === '0'

/** The word that names the table of a customer's stages. */
const tableOf = (customer?: Customer) =>
  customer ? ({ '0': 'trader' }[customer.custType] ?? 'factory') : ''

const customerOf = ({ customers }: World, { customId }: VisitReport) =>
  customers.find(({ id }) => id === customId)

/** What messages name a report by. */
export const subjectOf = (world: World, report: VisitReport) =>
  `“${customerOf(world, report)?.fullName}”`

const authorOf = ({ staff }: World, { creator }: VisitReport) =>
  staff.find(({ id }) => id === creator)

function detailOf(world: World, report: VisitReport): VisitReportRecord {
  const customer = customerOf(world, report)
  return {
    ...report,
    customName: customer?.fullName ?? '',
    followNames: namesOf(world, report.fellowWorkers),
    ccNames: namesOf(world, report.cc),
    developState: customer?.developState ?? 1,
    custType: customer?.custType ?? '',
    custTypeStr: tableOf(customer),
    creatorName: namesOf(world, String(report.creator)),
    reviewName: namesOf(world, String(report.reviewId)),
  }
}

function rowOf(world: World, report: VisitReport): VisitReportRow {
  const customer = customerOf(world, report)
  const nameStages = (codes: string) => stageNames(tableOf(customer), codes)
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

const scopes: Record<string, ReportScope> = { '1': 'own', '2': 'toReview', '3': 'copied' }

const written = {
  visitDate: String,
  customId: Number,
  addr: String,
  respondents: String,
  contact: String,
  tel: String,
  fellowWorkers: String,
  assistingVisitors: [{ memberId: Number, realName: String, deptId: Number, deptPath: String }],
  cc: String,
  demand: String,
  evaluation: String,
  visitingContent: String,
  followUp: String,
  summary: String,
  developStage: String,
  missionObjectives: String,
  oaVisitDetailList: [
    {
      supplier: String,
      goods: String,
      weight: String,
      priceTrend: String,
      cooperationAdv: String,
    },
  ],
}

/** What a report says; whatever was not sent is empty. */
const contentOf = (sent: Sent<typeof written>) => ({
  visitDate: timeOf(sent.visitDate ?? '') || null,
  customId: sent.customId || null,
  addr: sent.addr ?? '',
  respondents: sent.respondents ?? '',
  contact: sent.contact ?? '',
  tel: sent.tel ?? '',
  fellowWorkers: sent.fellowWorkers ?? '',
  assistingVisitors: (sent.assistingVisitors ?? []).map(visitor => ({
    memberId: visitor.memberId ?? '',
    realName: visitor.realName ?? '',
    deptId: visitor.deptId ?? '',
    deptPath: visitor.deptPath ?? '',
  })),
  cc: sent.cc ?? '',
  demand: sent.demand ?? '',
  evaluation: sent.evaluation ?? '',
  visitingContent: sent.visitingContent ?? '',
  followUp: sent.followUp ?? '',
  summary: sent.summary ?? '',
  developStage: sent.developStage ?? '',
  missionObjectives: sent.missionObjectives ?? '',
  oaVisitDetailList: (sent.oaVisitDetailList ?? []).map(row => ({
    supplier: row.supplier ?? '',
    goods: row.goods ?? '',
    weight: row.weight ?? '',
    priceTrend: row.priceTrend ?? '',
    cooperationAdv: row.cooperationAdv ?? '',
  })),
})
type Content = ReturnType<typeof contentOf>

/** A draft may lack everything, but what it names must exist and have been. */
function check(world: World, me: Staff, content: Content, isSubmitted: boolean) {
  const { customId, visitDate, developStage } = content
  const customer = customId ? recordSeenBy(world, me, 'Customer', customId) : undefined
  if (visitDate && visitDate > Date.now()) refuse('拜访日期不能大于今天')
  if (!isSubmitted) return
  if (!visitDate) refuse('请选择拜访日期')
  if (!customer) refuse('请选择客户')
  if (customer.developState === 0 && !developStage) refuse('请选择开发阶段')
}

/** Where the author has recorded his visit to the customer on that day, if he has. */
function placeOfVisit({ notes }: World, { creator, customId, visitDate }: VisitReport) {
  const visit = notes.find(
    note =>
      note.kind === 'Customer' &&
      note.of === customId &&
      note.creator === creator &&
      note.recordType === 3 &&
      dayText(note.createTime) === dayText(visitDate!),
  )
  return visit?.locationAddress ?? ''
}

/** The hidden field of a report that holds it takes no more. */
const longestDemand = 200

export const visitReportRoutes: Routes = (api, world) => {
  const listed = (me: Staff, scope: ReportScope, matches: (report: VisitReport) => boolean) =>
    reportsIn(world, me, world.visitReports, scope, isDraft)
      .filter(matches)
      .sort((one, other) => other.updateTime - one.updateTime)
      .map(report => rowOf(world, report))

  api.post('/visit/getList/:size/:page', async c => {
    const query = await body(c, { searchType: String, customId: Number, developStage: String })
    const { searchType = '0', customId, developStage } = query
    const rows = listed(
      c.var.me,
      scopes[searchType] ?? 'all',
      report =>
        (!customId || report.customId === customId) &&
        (!developStage || report.developStage === developStage),
    )
    return okPage(c, rows)
  })

  api.post('/visit/getRelevantList/:size/:page', async c => {
    const { customId } = await body(c, { customId: Number })
    return okPage(
      c,
      listed(c.var.me, 'all', report => report.customId === customId),
    )
  })

  // What the dashboards have counted: submitted reports of a department or of a salesperson.
  api.post('/visit/getCustomVistList/:size/:page', async c => {
    const query = await body(c, {
      deptPath: String,
      timeSearchType: String,
      submitDateStart: String,
      submitDateEnd: String,
      customId: Number,
      developStatus: String,
      salesMan: Number,
    })
    const dept = query.deptPath?.split('/').findLast(Boolean)
    const isInTime = inSpan({
      timeType: query.timeSearchType,
      beginDate: query.submitDateStart,
      endDate: query.submitDateEnd,
    })
    const rows = listed(c.var.me, 'all', report => {
      const state = String(customerOf(world, report)?.developState)
      return (
        !isDraft(report) &&
        isInTime(report.submitTime!) &&
        (!dept || isWithin(authorOf(world, report)!.idPath, dept)) &&
        (!query.customId || report.customId === query.customId) &&
        (!query.developStatus || state === query.developStatus) &&
        (!query.salesMan || report.creator === query.salesMan)
      )
    })
    return okPage(c, rows)
  })

  api.get('/visit/getDetail/:id', c => {
    const { id } = c.req.param()
    return ok(c, detailOf(world, submittedSeenBy(world, c.var.me, world.visitReports, id, isDraft)))
  })

  /** The last report about a customer, to begin the next one with. */
  api.get('/visit/getCustomDevelopStage/:customer', c => {
    const about = Number(c.req.param('customer'))
    const [last] = reportsIn(world, c.var.me, world.visitReports, 'all', isDraft)
      .filter(report => report.customId === about && !isDraft(report))
      .sort((one, other) => other.submitTime! - one.submitTime!)
    return last ? ok(c, detailOf(world, last)) : refuse('该客户暂无拜访报告')
  })

  // The text travels as the message.
  api.get('/demand/list/rights/materials/:customer/:member', c => {
    const about = Number(c.req.param('customer'))
    const text = world.demands
      .filter(demand => demand.customerId === about && seesPart(world, c.var.me, demand))
      .map(({ material }) => material)
      .join('、')
    return ok(c, null, visitText.textareaTo(text.slice(0, longestDemand)))
  })

  const submit = (me: Staff, report: VisitReport) => {
    submitReport(world, me, 'CustomVisit', report, subjectOf(world, report))
    report.states = '1'
    report.submitTime = Date.now()
    report.visitingRecord = placeOfVisit(world, report)
  }

  api.post('/visit/create', async c => {
    const { me } = c.var
    need(me, 'addVisitReport')
    const { isSubmit, ...sent } = await body(c, { ...written, isSubmit: Number })
    const content = contentOf(sent)
    check(world, me, content, isSubmit === 1)
    const report: VisitReport = {
      ...content,
      id: world.newId(),
      creator: me.id,
      states: '0',
      reviewId: null,
      reviewOpinion: '',
      visitingRecord: '',
      submitTime: null,
      updateTime: Date.now(),
    }
    if (isSubmit) submit(me, report)
    world.visitReports.push(report)
    return ok(c, null, isSubmit ? '提交成功' : '保存成功')
  })

  /** A report for its author, who may still change his mind. */
  function ownReport(me: Staff, id: unknown) {
    const report = submittedSeenBy(world, me, world.visitReports, id, isDraft)
    if (report.creator !== me.id) refuse('只能操作自己的拜访报告')
    return report
  }

  api.post('/visit/edit', async c => {
    const { me } = c.var
    need(me, 'editVisitReport')
    const { isSubmit, id, ...sent } = await body(c, { ...written, isSubmit: Number, id: Number })
    const report = ownReport(me, id)
    if (!isDraft(report)) refuse('该报告已提交，不能修改')
    const content = contentOf(sent)
    check(world, me, content, isSubmit === 1)
    Object.assign(report, content, { updateTime: Date.now() })
    if (isSubmit) submit(me, report)
    return ok(c, null, isSubmit ? '提交成功' : '保存成功')
  })

  api.post('/visit/withdraw', async c => {
    const { me } = c.var
    need(me, 'withdrawVisitReport')
    const { id } = await body(c, { id: Number })
    const report = ownReport(me, id)
    if (report.states !== '1') refuse('该报告已批阅，不能撤回')
    report.states = '0'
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
    if (report.states === '1') refuse('该报告已提交，不能删除')
    if (!me.isAdmin && !(isDraft(report) && report.creator === me.id)) {
      refuse('您没有该操作的权限')
    }
    remove(world.visitReports, report)
    return ok(c, null, '删除成功')
  })

  api.post('/visit/review', async c => {
    const { me } = c.var
    need(me, 'reviewVisitReport')
    const { id, reviewOpinion = '' } = await body(c, { id: Number, reviewOpinion: String })
    const report = submittedSeenBy(world, me, world.visitReports, id, isDraft)
    if (report.reviewId !== me.id) refuse('只有批阅人可以批阅')
    if (report.states !== '1') refuse('该报告已批阅')
    if (reviewOpinion.length > 200) refuse('批阅意见不能超过200字')
    report.states = '3'
    report.reviewOpinion = reviewOpinion
    report.updateTime = Date.now()
    endReview(world, me, 'CustomVisit', report, subjectOf(world, report))
    return ok(c, null, '批阅成功')
  })
}
