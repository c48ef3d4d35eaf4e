// Asking the server, and telling the user what went wrong.
import type { Boxes } from './boxes'
import { callAjaxService, refusal, succeeded, type Call, type ReplyEnvelope } from './request'

export const msg_LoadPage = '数据加载中...'
export const noNetwork = '网络不给力，请稍后重试！'

/** Why the server has refused something, also where it doesn't say so: the line isn't to blame. */
export const whyRefused = (reply: ReplyEnvelope, failed = noNetwork) =>
  refusal(reply) || (failed === noNetwork ? '操作失败，请稍后重试！' : failed)

export interface AskOptions {
  /** The text of the loading box; the empty text shows none. */
  loading?: string
  /** What a lost connection says; the empty text says nothing. */
  failed?: string
  /** Does more about a refusal, once the user has been told. */
  refused?: (reply: ReplyEnvelope) => void
  /** Whether another question has taken its place: then nobody is told what becomes of it. */
  isReplaced?: () => boolean
  /** What all tries of something new have in common. */
  tryKey?: string
}

/** Asks the server behind the loading box. Answers nothing once the user has been told what went wrong. */
export async function askWith<Data>(
  { loadingMsg, noticeMsg }: Boxes,
  [method, path, body = '']: Call,
  { loading = msg_LoadPage, failed = noNetwork, refused, isReplaced, tryKey }: AskOptions,
  isOver = () => false,
) {
  if (loading) loadingMsg.ShowLoadingMsg(loading)
  const reply = await callAjaxService<Data>(method, path, body, tryKey)
  if (isOver() || isReplaced?.()) return new Promise<never>(() => {})
  if (loading) loadingMsg.HideMsg()
  if (reply && succeeded(reply)) return reply

  const problem = reply ? whyRefused(reply, failed || undefined) : failed
  if (problem) noticeMsg.ShowPromptMsg(problem)
  if (reply) refused?.(reply)
}
