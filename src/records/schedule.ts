/** An entry of a schedule; the times are milliseconds. */
export interface ScheduleRecord {
  id: number
  /** Who may change it; not every server names them. */
  ownerId?: number
  title: string
  /** The place by name, and where it lies when that is known. */
  site: string
  locationLongitude: number | null
  locationLatitude: number | null
  beginTime: number
  endTime: number
  remindType: string
  remindName: string
  /** The ids of the participants, joined with ",". */
  participant: string
  participantName: string
  /** "1": the entry also stands in the schedules of the participants. */
  ifSyncSchedule: string
  description: string
  /** "1" marks an entry that has been deleted; the text says so to the user. */
  delFlag: string
  delFlagName: string
}

/** How long before its begin an entry reminds of itself, by code. */
export const reminders = [
  '不提醒',
  '提前5分钟',
  '提前15分钟',
  '提前30分钟',
  '提前1小时',
  '提前1天',
  '提前1周',
]
