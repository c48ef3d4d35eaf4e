// What can be done with a customer, and by whom.
import {
  ArrowRightLeft,
  ClipboardList,
  Handshake,
  PackagePlus,
  UserRoundPlus,
  Waves,
} from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { hasRight, isAdmin, isMe, TeamRole } from '@/core/rights'
import type { RecordDetail } from '@/parts/detail/recordDetail'
import { usePartnerActions } from '@/parts/partner/partnerActions'
import { contactContext, isActive } from '@/parts/partner/partnerFacets'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { CustomerRecord } from '@/records/customer'
import { orderContext } from './customerFacets'

/**
 * The menu only triggers these two; the panels themselves belong to the caller, which passes in
 * how to open them.
 */
interface Panels {
  chooseType: () => void
  chooseReason: () => void
}

/**
 * Helpers are set up once, and the returned function works out the choices anew on each call, so
 * role and rights are read as they are at that moment. Entries that the user may not use mostly
 * stay in the list with shown set to false.
 */
export function useCustomerMenu(
  detail: RecordDetail<CustomerRecord>,
  { chooseType, chooseReason }: Panels,
) {
  const { openWin } = usePage()
  const actions = usePartnerActions('Customer', detail)

  // The target window gets the customer's id under the name custId, together with the present
  // owner.
  const transfer = ({ id: custId, fullName, ownerId, ownerName }: CustomerRecord) =>
    openWin('ChooseWorkmate', {
      ownerObj: { custId, fullName, ownerId, ownerName, source: 'customer' },
    })

  return (customer: CustomerRecord): Choice[] => {
    // The pool can be missing: the optional access below then gives undefined, which is not
    // 'proj', and the order entry stays hidden.
    const { custPool, ownerId } = customer
    // These four are ready-made choices for this customer; lock and unlock are added only while it
    // is active, withdraw and remove in either case.
    const { unlock, lock, withdraw, remove } = actions(customer)
    const active = isActive(customer)
    // Transfer goes by the role in the team, while returning to the pool compares ownerId with the
    // user, so the two checks are not interchangeable.
    const isOwner = detail.role.value === TeamRole.owner
    const mayAdd = detail.role.value !== TeamRole.outside
    // Necessary but not enough: the entry below also wants an administrator or the owner, so a
    // colleague who has the right alone doesn't see it.
    const mayReturn = active && hasRight('returnCustomer')
    return [
      {
        text: '新建联系人',
        icon: UserRoundPlus,
        shown: mayAdd,
        run: () =>
          openWin('Contact/AddContact', { addContactObj: contactContext('Customer', customer) }),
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
        run: () => openWin('Order/AddOrder', { goToOrderList: orderContext(customer) }),
      },
      {
        text: '新建商品需求',
        icon: PackagePlus,
        shown: mayAdd,
        // Hands over the whole record, unlike the contact and order entries, which pass a reduced
        // context.
        run: () => openWin('Demands/AddDemand', { cusData: customer }),
      },
      {
        text: '转移给其他人',
        icon: ArrowRightLeft,
        shown: active && isOwner && hasRight('transferCustomer'),
        run: () => transfer(customer),
      },
      ...(active ? [unlock, lock] : []),
      withdraw,
      remove,
      {
        text: '退回公海池',
        icon: Waves,
        shown: mayReturn && (isAdmin() || isMe(ownerId)),
        run: chooseReason,
      },
    ]
  }
}
