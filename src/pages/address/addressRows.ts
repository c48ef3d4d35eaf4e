/*
 * Lists the inputs for an address draft in order, each tied to an AddressDraft field by name.
 */
import type { FormRow } from '@/parts/form/forms'
import type { AddressDraft } from '@/records/address'

export const addressRows: FormRow<AddressDraft>[] = [
  { label: '省份、市、区', field: 'addressCode', kind: 'region' },
  { label: '地址', field: 'locations', star: true },
  { label: '默认地址', field: 'def', kind: 'switch' },
]
