// The period that figures are summed up over.
import { formatDateTime } from '@/core/format'
import { periods, type TimeCondition } from '@/parts/filter/filters'
import { firstProblem } from '@/parts/form/forms'

export function periodName({ timeType, beginDate, endDate }: TimeCondition) {
  if (timeType === '5') return `${beginDate}至${endDate}`
  return periods.find(({ id }) => id === timeType)?.text ?? '全部'
}

export interface PeriodRules {
  /** A period that begins today, or on the day that it ends. */
  short?: boolean
  /** What is said of a beginning that comes too late. */
  late?: string
  /** It may lie in the future. */
  ahead?: boolean
}

/** What is wrong with dates of the user's own choice. */
export function periodProblem(
  { timeType, beginDate, endDate }: TimeCondition,
  { short = true, late = '开始时间不能大于今天', ahead = false }: PeriodRules = {},
) {
  if (timeType !== '5') return
  const today = formatDateTime(new Date(), true)
  const earliest = `${new Date().getFullYear() - 3}-01-01`
  return firstProblem([
    [!beginDate, '请选择开始时间'],
    [!ahead && (beginDate > today || (!short && beginDate === today)), late],
    [beginDate < earliest, `开始时间最小为 ${earliest}`],
    [!endDate, '请选择结束时间'],
    [!ahead && endDate > today, '结束时间不能大于今天'],
    [endDate < beginDate, '结束时间不能小于开始时间'],
    [!short && endDate === beginDate, '开始时间不能等于结束时间'],
  ])
}

/** Where a single day says too little. */
export const strictPeriod: PeriodRules = { short: false, late: '开始时间必须小于今天' }
