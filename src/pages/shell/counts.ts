// How many messages wait for the user: one question for all who show it, and the answer on the channel getNews.
import { shallowRef } from 'vue'
import { callAjaxService, succeeded } from '@/core/request'
import { publish, subscribe } from '@/platform/channels'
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
subscribe('getNews', text => {
  unread.value = JSON.parse(text)
})

const tell = (counts: UnreadCounts) => publish('getNews', JSON.stringify(counts))
/** The next user starts without the last one's counts. */
export const forgetCounts = () => tell(none)

let newest = 0

/** Answers the server's reply, or nothing when the connection was lost. Only the newest answer is told to the tabs. */
export async function fetchCounts() {
  const ticket = ++newest
  const reply = await callAjaxService<MessageCounts[]>('GET', 'message/query/app/1/10/1', {
    channel: 'app',
  })
  const counts = reply && succeeded(reply) && reply.data?.[0]
  if (counts && ticket === newest) {
    const { pendingMsgCount: backlogCont, systemMsgCount: informCont } = counts
    const followCount = counts.followedOrderCount + counts.followedVistiCount
    tell({ countLen: informCont + backlogCont + followCount, backlogCont, informCont, followCount })
  }
  return reply
}
