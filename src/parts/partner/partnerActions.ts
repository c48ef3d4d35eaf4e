// What the menu of a customer or a supplier does with his state.
import { usePage } from '@/core/page'
import { path, type Call, type ReplyEnvelope } from '@/core/request'
import type { RecordDetail } from '@/parts/detail/recordDetail'
import { partners, type PartnerKind } from './partners'

const steps = {
  锁定: (kind: string, id: string): Call => ['PUT', path`${kind}/lock/${id}`, {}],
  解锁: (kind: string, id: string): Call => ['PUT', path`${kind}/unLock/${id}`, {}],
  撤回: (kind: string, id: string): Call => ['POST', path`${kind}/withdraw/${id}`, {}],
  删除: (kind: string, id: string): Call => ['DELETE', path`${kind}/${id}`, {}],
}
type Step = keyof typeof steps

/** Replies that tell that somebody else has locked or unlocked the record before. */
const lockedBefore: Record<string, string | undefined> = { 601: '1', 602: '0' }

export function usePartnerActions<Row extends { locked?: string }>(
  kind: PartnerKind,
  { id, feed, load, reload, patch }: RecordDetail<Row>,
) {
  const { later, send, successMsg } = usePage()
  const setLocked = (locked: string) => patch({ locked } as Partial<Row>)

  function refused({ status, message }: ReplyEnvelope) {
    const locked = lockedBefore[status]
    if (!locked) return later(() => reload(''), 1000)
    successMsg.ShowPromptMsg(message)
    setLocked(locked)
    void feed?.load()
  }

  async function take(step: Step, question: string) {
    const done = await send({
      question,
      request: steps[step](kind, id),
      refused,
      changes: [partners[kind].name],
      leaves: step === '删除',
    })
    if (!done || step === '删除') return
    void feed?.load()
    if (step === '撤回') void load('')
    else setLocked(step === '锁定' ? '1' : '0')
  }
  return (step: Step, question: string) => () => take(step, question)
}
