// A report about a day or a week of work: what it says, and what is counted for it.
import { dayBegunAt } from '../../src/records/days.ts'
import { workText } from '../../src/records/reportText.ts'
import { refuseForm, type Sent } from '../http.ts'
import type { Staff, WorkReport } from '../kept.ts'
import { day, timeOf } from '../time.ts'
import type { World } from '../world.ts'
import { countsOf, periodOf } from './reportCounts.ts'
import { reviewerFor } from './reports.ts'

export const typeNames = new Map([
  ['1', '日报'],
  ['2', '周报'],
])

export const isDraft = ({ applyStatus }: WorkReport) => applyStatus === '0'

/** What the author has planned in the last report about earlier days, wherever it was written. */
export function lastPlanOf({ workReports }: World, author: Staff, type: string, beginDate: number) {
  const earlier = workReports.filter(
    report =>
      report.creator === author.id &&
      report.type === type &&
      dayBegunAt(report.beginDate) < dayBegunAt(beginDate) &&
      !isDraft(report),
  )
  return earlier.sort((one, other) => other.beginDate - one.beginDate)[0]?.nextPlan ?? ''
}

type Span = Pick<WorkReport, 'type' | 'beginDate' | 'endDate' | 'ifContainSubor'>

/** What is known of these days before their report is written. */
export const knownOf = (world: World, me: Staff, span: Span) => ({
  ...countsOf(
    world,
    me,
    periodOf(world, me.id, span.beginDate, span.endDate, span.ifContainSubor === 'Y'),
  ),
  lastPlan: lastPlanOf(world, me, span.type, span.beginDate),
})

export const spanQuery = {
  type: String,
  beginDate: timeOf,
  endDate: timeOf,
  ifContainSubor: String,
}

/** The type and the days of a report. They begin and end when they do so for its author, whose time zone may be another one. */
export function spanOf({
  type = '',
  beginDate,
  endDate,
  ifContainSubor,
}: Sent<typeof spanQuery>): Span {
  if (!typeNames.has(type)) refuseForm('报告类型不存在')
  if (!beginDate) refuseForm('请选择日期')
  if (endDate && endDate < beginDate) refuseForm('结束日期不能早于开始日期')
  return {
    type,
    beginDate,
    // The former form sends the beginning of a day for both.
    endDate: endDate && endDate > beginDate ? endDate : beginDate + day - 1000,
    ifContainSubor: ifContainSubor === 'Y' ? 'Y' : 'N',
  }
}

export const longest = 1000
export const sentReport = { ...spanQuery, summary: String, nextPlan: String, cc: String }

/** A report as its author writes it. What is counted for it is counted now: the app has asked a while ago. */
export function contentOf(world: World, me: Staff, sent: Sent<typeof sentReport>) {
  const { summary = '', nextPlan = '', cc = '' } = sent
  const [typedSummary, typedPlan] = [summary, nextPlan].map(workText.toTextarea)
  if (!typedSummary.trim()) refuseForm('总结不能为空')
  if (typedSummary.length > longest) refuseForm(`总结不能超过${longest}字`)
  if (typedPlan.length > longest) refuseForm(`计划不能超过${longest}字`)

  const span = spanOf(sent)
  return {
    ...span,
    ...knownOf(world, me, span),
    summary,
    nextPlan,
    cc,
    reviewId: reviewerFor(world, me)?.id ?? null,
    dynamicTime: Math.min(Date.now(), span.endDate),
  }
}
