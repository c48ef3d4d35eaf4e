// What the menu of a customer or a supplier does with its state.
import { Lock, LockOpen, Trash2, Undo2 } from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { path, type Call, type ReplyEnvelope } from '@/core/request'
import { hasRight, TeamRole } from '@/core/rights'
import type { RecordDetail } from '@/parts/detail/recordDetail'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import { partners, type PartnerKind, type PartnerRecord } from '@/records/partner'

/** While a partner waits for its approval, only administrators change it, and it can't be deleted. */
export const inApproval = ({ approvalViewStatus }: PartnerRecord) => approvalViewStatus === '2'

/** Replies that tell that somebody else has locked or unlocked the record before. */
const lockedBefore: Record<string, PartnerRecord['locked'] | undefined> = { 601: '1', 602: '0' }

export function usePartnerActions<Row extends PartnerRecord>(
  kind: PartnerKind,
  { id, role, feed, load, reloadSoon, patch }: RecordDetail<Row>,
) {
  const { send, successMsg } = usePage()
  const { path: family, word, thisOne } = partners[kind]
  const setLocked = (locked: PartnerRecord['locked']) => patch({ locked } as Partial<Row>)

  function refused({ status, message }: ReplyEnvelope) {
    const locked = lockedBefore[status]
    if (!locked) return reloadSoon()
    successMsg.ShowPromptMsg(message)
    setLocked(locked)
    void feed?.load()
  }
  const change = (question: string, request: Call, done: () => void) => async () => {
    if (!(await send({ question, request, refused, changes: [kind] }))) return
    void feed?.load()
    done()
  }
  const remove = () =>
    send({
      question: `您确定删除${thisOne}吗？`,
      request: ['DELETE', path`${family}/${id}`, {}],
      refused,
      changes: [kind],
      leaves: true,
    })

  /** The entries by what they do; each is there for the owner whose rights and whose partner's state allow it. */
  return (partner: Row) => {
    const isOwner = role.value === TeamRole.owner
    const mayLock = isOwner && hasRight(`lock${kind}`)
    const { locked } = partner
    const pending = inApproval(partner)
    return {
      unlock: {
        text: '解锁',
        icon: LockOpen,
        shown: mayLock && locked === '1',
        run: change(`您确定解锁${thisOne}吗？`, ['PUT', path`${family}/unLock/${id}`, {}], () =>
          setLocked('0'),
        ),
      },
      lock: {
        text: '锁定',
        icon: Lock,
        shown: mayLock && locked === '0',
        run: change(
          `确定锁定${word}吗？锁定后不可编辑或删除。`,
          ['PUT', path`${family}/lock/${id}`, {}],
          () => setLocked('1'),
        ),
      },
      withdraw: {
        text: '撤回',
        icon: Undo2,
        shown: pending && isOwner && hasRight(`withdraw${kind}`),
        run: change(`您确定撤回${thisOne}吗？`, ['POST', path`${family}/withdraw/${id}`, {}], () =>
          load(''),
        ),
      },
      remove: {
        text: '删除',
        icon: Trash2,
        shown: !pending && locked === '0' && isOwner && hasRight(`delete${kind}`),
        run: remove,
      },
    } satisfies Record<string, Choice>
  }
}
