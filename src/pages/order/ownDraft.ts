import { isMe } from '@/core/rights'
import type { OrderRecord } from '@/records/order'

/** Whoever has written an order for a colleague may submit and delete it, as long as it is a draft. */
export const isOwnDraft = ({ creator, statusKey }: OrderRecord) =>
  String(statusKey) === '0' && isMe(creator)
