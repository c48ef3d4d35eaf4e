// The lists that belong to a customer.
import { Footprints, Handshake, Package } from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { hasRight } from '@/core/rights'
import { isActive, usePartnerFacets } from '@/parts/partner/partnerFacets'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { CustomerRecord } from '@/records/customer'

/** The customer as its orders name it. */
export const orderContext = ({ id, fullName: CustomerName, enpId }: CustomerRecord) => ({
  id: String(id),
  CustomerName,
  enpId,
  code: 'customerId',
})

export function useCustomerFacets(id: string) {
  const { openWin } = usePage()
  const { contacts, orders, qualification } = usePartnerFacets('Customer')

  function openVisits({ custType, fullName, developState }: CustomerRecord) {
    const customer = { id, code: 'Customer', srcId: id, fullName, developState }
    openWin('VisitReport/VisitReport', {
      visitRepoutObj: { ...customer, pageName: 'customer' },
      Addcustomtype: custType === '0' ? 'trader' : 'factory',
    })
  }

  function openOpportunities({ fullName }: CustomerRecord) {
    const customer = { id, code: 'Customer', srcId: id, fullName }
    openWin('SalesOpportunity/SalesOpportunity', {
      goToOpportunity: { ...customer, pageName: 'customer' },
    })
  }

  return (customer: CustomerRecord): Choice[] => [
    contacts(customer),
    {
      text: '销售机会',
      icon: Handshake,
      shown: hasRight('seeOpportunities'),
      run: () => openOpportunities(customer),
    },
    ...(isActive(customer) ? [orders(customer, orderContext(customer))] : []),
    {
      text: '商品需求',
      icon: Package,
      run: () =>
        openWin('Demands/Demands', {
          gotoDemands: { id: Number(id), code: 'Customer', pageName: 'CustomerDetail' },
        }),
    },
    qualification(customer),
    { text: '拜访报告', icon: Footprints, run: () => openVisits(customer) },
  ]
}
