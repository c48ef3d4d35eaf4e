// What the details of a customer and of one in the pool have in common.
import { Building2, Phone } from 'lucide-vue-next'
import type { Ref } from 'vue'
import { usePage } from '@/core/page'
import { isAdmin, TeamRole } from '@/core/rights'
import type { CustomerRecord } from '@/records/customer'
import { kinds } from '@/records/kinds'

export function useCustomerParts(role: Ref<TeamRole | undefined>) {
  const { openWin, unopenPage } = usePage()
  return {
    /** What the header's card offers. */
    buttons: [
      { text: '电话', icon: Phone, run: () => unopenPage('电话') },
      { text: '工商', icon: Building2, run: () => unopenPage('工商') },
    ],
    /** Opens the delivery addresses, for all but those outside the team. */
    addressButton({ id: resourceId, enpId }: CustomerRecord, title?: string) {
      const customer = { resourceType: kinds.Customer.code, resourceId, enpId }
      const request = { PageName: 'CustomerDetail', FunName: '', title, ...customer }
      const mayOpen = isAdmin() || role.value !== TeamRole.outside
      return (
        mayOpen && {
          text: '编辑',
          run: () => openWin('Address/AddressList', { AddAddressObj: request }),
        }
      )
    },
  }
}
