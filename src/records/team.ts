import type { KindName } from './kinds'

/** The ids of the records that are joined to another one; a kind without any is absent. */
export type ResourceLinks = Partial<Record<KindName, number[]>>

/** One who takes part in a record; the first row of a team is the owner. */
export interface TeamMemberRecord {
  /** The member's name. */
  display: string
  deptName: string
  /** The member's id. */
  league: number
  /** 2 may edit the record's details. */
  level: 1 | 2
  /** Sees the record's activities. */
  hasDynamicNoteRight: boolean
}

/** A colleague who joins a team. */
export interface TeamAddItem {
  id: number
  name: string
  deptName?: string
  deptId?: number
  idPath?: string
  /** The record whose team grows. */
  resourceId?: number | string
  /** The member id again. */
  league: number
  level: 1
  /** The customer's related records whose teams are joined as well. */
  withOther: KindName[]
}
