// What can be done with a customer, and by whom.
import {
  ArrowRightLeft,
  ClipboardList,
  Handshake,
  Lock,
  LockOpen,
  PackagePlus,
  Trash2,
  Undo2,
  UserRoundPlus,
  Waves,
} from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { hasRight, isAdmin, isMe, TeamRole } from '@/core/rights'
import type { RecordDetail } from '@/parts/detail/recordDetail'
import { usePartnerActions } from '@/parts/partner/partnerActions'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { CustomerRecord } from '@/records/customer'
import { contactContext, isActive } from './customerFacets'

export const inApproval = ({ approvalViewStatus }: CustomerRecord) => approvalViewStatus === '2'

interface Panels {
  chooseType: () => void
  chooseReason: () => void
}

export function useCustomerMenu(
  detail: RecordDetail<CustomerRecord>,
  { chooseType, chooseReason }: Panels,
) {
  const { openWin } = usePage()
  const { id, role } = detail
  const action = usePartnerActions('customer', detail)

  const addOrder = ({ fullName: CustomerName, enpId }: CustomerRecord) =>
    openWin('Order/AddOrder', {
      goToOrderList: { id, CustomerName, enpId, code: 'customerId' },
    })
  const transfer = ({ id: custId, fullName, ownerId, ownerName }: CustomerRecord) =>
    openWin('ChooseWorkmate', {
      ownerObj: { custId, fullName, ownerId, ownerName, source: 'customer' },
    })

  return (customer: CustomerRecord): Choice[] => {
    const { custPool, locked, ownerId } = customer
    const active = isActive(customer)
    const pending = inApproval(customer)
    const isOwner = role.value === TeamRole.owner
    const mayLock = active && isOwner && hasRight('lockCustomer')
    const mayReturn = active && hasRight('returnCustomer')
    return [
      {
        text: '新建联系人',
        icon: UserRoundPlus,
        run: () => openWin('Contact/AddContact', { addContactObj: contactContext(customer) }),
      },
      {
        text: '新建销售机会',
        icon: Handshake,
        shown: hasRight('addOpportunity'),
        run: chooseType,
      },
      {
        text: '新建订单',
        icon: ClipboardList,
        shown: active && custPool?.code === 'proj' && hasRight('addOrder'),
        run: () => addOrder(customer),
      },
      {
        text: '新建商品需求',
        icon: PackagePlus,
        run: () => openWin('Demands/AddDemand', { cusData: customer }),
      },
      {
        text: '转移给其他人',
        icon: ArrowRightLeft,
        shown: active && isOwner && hasRight('transferCustomer'),
        run: () => transfer(customer),
      },
      {
        text: '解锁',
        icon: LockOpen,
        shown: mayLock && locked === '1',
        run: action('解锁', '您确定解锁此客户吗？'),
      },
      {
        text: '锁定',
        icon: Lock,
        shown: mayLock && locked === '0',
        run: action('锁定', '确定锁定客户吗？锁定后不可编辑或删除。'),
      },
      {
        text: '撤回',
        icon: Undo2,
        shown: pending && isOwner && hasRight('withdrawCustomer'),
        run: action('撤回', '您确定撤回此客户吗？'),
      },
      {
        text: '删除',
        icon: Trash2,
        shown: !pending && isOwner && hasRight('deleteCustomer') && locked === '0',
        run: action('删除', '您确定删除此客户吗？'),
      },
      {
        text: '退回公海池',
        icon: Waves,
        shown: mayReturn && (isAdmin() || isMe(ownerId)),
        run: chooseReason,
      },
    ]
  }
}
