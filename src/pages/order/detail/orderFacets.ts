// What belongs to an order: its applications, its opportunity, its pre-order, and its goods on the way.
import { FileClock, FilePenLine, FileX, Handshake, Truck } from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { TeamRole } from '@/core/rights'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { Address } from '@/platform/windows'
import { isSale, type OrderRecord } from '@/records/order'
import { useLinked } from './linked'
import type { OrderDetail } from './orderDetail'

/** Before an order has been approved, it is edited instead. */
const isOpen = ({ statusKey }: OrderRecord) => ['0', '1', '2'].includes(String(statusKey))

export function useOrderFacets({ kind, page, role, openWith }: OrderDetail) {
  const { noticeMsg, openWin } = usePage()
  const { openFirst, openOpportunity } = useLinked()
  const isForCars = kind === 'CarOrder'

  function openApplications(order: OrderRecord, address: Address, word: string) {
    // The states 0, 1 and 2 end here with a prompt that names the action by the given word; an
    // order in state 3, for example, goes on to the window.
    if (isOpen(order)) return noticeMsg.ShowPromptMsg(`该订单不能进行${word}申请操作！`)
    // The role is read at the click and not when the menu is built, so a role that has changed in
    // between counts. A plain member passes 0, everybody else 1.
    openWith(order, address, {
      orderState: order.statusKey,
      openModifyPage: page.applications,
      hasRight: role.value === TeamRole.member ? 0 : 1, // who only takes part applies for nothing
    })
  }

  function openPreOrder({ preOrderNo }: OrderRecord) {
    // One text serves two cases: the order names no pre-order, which is told without asking the
    // server, or the list comes back empty.
    const none = '该订单无相关预订单！'
    if (!preOrderNo) return noticeMsg.ShowPromptMsg(none)
    // The order holds only the number of the pre-order, while the window needs its id, so the list
    // is searched first. If several match, the first one is opened.
    return openFirst('preOrder/list', { preOrderNo }, none, id =>
      openWin('Order/OrderDetailByMold', { orderListIDByMold: id }),
    )
  }

  return (order: OrderRecord): Choice[] => {
    // An approvingParty that is missing turns into a text other than "0", so a sales order without
    // one still shows its goods on the way.
    const isApprovedInOffice = String(order.approvingParty) === '0'
    return [
      {
        text: '订单修改申请',
        icon: FilePenLine,
        run: () => openApplications(order, 'Order/OrderModify', '修改'),
      },
      {
        text: '订单作废申请',
        icon: FileX,
        run: () => openApplications(order, 'Order/OrderInvalid', '作废'),
      },
      {
        text: '销售机会',
        icon: Handshake,
        shown: isSale(order),
        // Without a chanceId the prompt comes up at once; with one, the server must still report a
        // linked opportunity before the window opens.
        run: () => openOpportunity(kind, order, '该订单无相关销售机会！'),
      },
      {
        text: '预订单',
        icon: FileClock,
        shown: isForCars && isSale(order),
        run: () => openPreOrder(order),
      },
      {
        text: '出库信息',
        icon: Truck,
        shown: isSale(order) && !isApprovedInOffice,
        run: () => openWith(order, 'Order/OutgoingInformationList'),
      },
    ]
  }
}
