// What can be done with an order for engineering material, and by whom.
import { Copy, History, Trash2, Undo2 } from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { hasRight, isMe, owns, TeamRole } from '@/core/rights'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { OrderRecord } from '@/records/order'
import type { CurrencyRate } from '@/records/orderForm'
import type { Right } from '@/records/rights'
import { ratesCall, withTexts } from '../form/orderChoices'
import { takeRate } from '../form/orderHead'
import { originFeeds } from '../origins'
import { isOwnDraft } from '../ownDraft'
import { copyOf } from './orderCopy'
import type { OrderDetail } from './orderDetail'

export function useOrderMenu({ id, openWith, reloadSoon, role }: OrderDetail) {
  const { ask, closeWin, openWin, send } = usePage()

  /** The copy is one of the order as it is by now, with the rate of today. It opens at once, to be changed. */
  async function copy() {
    const loading = '正在复制订单中...'
    const order = await ask<OrderRecord>(['GET', path`order/${id}`], { loading })
    if (!order) return
    const rates = await ask<CurrencyRate[] | null>(ratesCall, { loading })
    if (!rates) return
    const draft = copyOf(order.data)
    takeRate(draft, withTexts(rates.data, ['code']))
    const reply = await send({
      request: ['POST', 'engineerOrder/copy', draft],
      creates: true,
      loading,
      done: '复制订单成功',
      changes: ['Orders'],
      calls: originFeeds,
    })
    if (!reply) return
    const isOpen = openWin('Order/EditOrder', { orderListID: reply.message })
    // Whoever has gone on from the order finds it again on the way back.
    if (isOpen) closeWin()
  }
  const recall = () =>
    send({
      question: '是否撤回该订单',
      request: ['GET', path`engineerOrder/reCall/${id}`],
      loading: '正在撤回中...',
      done: '撤回成功！',
      refused: reloadSoon,
      changes: ['Orders'],
      leaves: true,
    })
  const remove = () =>
    send({
      question: '您确定删除此订单吗？',
      request: ['POST', 'order/delete', { orderId: Number(id), srcType: 'Orders' }],
      loading: '正在删除中...',
      done: '删除成功！',
      refused: reloadSoon,
      changes: ['Orders'],
      leaves: true,
    })

  return (order: OrderRecord): Choice[] => {
    // Whoever may do nothing else has no menu for the history either.
    if (!(['copyOrder', 'deleteOrder', 'transferOrder'] as const).some(hasRight)) return []
    const status = String(order.statusKey)
    const isInAccounting = String(order.approvingParty) !== '0'
    const may = (right: Right) => hasRight('everything') || hasRight(right)
    const disposes = owns(order) || (role.value === TeamRole.editor && isOwnDraft(order))
    return [
      {
        text: '复制订单',
        icon: Copy,
        shown: may('copyOrder'),
        run: copy,
      },
      {
        text: '历史记录',
        icon: History,
        shown: isInAccounting,
        run: () => openWith(order, 'Order/HistoryByOrderList'),
      },
      {
        text: '撤回',
        icon: Undo2,
        shown: hasRight('everything') && status === '1' && isInAccounting,
        run: recall,
      },
      {
        text: '删除',
        icon: Trash2,
        shown: may('deleteOrder') && disposes && ['0', '2', '4'].includes(status),
        run: remove,
      },
    ]
  }
}

/** An approved order is edited by its business person alone, a draft also by those who may change the order. */
export function mayEdit(order: OrderRecord, role?: TeamRole) {
  const status = String(order.statusKey)
  if (!['0', '3'].includes(status)) return false
  if (!hasRight('editOrder') && !hasRight('everything')) return false
  const maintains = role === TeamRole.owner || role === TeamRole.editor
  return isMe(order.businessId) || (status === '0' && maintains)
}
