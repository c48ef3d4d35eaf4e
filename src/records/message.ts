/** A category of pending items or of notices; the server names and orders them. */
export interface MessageCategoryCount { code: string; name: string; count: number }

/** How many messages wait, by kind. */
export interface MessageCounts {
  pendingMsgCount: number
  systemMsgCount: number
  followedOrderCount: number
  /** Named so by the server. */
  followedVistiCount: number
  pendingMsgCategoryCount: MessageCategoryCount[]
  systemMsgCategoryCount: MessageCategoryCount[]
}
