// An order that is there already, while a form changes it.
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { useEdited } from '@/parts/form/edited'
import type { OrderRecord } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { dayToCome, headOf, type OrderHead } from '../form/orderHead'
import { linesOf, type OrderForm } from '../form/orderLines'

export interface StoredOrder extends OrderForm {
  /** As it was read. */
  record: OrderRecord
  /** Why it is to be changed. */
  reason: string
}

/** A draft may have waited for longer than until its delivery. */
function headToChange(record: OrderRecord): OrderHead {
  const head = headOf(record)
  const isDraft = String(record.statusKey) === '0'
  return isDraft ? { ...head, deliveryTime: dayToCome(head.deliveryTime) } : head
}

/** A product that one has added while the other has changed the currency has its price in the former one. */
function priceInDoubt(own: StoredOrder, before: StoredOrder, now: StoredOrder) {
  const currencyOf = ({ head }: StoredOrder) => head.currencyKey
  if (currencyOf(own) === currencyOf(now)) return false
  const other = currencyOf(own) === currencyOf(before) ? own : now
  const isNew = ({ id }: OrderLine) => !before.lines.some(line => line.id === id)
  return other.lines.some(isNew) && '币种已更改，请核对新增产品的单价后再保存'
}

/** A draft gives its lines ids of its own, and what is no number yet is kept as 0. */
const written = ({ productId, unitName, num, salePrice, auditer, memo }: OrderLine) => [
  productId,
  unitName,
  Number(num) || 0,
  salePrice,
  auditer,
  memo,
]

/** The order that the window was opened for. */
export function useStoredOrder() {
  const id = usePage().startFrom('orderListID')
  return useEdited(() => ['GET', path`order/${id}`], {
    shape: {
      parts: ['head', 'record'],
      lists: ['lines', 'items'],
      newBy: 'productId',
      written,
      // Whoever isn't offered any more goes, an only one comes.
      chosen: ['auditer', 'auditerName', 'saleCountPrice', 'purchaseCountPrice'],
      together: [
        ['partnerId', 'partnerName', 'address'],
        ['currencyKey', 'exchangeRate'],
      ],
      measured: ['unitCode', 'unitName', 'num', 'salePrice', 'costPrice', 'cashAdvance'],
    },
    doubt: priceInDoubt,
    begin: (record: OrderRecord): StoredOrder => ({
      record,
      orderBizType: String(record.orderBizType),
      head: headToChange(record),
      lines: linesOf(record),
      reason: '',
    }),
  })
}
