// An entry of the schedule as its form holds it, and what can be wrong with it.
import { formatDateTime2 } from '@/core/format'
import type { PickedLocation } from '@/core/handOff'
import { blank, firstProblem, hasEmoji, noEmoji, only } from '@/parts/form/forms'
import type { ScheduleRecord } from '@/records/schedule'

/**
 * The message in descriptionProblem spells out 500 itself, so both have to change together.
 */
export const longestDescription = 500

/** What the form holds of an entry; a new one has nothing yet. */
export function writtenEntry(entry: Partial<ScheduleRecord>) {
  // These defaults replace undefined only, whereas the ?? below replaces null as well.
  const { id, beginTime = 0, endTime = 0 } = entry
  return {
    id,
    title: entry.title ?? '',
    beginTime,
    endTime,
    /** The times as the user reads them. */
    begin: formatDateTime2(beginTime),
    end: formatDateTime2(endTime),
    remindType: entry.remindType ?? '0',
    participant: entry.participant ?? '',
    participantName: entry.participantName ?? '',
    ifSyncSchedule: entry.ifSyncSchedule ?? '0',
    description: entry.description ?? '',
  }
}
/**
 * Follows the object returned above, so a new form field needs no second declaration; to be sent,
 * it must also be listed in sentFields.
 */
export type WrittenEntry = ReturnType<typeof writtenEntry>

/**
 * The readable times and participantName are left out, as they serve the form alone.
 */
const sentFields = [
  'id',
  'title',
  'beginTime',
  'endTime',
  'remindType',
  'participant',
  'ifSyncSchedule',
  'description',
]
/**
 * The place is not part of the form's entry; it comes from the picked location and is added under
 * the names used for sending.
 */
export const sentEntry = (entry: WrittenEntry, { name, lng, lat }: PickedLocation) => ({
  ...only(sentFields, entry),
  site: name.trim(),
  locationLongitude: lng,
  locationLatitude: lat,
})

export const titleProblem = ({ title }: WrittenEntry) =>
  firstProblem([
    [blank(title), '请输入标题'],
    [title.trim().length > 50, '标题不能超过50个字符'],
    [hasEmoji(title), `标题${noEmoji}`],
  ])

/**
 * Missing times are reported before their order is compared. Equal times pass the "later than"
 * test and get a message of their own.
 */
export const timeProblem = ({ begin, end, beginTime, endTime }: WrittenEntry) =>
  firstProblem([
    [blank(begin), '请选择开始时间'],
    [blank(end), '请选择结束时间'],
    [beginTime > endTime, '开始时间应小于结束时间'],
    [beginTime === endTime, '开始时间不能等于结束时间'],
  ])

const descriptionProblem = ({ description }: WrittenEntry) =>
  firstProblem([
    [description.trim().length > longestDescription, '日程描述不能超过500个字符'],
    [hasEmoji(description), `日程描述${noEmoji}`],
  ])

/**
 * Relies on each check giving something falsy when all is well. The first complaint ends the
 * chain, so the description is looked at last.
 */
export const entryProblem = (entry: WrittenEntry) =>
  titleProblem(entry) || timeProblem(entry) || descriptionProblem(entry)
