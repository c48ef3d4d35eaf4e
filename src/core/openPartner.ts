// Opens the detail of a customer or a supplier from a row of a list.
import { setLocVal } from '@/platform/store'
import type { SupplierRecord } from '@/records/catalog'
import type { CustomerRow } from '@/records/customer'
import { handOver } from './handOff'
import { usePage } from './page'

export function useOpenPartner() {
  const { openWin } = usePage()
  return {
    /** The forms that add something to the customer read the row. */
    openCustomer(customer: CustomerRow) {
      const { id, fullName, approvalStatus } = customer
      handOver('cusData', customer)
      setLocVal('CusID', id)
      setLocVal('CusName', fullName)
      setLocVal('approvalStatus', approvalStatus)
      openWin('CustomerDetail', 'Customer/CustomerDetail')
    },
    openSupplier({ id, fullName }: SupplierRecord) {
      setLocVal('SupID', id)
      setLocVal('SupName', fullName)
      openWin('SupplierDetail', 'Supplier/SupplierDetail')
    },
  }
}
