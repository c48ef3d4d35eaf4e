/** A category of pending items or of notices; the server names and orders them. */
export interface MessageCategoryCount {
  code: string
  name: string
  count: number
}

/** A pending item, a notice or a reminder. */
export interface MessageRecord {
  id: number
  /** The colleague whose action caused it. */
  creatorName: string
  /** What happened, as it reads after the name. */
  eventDesc: string
  time: number
  /** Read, or dealt with. */
  status?: boolean
  /** A notice that asks for a decision: it counts as unread until somebody has decided. */
  waits?: boolean
  /** The kind of the record that it is about, and its id. */
  resourceCode: string
  resourceId: number | string
}

/** How many messages wait, by kind; the query for pending items answers a page of them as well. */
export interface MessageCounts {
  pendingMsgCount: number
  systemMsgCount: number
  followedOrderCount: number
  /** Named so by the server. */
  followedVistiCount: number
  pendingMsgCategoryCount: MessageCategoryCount[]
  systemMsgCategoryCount: MessageCategoryCount[]
  pendingMsg: MessageRecord[]
}

/** A customer that a reminder names. */
export interface FollowedCustomerRow {
  name: string
  date: number
  /** The customer's id. */
  stitchingUrl: string
}

/** An item of the office workflow: E02 a new product, 0405 a new order, 0406 a changed one, 0407 one that is withdrawn. */
export interface ApprovalItem {
  bizType: string
  /** The product or the order. */
  sourceId: number
  info: string
  createTime: number | null
}
