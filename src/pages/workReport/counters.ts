// The counters of a work report, and the lists behind them.
import type { HandOffs } from '@/core/handOff'
import type { Address } from '@/platform/windows'
import type { ReportCounts, WorkReportRecord } from '@/records/workReport'

/** Whose work has been counted, of which days, and until when. */
export type CountedWork = Pick<
  WorkReportRecord,
  'creator' | 'beginDate' | 'endDate' | 'ifContainSubor' | 'dynamicTime'
>

/** How the lists know the screen that they are opened from. */
export type CountingScreen = 'AddworkPeport' | 'SubDraft' | 'SubworkDraft' | 'workPeport'

export interface Counter {
  field: keyof ReportCounts
  label: string
  isAmount?: boolean
  list: Address
  keys: HandOffs
}

const orders = (OrderRecordType: string, orderChangeName: string) => ({
  isAmount: true,
  list: 'Order/AddOrderRecord' as const,
  keys: { OrderRecordType, orderChangeName },
})
const activities = (recordType: string, VisitingRecord: string) => ({
  list: 'ActivityRecord/VisitingRecord' as const,
  keys: { recordType, operClass: '', VisitingRecord },
})
const records = (NewVisitReportType: string, operClass: string, NewVisitReport: string) => ({
  list: 'VisitReport/NewVisitReport' as const,
  keys: { recordType: '0', NewVisitReportType, operClass, NewVisitReport },
})

export const counters = {
  业绩: [{ field: 'orderAmount', label: '订单金额', ...orders('1', '订单记录') }],
  行为: [
    { field: 'callRecord', label: '电话', ...activities('2', '电话拜访记录') },
    { field: 'visitSign', label: '拜访签到', ...activities('3', '拜访签到记录') },
    { field: 'customerVisit', label: '拜访报告', ...records('new', 'a', '拜访报告记录') },
  ],
  新增: [
    { field: 'newCustomers', label: '新增客户数', ...records('old', '0', '新增客户记录') },
    {
      field: 'customerOrderAmount',
      label: '新增客户订单金额',
      ...orders('2', '新增客户订单记录'),
    },
  ],
} satisfies Record<string, Counter[]>

/** What the lists read of the report: they show what was counted, whatever day it is here and whatever has come since. */
export const periodKeys = (
  { creator, beginDate, ifContainSubor, dynamicTime }: CountedWork,
  Workpage: CountingScreen,
): HandOffs => ({
  Workpage,
  worderId: creator,
  getReportCreatorId: creator,
  backBeginDate: beginDate,
  backEndDate: dynamicTime,
  incSubstr: ifContainSubor,
  workendtime: dynamicTime,
})
