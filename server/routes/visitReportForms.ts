// Writing reports about visits, and what the form of a new one begins with.
import { visitText } from '../../src/records/reportText.ts'
import { need, recordSeenBy, seesPart } from '../business/access.ts'
import { submitReport } from '../business/reports.ts'
import { detailOf, ownReport, subjectOf } from '../business/visitReports.ts'
import { isDraft, reachedStages, visitsFor } from '../business/visits.ts'
import { body, ok, refuse, type Routes, type Sent } from '../http.ts'
import type { Staff, VisitReport } from '../kept.ts'
import { dayStamp, dayText, latestToday } from '../time.ts'
import type { World } from '../world.ts'

/**
 * Saves visit reports as drafts or submits them, and supplies what a new form begins with.
 * Creating and editing take the same path: the body is read by this shape, contentOf fills the
 * gaps, check refuses what doesn't fit, and submit runs only when isSubmit is 1. A report has to
 * pass check as a submitted one before submit, because the later steps count on its date and
 * customer.
 */
const written = {
  visitDate: dayStamp,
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
  visitDate: sent.visitDate ?? null,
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
/**
 * Derived from contentOf, so a field added there is known to check as well.
 */
type Content = ReturnType<typeof contentOf>

/** A draft may lack everything, but what it names must exist and have been. */
function check(world: World, me: Staff, content: Content, isSubmitted: boolean) {
  const { customId, visitDate, developStage } = content
  // contentOf turns a missing id or 0 into null, so a draft without a customer skips the lookup.
  const customer = customId ? recordSeenBy(world, me, 'Customer', customId) : undefined
  // Days are compared as texts, so both sides must keep the same format with the year first.
  if (visitDate && dayText(visitDate) > latestToday()) refuse('拜访日期不能大于今天')
  if (!isSubmitted) return
  if (!visitDate) refuse('请选择拜访日期')
  if (!customer) refuse('请选择客户')
  // Number('') and Number('0') are both 0, so a customer whose developState is 0 needs a stage
  // with a number other than 0.
  if (customer.developState === 0 && !Number(developStage)) refuse('请选择开发阶段')
}

/** Where the author has recorded the visit to the customer on that day, if anywhere. */
function placeOfVisit({ notes }: World, { creator, customId, visitDate }: VisitReport) {
  // The "!" holds because check has refused a submitted report without a date. Of several matching
  // notes the first in the list counts.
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

export const visitReportFormRoutes: Routes = (api, world) => {
  /** The last report about a customer, to begin the next one with. */
  api.get('/visit/getCustomDevelopStage/:customer', c => {
    const customId = Number(c.req.param('customer'))
    // The first visit is taken as the last report, so this rests on the order in which visitsFor
    // answers.
    const [last] = visitsFor(world, c.var.me, { customId })
    if (!last) refuse('该客户暂无拜访报告')
    const { report } = last
    // A colleague may have come further with the customer.
    const developStage = reachedStages(world).get(customId) ?? report.developStage
    const isSame = developStage === report.developStage
    // Objectives go with the stage they were written for. If the report says '2' and the customer
    // has reached '3', the form begins with '3' and no objectives.
    const missionObjectives = isSame ? report.missionObjectives : ''
    // The spread makes a copy, so the stored report keeps its own stage and objectives.
    return ok(c, detailOf(world, { ...report, developStage, missionObjectives }))
  })

  // The text travels as the message.
  api.get('/demand/list/rights/materials/:customer/:member', c => {
    const about = Number(c.req.param('customer'))
    const text = world.demands
      .filter(demand => demand.customerId === about && seesPart(world, c.var.me, demand))
      .map(({ material }) => material)
      .join('、')
    // The limit counts the separators too, and the cut may fall in the middle of a material.
    return ok(c, null, visitText.textareaTo(text.slice(0, longestDemand)))
  })

  // Hands a report over for review. submitReport goes first: should it throw, the state and the
  // time of submission are still those of a draft.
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
    // Anything but 1, a missing value included, saves a draft.
    const submits = isSubmit === 1
    const content = contentOf(sent)
    check(world, me, content, submits)
    // Every report starts as a draft with state '0', even one that is submitted at once; submit
    // then raises it to '1'.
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
    // Submitting comes before storing, so a report whose submission throws never enters the list.
    if (submits) submit(me, report)
    world.visitReports.push(report)
    return ok(c, null, submits ? '提交成功' : '保存成功')
  })

  api.post('/visit/edit', async c => {
    const { me } = c.var
    need(me, 'editVisitReport')
    const { isSubmit, id, ...sent } = await body(c, { ...written, isSubmit: Number, id: Number })
    const submits = isSubmit === 1
    const report = ownReport(world, me, id)
    if (!isDraft(report)) refuse('该报告已提交，不能修改')
    const content = contentOf(sent)
    check(world, me, content, submits)
    // contentOf yields every field, so this replaces the whole content: a field that wasn't sent
    // is emptied, not kept. The check has to come first, as the stored report is changed in place.
    Object.assign(report, content, { updateTime: Date.now() })
    // submit reads the date and customer from the report itself, so the new content must already
    // be in it.
    if (submits) submit(me, report)
    return ok(c, null, submits ? '提交成功' : '保存成功')
  })
}
