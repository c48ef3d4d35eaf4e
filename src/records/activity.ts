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

/** What somebody answers to an activity record. */
export interface ActivityReply {
  replyName: string
  replyContent: string
  replyTime: number
}

/** An activity record apart from its feed: it names the record that it belongs to, and carries its replies. */
export interface ListedActivity extends ActivityRecord {
  /** The letter of that record's kind. */
  operClass: string
  operId: number
  /** 7 for what the system has written; it leads nowhere. */
  operType: number | string
  resourceTypeName: string
  resourceName: string
  reply?: ActivityReply[] | null
}

/** Somebody or some partner whose activity records can be picked out. */
export interface ActivityParty {
  key: number
  value: string
}
