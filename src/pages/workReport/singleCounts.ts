// What the former report forms ask for one by one: each count for itself, and the last plan.
import { ref, watch } from 'vue'
import { formatMoney } from '@/core/format'
import { usePage } from '@/core/page'
import type { ReplyEnvelope } from '@/core/request'
import { me } from '@/core/rights'
import { workText } from '@/records/reportText'

interface RecordCount {
  recordType: number
  recordNum: number
}

/** The first and the last day, as yyyy/MM/dd, and whose last plan is wanted. */
export interface CountedDays {
  first: string
  last: string
  plan: { type: string; beginDate: string | number | null }
}

export function useSingleCounts(days: () => CountedDays) {
  const { ask } = usePage()
  const nothing = { orderAmount: '', callRecord: '', visitSign: '', newCustomers: '', lastPlan: '' }
  const counts = ref(nothing)

  function count() {
    counts.value = { ...nothing }
    const { first, last, plan } = days()
    const own = counts.value
    /** An answer about other days fills nothing any more. */
    async function fill<Data>(
      path: string,
      body: object,
      take: (reply: ReplyEnvelope<Data>) => Partial<typeof nothing>,
    ) {
      const reply = await ask<Data>(['POST', path, body], { loading: '' })
      if (reply) Object.assign(own, take(reply))
    }

    const times = { beginDate: `${first} 00:00:00`, endDate: `${last} 23:59:59` }
    void fill<string>('report/getLastTimeReport', plan, ({ data }) => ({
      lastPlan: workText.toTextarea(data),
    }))
    void fill<number>('customer/custnum', times, ({ data }) => ({ newCustomers: String(data) }))
    void fill('order/getAmount', times, ({ message }) => ({ orderAmount: formatMoney(message) }))
    const records = { creator: me().id, beginDate: first, endDate: last }
    void fill<RecordCount[]>('DynamicNote/GetRecordCount', records, ({ data }) => {
      const numberOf = (type: number) =>
        String(data.find(({ recordType }) => recordType === type)?.recordNum ?? '')
      return { callRecord: numberOf(2), visitSign: numberOf(3) }
    })
  }
  watch(() => days().first, count, { immediate: true })
  return counts
}
