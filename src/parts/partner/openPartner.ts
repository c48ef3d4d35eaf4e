// Opens the detail of a customer or a supplier from a row of a list.
import { usePage } from '@/core/page'
import type { CustomerRow } from '@/records/customer'
import type { SupplierRow } from '@/records/supplier'

export function useOpenPartner() {
  const { openWin } = usePage()
  return {
    /** The forms that add something to the customer read the row. */
    openCustomer(customer: CustomerRow) {
      openWin('Customer/CustomerDetail', { cusData: customer, CusID: customer.id })
    },
    openSupplier({ id }: SupplierRow) {
      openWin('Supplier/SupplierDetail', { SupID: id })
    },
  }
}
