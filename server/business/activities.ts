// What has happened with a record, as its feed tells it.
import type { ActivityRecord } from '../../src/records/activity.ts'
import { kinds, type KindName } from '../../src/records/kinds.ts'
import type { Note, OwnedKind, Staff } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { involves, sees } from './access.ts'

export const typeNames = ['', '快速记录', '电话', '拜访签到', '跟进记录']

/** A text that leads to a record. */
export const linkTo = (kind: KindName, id: number, text: string) =>
  `<a class="checkThis" type="${kinds[kind].code}" id="${id}" operType="1">${text.replace(/[<>]/g, '')}</a>`

/** The text of an entry where its links aren't read. */
export const withoutLinks = (text: string) =>
  text.replace(/<a class="checkThis"[^>]*>([^<]*)<\/a>/g, '$1')

/** A typed text. What looks like a link in it stays text: an invisible space parts the bracket from its name. */
export const typed = (text: string) => text.replace(/<(?=[^<>]*checkThis)/g, '<\u200b')

export const withoutAttachment = {
  attachType: 0,
  attach: '',
  orgName: '',
  locationLongitude: '',
  locationLatitude: '',
  locationAddress: '',
} as const

export function addNote(
  world: World,
  me: Staff,
  note: Omit<Note, 'id' | 'creator' | 'creatorName' | 'createTime'>,
) {
  world.notes.unshift({
    ...note,
    id: world.newId(),
    creator: me.id,
    creatorName: me.name,
    createTime: Date.now(),
  })
}

/** An entry as the feed of its record shows it. */
export const asEntry = (note: Note, host: string): ActivityRecord => ({
  ...note,
  recordTypeTxt: typeNames[note.recordType],
  host,
})

/** Whether a member may read an entry. */
export function mayRead(world: World, me: Staff, { kind, of, recordType, creator }: Note) {
  const record = world.owned[kind].find(({ id }) => id === of)
  if (!record || !sees(world, me, kind, record)) return false
  const mate = world.matesOf(kind, of).find(({ league }) => league === me.id)
  // Without the right to the activities, members see their own and what the system has written.
  const seesAll = mate ? mate.hasDynamicNoteRight : involves(world, me, kind, record)
  return seesAll || recordType === 0 || creator === me.id
}

/** Writes down what a member has done with a record. */
export function tell(world: World, me: Staff, kind: OwnedKind, of: number, operContent: string) {
  const note = { kind, of, recordType: 0, operContent, ...withoutAttachment } as const
  addNote(world, me, note)
}

/**
 * Tells the records that nobody has followed up for a week: neither by a note nor, of a customer, by a visit report. What
 * the system has written down is no follow-up, and younger records aren't due yet.
 */
export function unfollowed({ notes, visitReports }: World, kind: OwnedKind) {
  const time = daysAgo(7)
  const noted = notes.filter(
    note => note.kind === kind && note.recordType !== 0 && note.createTime > time,
  )
  const visited = visitReports.filter(
    ({ submitTime }) => kind === 'Customer' && submitTime && submitTime > time,
  )
  const followed = new Set([...noted.map(note => note.of), ...visited.map(one => one.customId)])
  return ({ id, createTime }: { id: number; createTime: number }) =>
    createTime <= time && !followed.has(id)
}
