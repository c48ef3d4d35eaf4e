import { inboxCalls } from '@/core/refresh'
import { hasRight } from '@/core/rights'
import type { Change } from '@/core/send'
import type { ProductRecord } from '@/records/product'

/** A reviewer sees what there is to decide about, everybody else the whole product. */
export const isInReview = ({ approveFlag, recallFlag }: ProductRecord) => approveFlag || recallFlag

const decisions = [
  { text: '拒绝', flag: 'refuseFlag', path: 'product/reCall', hint: '请输入审批意见' },
  { text: '同意', flag: 'approveFlag', path: 'product/approve', hint: '选填' },
] as const
export type Decision = (typeof decisions)[number]

/** What the user may decide about a product. */
export function decisionsOn(product: ProductRecord): Decision[] {
  if (!isInReview(product) || !hasRight('reviewProduct')) return []
  return decisions.filter(({ flag }) => product[flag])
}

/** What ends a review. */
export const reviewEnd: Pick<Change, 'changes' | 'calls' | 'leaves'> = {
  changes: ['Product'],
  calls: inboxCalls,
  leaves: true,
}
