// The ways out of the customer pool: a customer is claimed, or given to a colleague.
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import type { Change } from '@/core/send'
import type { PoolCustomerRow } from '@/records/customer'

export function usePoolActions() {
  const { openWin, send } = usePage()
  return {
    claim: ({ id }: PoolCustomerRow, more?: Pick<Change, 'leaves'>) =>
      send({
        request: ['PUT', path`custocean/receive/${id}`, {}],
        failed: '领取失败，请重试！',
        changes: ['PoolCustomer', 'Customer'],
        ...more,
      }),
    /** The colleague picker asks once more and sends the allocation; `source` tells it which screen to refresh. */
    allocate(
      { id: custId, fullName, ownerId, ownerName }: PoolCustomerRow,
      source: 'consumerPoolList' | 'clientPoolDetail',
    ) {
      openWin('ChooseWorkmate', { ownerObj: { custId, fullName, ownerId, ownerName, source } })
    },
  }
}
