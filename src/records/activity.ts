/** 1 quick record, 2 phone call, 3 visit, 4 follow-up; the system's own records have 0. */
export type ActivityKind = 0 | 1 | 2 | 3 | 4

/** An entry of a record's activity feed. */
export interface ActivityRecord {
  id: number
  creator: number
  creatorName: string
  createTime: number
  recordType: ActivityKind
  recordTypeTxt: string
  /** May hold links to other records: elements of the class "checkThis" with `type`, `id` and `operType`. */
  operContent: string
  /** 0 nothing, 1 pictures, 2 documents. */
  attachType: 0 | 1 | 2
  /** Paths under `host` and names, each followed by "|". */
  attach: string
  orgName: string
  host: string
  locationLongitude: number | string
  locationLatitude: number | string
  locationAddress: string
}
