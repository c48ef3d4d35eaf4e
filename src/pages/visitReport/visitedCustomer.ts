// What the server knows of the visited customer goes into the form.
import { onScopeDispose, watch, type Ref } from 'vue'
import { received } from '@/core/handOff'
import { newestOnly } from '@/core/newest'
import { noNetwork, usePage } from '@/core/page'
import { callAjaxService, path, succeeded } from '@/core/request'
import { isMe } from '@/core/rights'
import type { PickedCustomer } from '@/parts/form/formPickers'
import type { VisitReportRecord } from '@/records/visitReport'
import { nameStage } from './developmentStages'
import {
  demandOf,
  emptyReport,
  reportOf,
  said,
  templates,
  type Said,
  type VisitForm,
} from './visitForm'

export function useVisitedCustomer(visit: Ref<VisitForm>) {
  const { noticeMsg } = usePage()

  /** The fields as the app has filled them: whatever differs was typed by the user. */
  const given = new Map<string, string>()
  const note = (values: Partial<VisitForm>) => {
    for (const [field, value] of Object.entries(values)) given.set(field, JSON.stringify(value))
  }
  // A draft without a customer was typed as a whole.
  note(visit.value.customId ? visit.value : emptyReport())

  const typed = new Set<Said>()
  visit.value.typed = typed
  for (const field of said) {
    watch(
      () => visit.value[field],
      () => typed.add(field),
      { flush: 'sync' },
    )
  }
  function take(values: Partial<VisitForm>) {
    Object.assign(visit.value, values)
    for (const field of said) if (field in values) typed.delete(field)
  }

  function put(values: Partial<VisitForm>) {
    take(values)
    note(values)
  }
  /** What the user has typed stays. */
  function fill(values: Partial<VisitForm>) {
    const isUntouched = ([field]: [string, unknown]) =>
      JSON.stringify(visit.value[field as keyof VisitForm]) === given.get(field)
    take(Object.fromEntries(Object.entries(values).filter(isUntouched)))
    note(values)
  }

  /** The names of the stage and of its objectives. */
  async function readStage() {
    const { custTypeStr, developState, stage } = visit.value
    if (developState !== 0 || !stage.checkedCode) return
    const named = await nameStage(custTypeStr, stage)
    if (visit.value.stage === stage) put({ stage: named })
  }

  /** Nobody knows yet who comes along this time. */
  const alone = { fellowWorkers: '', followNames: '', assistingVisitors: [] }
  function fillFrom(last: VisitReportRecord) {
    // A colleague's report has readers of its own, and may have the present author among them.
    const readers = isMe(last.creator) ? {} : { cc: '', ccNames: '' }
    const { stage, ...report } = { ...reportOf(last), ...alone, ...readers }
    // A trader that has become a factory begins with a factory's stages.
    const isOfSameType = last.custTypeStr === visit.value.custTypeStr
    fill(isOfSameType ? { ...report, stage } : report)
    put({ last })
    void readStage()
  }

  const askForLast = (customer: number | string) =>
    callAjaxService<VisitReportRecord | null>('GET', path`visit/getCustomDevelopStage/${customer}`)
  /** A draft may still hold what was said of the last visit. Answers whether that is known now. */
  async function readLast() {
    const { customId } = visit.value
    if (!customId) return true
    const last = await askForLast(customId)
    if (last && succeeded(last) && visit.value.customId === customId)
      visit.value.last = last.data ?? undefined
    return Boolean(last)
  }

  /** Something that the server knows of the customer was lost: whoever chooses it again asks for it again. */
  let isIncomplete = false
  const newQuestion = newestOnly()
  onScopeDispose(newQuestion)
  /** Begins the report with the last one about the customer; only the customer chosen last counts. */
  async function readCustomer() {
    const isNewest = newQuestion()
    isIncomplete = false
    const id = visit.value.customId
    const demand = callAjaxService(
      'GET',
      path`demand/list/rights/materials/${id}/${received('userId')}`,
    )
    const last = await askForLast(id)
    if (!isNewest()) return
    if (last?.data && succeeded(last)) fillFrom(last.data)
    else if (last) fill(emptyReport())

    const reply = await demand
    if (!isNewest()) return
    if (reply && succeeded(reply)) put({ demand: demandOf(reply.message) })
    isIncomplete = !last || !reply
    if (isIncomplete) noticeMsg.ShowPromptMsg(noNetwork)
  }

  /** What is known of one customer is not true of the next; what the user has written of the visit stays. */
  function forgetCustomer() {
    const { addr, respondents, contact, tel, oaVisitDetailList, ...others } = emptyReport()
    put({ addr, respondents, contact, tel, oaVisitDetailList })
    fill(others)
  }
  function choose({ id, name, developState, custType }: PickedCustomer) {
    const { customId } = visit.value
    if (String(customId) === String(id)) {
      if (isIncomplete) void readCustomer()
      return
    }
    if (customId) forgetCustomer()
    put({
      customId: id,
      customName: name,
      developState,
      custTypeStr: custType === '0' ? 'trader' : 'factory',
      last: undefined,
      // These belong to the customer, and are not in sight.
      stage: { subChanceCode: [] },
      evaluation: templates.evaluation,
      demand: '',
    })
    void readCustomer()
  }

  return { choose, readCustomer, readLast, readStage }
}
