// What the forms of day and week reports hold, and what tells them apart.
import { formatDateTime, formatTimeStamp } from '@/core/format'
import { blank, firstProblem, hasEmoji, noEmoji, only } from '@/parts/form/forms'
import { dayBegunAt } from '@/records/days'
import { workText } from '@/records/reportText'
import type { ReportCounts, WorkReportCounters, WorkReportRecord } from '@/records/workReport'
import type { CountingScreen } from './counters'

/** The words of a day report, and of a week report. */
export const day = {
  type: '1',
  days: 1,
  title: '新建日报',
  date: '日报日期',
  counted: '当日工作自动总结',
  summary: '今日总结',
  nextPlan: '明日计划',
  tooLate: '选择的日期不能大于今天的日期',
}
export const week = {
  type: '2',
  days: 7,
  title: '新建周报',
  date: '周报日期',
  counted: '本周工作自动总结',
  summary: '本周总结',
  nextPlan: '下周计划',
  tooLate: '选择的开始日期不能大于今天的日期',
}

type Span = typeof day
export interface ReportForm extends Span {
  screen: CountingScreen
  /** Changes a report that has been saved as a draft. */
  isDraft?: boolean
  /** What stands for a count that isn't there. */
  absent?: string
  /** The title of the picker, where it has one of its own. */
  colleagues?: string
}

export const reportForms: Record<string, ReportForm> = {
  'WorkReport/AddDayReport': { ...day, screen: 'AddworkPeport', colleagues: '选择抄送人' },
  'WorkReport/SubDraft': { ...day, screen: 'SubDraft', isDraft: true },
  'WorkReport/AddWorkReport': { ...week, screen: 'AddworkPeport', absent: '0' },
  'WorkReport/SubweekDraft': { ...week, screen: 'SubworkDraft', isDraft: true },
}

/** What the user fills in. */
export interface WrittenReport {
  /** The first day, as yyyy/MM/dd. */
  begin: string
  ifContainSubor: string
  summary: string
  nextPlan: string
  cc: string
  ccName: string
}

export const dayText = (time: number | Date) => formatDateTime(time, true).replaceAll('-', '/')

/** The first day of the week that a day belongs to; a day report is about the day itself. */
export function firstDay({ days }: Span, text: string) {
  const date = new Date(formatTimeStamp(text))
  const sinceMonday = (date.getDay() + 6) % 7
  if (days === 7) date.setDate(date.getDate() - sinceMonday)
  return dayText(date)
}

/** Where a report begins in its form: a new one does so today. */
export const beginOf = (form: Span, beginDate?: number) =>
  firstDay(form, beginDate ? dayBegunAt(beginDate) : dayText(Date.now()))

/** From the first second to the last one, in local time. */
export function periodOf({ days }: Span, begin: string) {
  const end = new Date(formatTimeStamp(begin))
  end.setDate(end.getDate() + days - 1)
  return { beginDate: formatTimeStamp(begin), endDate: end.setHours(23, 59, 59) }
}

export function writtenOf(
  form: ReportForm,
  {
    beginDate,
    ifContainSubor,
    summary,
    nextPlan,
    cc,
    ccName,
  }: Partial<Omit<WorkReportRecord, 'id'>> = {},
): WrittenReport {
  return {
    begin: beginOf(form, beginDate),
    ifContainSubor: ifContainSubor ?? 'N',
    summary: workText.toTextarea(summary),
    nextPlan: workText.toTextarea(nextPlan),
    cc: cc ?? '',
    ccName: ccName ?? '',
  }
}

export const noLastPlan = '（没有提交上次报告或者上次报告中下次计划未填写）'

export const longest = 1000

export const reportProblem = (form: ReportForm, { summary, nextPlan }: WrittenReport) =>
  firstProblem([
    [blank(summary), `${form.summary}不能为空`],
    [summary.length > longest, `${form.summary}字符长度为1到1000`],
    [nextPlan.length > longest, `${form.nextPlan}字符长度为0到1000`],
    [hasEmoji(summary), form.summary + noEmoji],
    [hasEmoji(nextPlan), form.nextPlan + noEmoji],
  ])

/** Before the server has answered there is nothing to open. */
export const uncounted: ReportCounts = {
  orderAmount: '',
  callRecord: '',
  visitSign: '',
  customerVisit: '',
  newCustomers: '',
  customerOrderAmount: '',
}

/** What is sent of a report, with what has been counted for it so far. */
export function sentReport(
  form: ReportForm,
  { begin, ifContainSubor, summary, nextPlan, cc }: WrittenReport,
  counted?: WorkReportCounters,
) {
  return {
    type: form.type,
    ...periodOf(form, begin),
    ifContainSubor,
    ...uncounted,
    ...only(Object.keys(uncounted), counted ?? {}),
    activeRecord: '',
    lastPlan: counted?.lastPlan ?? '',
    summary: workText.textareaTo(summary),
    nextPlan: workText.textareaTo(nextPlan),
    reviewId: counted?.leader ?? '',
    cc,
    fileUrls: '',
  }
}
