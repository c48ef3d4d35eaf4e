// A day or week report that is being written, and what the server counts for it.
import { computed, ref, watch } from 'vue'
import type { Start } from '@/core/handOff'
import { formatTimeStamp } from '@/core/format'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { me } from '@/core/rights'
import { follow } from '@/parts/form/follow'
import { useFormerDraft } from '@/parts/form/formerDraft'
import { useLoaded } from '@/parts/window/loaded'
import type { WorkReportCounters, WorkReportRecord } from '@/records/workReport'
import type { CountedWork } from './counters'
import { firstDay, periodOf, writtenOf, type ReportForm } from './reportForm'

/** A draft begins as the list has it. */
export function useWrittenReport(form: ReportForm, draft?: Start<'WorkReportDetailItem'>) {
  const { ask, noticeMsg } = usePage()
  const { gone, refused } = useFormerDraft('WorkReport')
  const report = ref(writtenOf(form, draft))
  /** The report as it was before the user changed it. */
  let before = { ...report.value }
  const creator = ref(draft?.creator ?? me().id!)

  /** The list may have been read long ago: what the user hasn't changed yet follows the server. */
  async function renew(id: number | string) {
    const reply = await ask<WorkReportRecord>(['GET', path`report/getReportById/${id}`], {
      refused,
    })
    if (!reply) return
    if (String(reply.data.applyStatus) !== '0') {
      gone('该工作报告已提交')
      return
    }
    const now = writtenOf(form, reply.data)
    follow(report.value, before, now)
    before = now
    creator.value = reply.data.creator
  }
  if (draft) void renew(draft.id)

  const period = computed(() => periodOf(form, report.value.begin))
  const question = computed(() => ({
    type: form.type,
    ...period.value,
    ifContainSubor: report.value.ifContainSubor,
  }))
  const counted = useLoaded<WorkReportCounters>(
    () => ['POST', 'report/getDynamicData', question.value],
    { loading: '' },
  )
  watch(
    [() => report.value.begin, () => report.value.ifContainSubor],
    () => {
      counted.record.value = undefined // what was counted for other days is not for these
      void counted.load()
    },
    { immediate: true },
  )

  return {
    renew,
    report,
    counted,
    /** For the lists behind the counters: they end as the period does. */
    work: computed<CountedWork>(() => ({
      ...question.value,
      creator: creator.value,
      dynamicTime: period.value.endDate,
    })),
    /** A report may begin on any day but one to come. */
    settleBegin() {
      const { begin } = report.value
      const isToCome = formatTimeStamp(begin) > Date.now()
      if (isToCome) noticeMsg.ShowPromptMsg(form.tooLate)
      const last = draft ? before : writtenOf(form)
      report.value.begin = isToCome ? last.begin : firstDay(form, begin)
    },
  }
}
