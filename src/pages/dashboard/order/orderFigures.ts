// What was ordered, over time and by product class.
import type { Chip } from '@/parts/filter/filters'
import type { OrderClassQuantityRow, OrderLineAmountRow } from '@/records/figures'
import { useFigures } from '../figures'

export const kindChips: Chip<string>[] = [
  { id: '0', text: '销售订单' },
  { id: '1', text: '采购订单' },
]

/**
 * `query` is called anew for each request, so both follow the filter as it stands at that moment.
 */
export function useOrderFigures(query: () => object) {
  const amounts = useFigures<OrderLineAmountRow[]>(() => [
    'POST',
    '/order/report/brokenline',
    query(),
  ])
  const quantities = useFigures<OrderClassQuantityRow[]>(() => [
    'POST',
    '/order/report/columnar',
    query(),
  ])
  return {
    amounts,
    quantities,
    load(refreshes = false) {
      // Neither load waits for the other, and each keeps its own state: the amounts can be known
      // where the quantities have failed.
      void quantities.load(refreshes)
      void amounts.load(refreshes)
    },
  }
}
