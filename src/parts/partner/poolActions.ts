// The ways out of the customer pool: a customer is claimed, or given to a colleague.
import type { Written } from '@/core/host'
import { usePage } from '@/core/page'
import { isOutOfSight, path } from '@/core/request'
import type { Change } from '@/core/send'
import type { PoolCustomerRow } from '@/records/customer'

export function usePoolActions() {
  const { openWin, send, successMsg } = usePage()
  /** By customer: a claim whose answer was lost would be refused when it is made again. */
  const claims: Record<number, Written> = {}
  return {
    /**
     * Names the customer in any case: the list may have moved under the user's finger. Answers whether they have left the
     * pool.
     */
    async claim({ id, fullName }: PoolCustomerRow, more?: Pick<Change, 'leaves'>) {
      let isTaken = false
      const reply = await send({
        request: ['PUT', path`custocean/receive/${id}`, {}],
        failed: `【${fullName}】领取失败，请重试！`,
        done: '',
        creates: (claims[id] ??= {}),
        changes: ['PoolCustomer', 'Customer'],
        refused(refusal) {
          isTaken = isOutOfSight(refusal) // by somebody else
        },
        isOver: () => isTaken,
        ...more,
      })
      if (reply) successMsg.ShowPromptMsg(`【${fullName}】${reply.message || '领取成功'}`)
      return isTaken || Boolean(reply)
    },
    /** The colleague picker asks once more and sends the allocation; `source` tells it which screen to refresh. */
    allocate(
      { id: custId, fullName, ownerId, ownerName }: PoolCustomerRow,
      source: 'consumerPoolList' | 'clientPoolDetail',
    ) {
      openWin('ChooseWorkmate', { ownerObj: { custId, fullName, ownerId, ownerName, source } })
    },
  }
}
