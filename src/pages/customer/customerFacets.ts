// The lists that belong to a customer.
import { Footprints, Handshake } from 'lucide-vue-next'
import { usePage } from '@/core/page'
import { hasRight } from '@/core/rights'
import type { RecordDetail } from '@/parts/detail/recordDetail'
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

/**
 * The page and partner helpers are set up once, and the returned function builds the choices for
 * whichever customer it is given. The id comes from the detail, not from that customer.
 */
export function useCustomerFacets({ id, role }: RecordDetail<CustomerRecord>) {
  const { openWin } = usePage()
  const { contacts, demands, orders, qualification } = usePartnerFacets('Customer', role)

  // Only custType '0' opens the report as a trader; every other value, a missing one included,
  // counts as a factory.
  function openVisits({ custType, fullName, developState }: CustomerRecord) {
    const customer = { id, code: 'Customer', srcId: id, fullName, developState }
    openWin('VisitReport/VisitReport', {
      visitRepoutObj: { ...customer, pageName: 'customer' },
      Addcustomtype: custType === '0' ? 'trader' : 'factory',
    })
  }

  // An inactive customer has no orders entry in the list at all, whereas the opportunities entry
  // is always there and carries its right in shown.
  return (customer: CustomerRecord): Choice[] => [
    contacts(customer),
    {
      text: '销售机会',
      icon: Handshake,
      shown: hasRight('seeOpportunities'),
      // The same id travels as both id and srcId, with code naming the kind of record it belongs
      // to.
      run: () =>
        openWin('SalesOpportunity/SalesOpportunity', {
          goToOpportunity: { pageName: 'customer', id, code: 'Customer', srcId: id },
        }),
    },
    ...(isActive(customer) ? [orders(customer, orderContext(customer))] : []),
    demands(customer),
    qualification(customer),
    { text: '拜访报告', icon: Footprints, run: () => openVisits(customer) },
  ]
}
