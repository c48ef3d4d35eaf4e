import { anyTime, type Chip, type TimeCondition } from '@/parts/filter/filters'

/** What narrows the customers, the pool customers and the suppliers. */
export interface PartnerFilter {
  owners: Chip[]
  types: number[]
  time: TimeCondition
  poolIds: number[]
}
export const noFilter = (): PartnerFilter => ({ owners: [], types: [], time: anyTime, poolIds: [] })
