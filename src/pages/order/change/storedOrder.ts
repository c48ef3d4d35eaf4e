// An order that is there already, while a form changes it.
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { useLoaded } from '@/parts/window/loaded'
import type { OrderRecord } from '@/records/order'
import { headOf, type OrderHead } from '../form/orderHead'
import { linesOf, type OrderForm } from '../form/orderLines'

export interface StoredOrder extends OrderForm {
  /** As it was read. */
  record: OrderRecord
  /** Why it is to be changed. */
  reason: string
}

/** The order that the window was opened for; the values replace those of its head. */
export function useStoredOrder(values: Partial<OrderHead> = {}) {
  const id = usePage().startFrom('orderListID')
  return useLoaded(() => ['GET', path`order/${id}`], {
    begin: (record: OrderRecord): StoredOrder => ({
      record,
      orderBizType: String(record.orderBizType),
      head: { ...headOf(record), ...values },
      lines: linesOf(record),
      reason: '',
    }),
  })
}
