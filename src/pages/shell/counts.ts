// How many messages wait for the user: one question for all who show it.
import { shallowRef } from 'vue'
import { newestOnly } from '@/core/newest'
import { callAjaxService, succeeded } from '@/core/request'
import type { MessageCounts } from '@/records/message'

export interface UnreadCounts {
  /** The number on the badge. */
  countLen: number
  backlogCont: number
  informCont: number
  followCount: number
}

const none: UnreadCounts = { countLen: 0, backlogCont: 0, informCont: 0, followCount: 0 }
export const unread = shallowRef(none)
/** The next user starts without the last one's counts. */
export function forgetCounts() {
  unread.value = none
}

const newQuestion = newestOnly()

/** Answers the server's reply, or nothing when the connection was lost. Only the newest answer counts. */
export async function fetchCounts() {
  const isNewest = newQuestion()
  const reply = await callAjaxService<MessageCounts[]>('GET', 'message/query/app/1/10/1', {
    channel: 'app',
  })
  const counts = reply && succeeded(reply) && reply.data?.[0]
  if (counts && isNewest()) {
    const { pendingMsgCount: backlogCont, systemMsgCount: informCont } = counts
    const followCount = counts.followedOrderCount + counts.followedVistiCount
    const countLen = informCont + backlogCont + followCount
    unread.value = { countLen, backlogCont, informCont, followCount }
  }
  return reply
}
