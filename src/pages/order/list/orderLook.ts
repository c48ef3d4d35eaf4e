// How orders stand in their lists.
import { formatMoney } from '@/core/format'
import { usePage } from '@/core/page'
import { preparePage } from '@/platform/windows'
import { amountOf } from '@/records/money'
import { orderKind, type OrderRow } from '@/records/order'

export interface OrderLook {
  no: string
  /** Who is in charge, and in what capacity. */
  owner: string
  status: string
  /** Approved; any other state is red. */
  approved: boolean
  party: string
  amount: string
  products: { mark: string; amount: string; quantity: string }[]
}

export function orderLook(order: OrderRow): OrderLook {
  const { deal, owner, price } = orderKind(order)
  const unit = order.priceUnit ?? ''
  return {
    no: order.no,
    owner: `${owner}：${order.ownerName ?? ''}`,
    status: order.statusValue,
    approved: String(order.statusKey) === '3',
    party: order.fullName,
    amount: formatMoney(order.priceAndCost || 0) + unit,
    products: (order.items ?? []).map(item => ({
      mark: item.pMark,
      amount: `${deal}金额:${formatMoney(amountOf(item[price], item.num))}${unit}`,
      quantity: `数量:${item.num ?? ''}${item.unitName ?? ''}`,
    })),
  }
}

const detailOf = (line: string) =>
  String(line) === '1' ? 'Order/OrderDetailByCar' : 'Order/OrderDetail'

/** Opens orders of the business line of their list, unless a row names its own: "1" is car material. */
export function useOpenOrder(line: string) {
  const { openWin } = usePage()
  preparePage(detailOf(line))
  return ({ id, orderBizType }: { id: number; orderBizType?: string | null }) =>
    openWin(detailOf(orderBizType ?? line), { orderListID: id })
}
