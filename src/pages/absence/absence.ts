// Leave and business trips are twins: this is what each of them declares of its own.
import { formatDateTime2, formatTimeStamp } from '@/core/format'
import type { Call } from '@/core/request'
import type { DetailRow } from '@/parts/detail/recordDetail'
import type { FormRow } from '@/parts/form/forms'
import type { Address } from '@/platform/windows'
import type { AbsenceRecord } from '@/records/absence'

/** What is filled in. Either of the twins leaves out what only the other one asks for. */
export interface AbsenceForm {
  /** As they are picked. */
  beginDate: string
  endDate: string
  reason: string
  fellowWorkers: string
  fellowWorkersName: string
  /** The code of a type of leave. */
  type?: number | string
  place?: string
  cost?: string
}

export interface Absence<Row extends AbsenceRecord = AbsenceRecord> {
  kind: 'Leave' | 'Evection'
  word: string
  addPage: Address
  editPage: Address

  size: number
  list(page: number): Call
  read(id: string): Call
  remove(id: number | string): Call
  /** What the list says of a deleted draft, in place of the server's own words. */
  removed?: string
  /** Tells the server that the applicant has seen the decision. */
  markRead(id: number): Call
  /** The request opens only once that has worked. */
  waitsForMark: boolean

  isMine(row: Row): boolean
  stateOf(row: Row): string
  /** The states that have a word of their own in the list. */
  listStates?: Partial<Record<string, string>>
  appliedAt(row: Row): number
  /** Whether the detail names who decides, and who knows of it. */
  tellsApprover: (row: AbsenceRecord) => boolean
  /** What the detail says before the two times, and after them. */
  factsBefore(row: Row): DetailRow[]
  factsAfter(row: Row): DetailRow[]

  /** What only this twin asks for: above the two times, and below them. */
  rowBefore: FormRow<AbsenceForm>
  rowsAfter: FormRow<AbsenceForm>[]
  /** The form's own part of a stored draft, or of a new request. */
  fieldsOf(row?: Row): Partial<AbsenceForm> & { reason: string }
  problem(form: AbsenceForm): string | undefined
  request(form: AbsenceForm, isSubmit: boolean, id?: string): Call
  /** The text of the loading box. */
  sending: string
}

const hasState = (state: string) => (row: AbsenceRecord) => String(row.approvalStatus) === state
export const isDraft = hasState('0')
export const isWaiting = hasState('1')
export const isRefused = hasState('2')
export const isDecided = (row: AbsenceRecord) => !isDraft(row) && !isWaiting(row)

/** A new request has no row yet. */
export const formOf = (absence: Absence, row?: AbsenceRecord): AbsenceForm => ({
  beginDate: formatDateTime2(row?.beginDate),
  endDate: formatDateTime2(row?.endDate),
  fellowWorkers: row?.fellowWorkers ?? '',
  fellowWorkersName: row?.fellowWorkersName ?? '',
  ...absence.fieldsOf(row),
})

/** What travels of every request alike. */
export const commonOf = ({
  beginDate,
  endDate,
  fellowWorkers,
  fellowWorkersName,
}: AbsenceForm) => ({
  beginDate: formatTimeStamp(beginDate),
  endDate: formatTimeStamp(endDate),
  fellowWorkersName,
  fellowWorkers,
})
