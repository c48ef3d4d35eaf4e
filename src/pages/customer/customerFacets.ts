// The lists that belong to a customer.
import {
  BadgeCheck,
  ClipboardList,
  Footprints,
  Handshake,
  Package,
  UserRound,
} from 'lucide-vue-next'
import type { ContactContext } from '@/core/handOff'
import { usePage } from '@/core/page'
import { hasRight, me } from '@/core/rights'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { CustomerRecord } from '@/records/customer'

/** Business may be done with the customer. */
export const isActive = ({ enable }: CustomerRecord) => enable === '1'

export function contactContext({ id, fullName }: CustomerRecord): ContactContext {
  const { deptName, deptId } = me()
  const customer = { code: 'Customer', id, resourceType: 'Customer', enpId: id, fullName }
  return { ...customer, pageName: 'CustomerDetail', deptName, deptId }
}

export function useCustomerFacets(id: string) {
  const { openWin } = usePage()

  function openOrders({ custPool, fullName: CustomerName, enpId, enable }: CustomerRecord) {
    openWin('Order/OrderList', {
      goToOrderList: { id, CustomerName, enpId, code: 'customerId', isEnable: enable },
      openOrderType: custPool?.code === 'pd' ? '1' : '2',
    })
  }
  function openVisits({ custType, fullName, developState }: CustomerRecord) {
    const customer = { id, code: 'Customer', srcId: id, fullName, developState }
    openWin('VisitReport/VisitReport', {
      visitRepoutObj: { ...customer, pageName: 'customer' },
      Addcustomtype: custType === '0' ? 'trader' : 'factory',
    })
  }

  return (customer: CustomerRecord): Choice[] => [
    {
      text: '联系人',
      icon: UserRound,
      run: () => openWin('Contact/Contact', { ContactObj: contactContext(customer) }),
    },
    {
      text: '销售机会',
      icon: Handshake,
      shown: hasRight('seeOpportunities'),
      run: () =>
        openWin('SalesOpportunity/SalesOpportunity', {
          goToOpportunity: { pageName: 'customer', id, code: 'Customer', srcId: id },
        }),
    },
    {
      text: '订单',
      icon: ClipboardList,
      shown: isActive(customer) && hasRight('seeOrders'),
      run: () => openOrders(customer),
    },
    {
      text: '商品需求',
      icon: Package,
      run: () =>
        openWin('Demands/Demands', {
          gotoDemands: { id: Number(id), code: 'Customer', pageName: 'CustomerDetail' },
        }),
    },
    {
      text: '公司资质',
      icon: BadgeCheck,
      shown: isActive(customer),
      run: () =>
        openWin(
          'Customer/Qualification',
          { getAptitude: { id, PageName: 'CustomerDetail' } },
          'aptitude',
        ),
    },
    { text: '拜访报告', icon: Footprints, run: () => openVisits(customer) },
  ]
}
