// Opens the detail of a customer or a supplier from a row of a list.
import { usePage } from '@/core/page'
import type { CustomerRow } from '@/records/customer'
import type { SupplierRow } from '@/records/supplier'

export function useOpenPartner() {
  const { openWin } = usePage()
  return {
    /** The forms that add something to the customer read the row. */
    openCustomer(customer: CustomerRow) {
      const { id: CusID, fullName: CusName, approvalStatus } = customer
      openWin('Customer/CustomerDetail', { cusData: customer, CusID, CusName, approvalStatus })
    },
    openSupplier({ id: SupID, fullName: SupName }: SupplierRow) {
      openWin('Supplier/SupplierDetail', { SupID, SupName })
    },
  }
}
