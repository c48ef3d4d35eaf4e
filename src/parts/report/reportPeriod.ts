import { usePage } from '@/core/page'
import { me } from '@/core/rights'
import { platformCode } from '@/platform/device'

/** What a work report leaves for the lists behind its counters, in the form in which they ask for their records. */
export function useReportPeriod() {
  const { startFrom } = usePage()
  return {
    startTime: startFrom('backBeginDate'),
    endTime: startFrom('backEndDate'),
    creator: String(me().id),
    recordType: startFrom('recordType'),
    operClass: startFrom('operClass'),
    isContain: Number(startFrom('incSubstr') === 'Y'),
    platform: platformCode,
  }
}
