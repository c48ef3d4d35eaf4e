import { usePage } from '@/core/page'
import { path } from '@/core/request'
import type { CustomerRecord } from '@/records/customer'
import { isActive } from './partnerFacets'

/** Whoever starts an order from an opportunity hears at once that its customer can't have any yet. */
export function useActiveCustomer() {
  const { ask, noticeMsg } = usePage()
  return async (id?: number | string) => {
    const reply = await ask<CustomerRecord>(['GET', path`customer/${id}`])
    if (!reply) return false
    const { delFlag, delFlagName, fullName } = reply.data
    const active = delFlag !== '1' && isActive(reply.data)
    if (!active) noticeMsg.ShowPromptMsg(delFlagName || `${fullName}未启用`)
    return active
  }
}
