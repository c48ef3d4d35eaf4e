import { isMe } from '@/core/rights'

export const reviewTitle = '审批客户拜访报告'

/** What the detail of a report is headed by: what the user has to do with it, or whose it is. */
export function visitTitle(
  {
    creator,
    creatorName,
    reviewId,
  }: Record<'creator' | 'reviewId', unknown> & { creatorName: string },
  state: string,
) {
  const waits = String(state) === '1'
  if (waits && isMe(reviewId)) return reviewTitle
  if (!waits && isMe(creator)) return '我的客户拜访报告'
  return `${creatorName}的客户拜访报告`
}
