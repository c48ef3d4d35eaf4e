// Customers and suppliers as their creation sends them.
import type { AddressDraft } from './address'
import type { FactoryField } from './customer'

export interface NewPartner {
  fullName: string
  enFullName: ''
  region: string
  nature: string
  scope: string
  /** yyyy-MM-dd */
  regTime: string
  regCapital: string
  coveredArea: string
  employees: string
  /** Only once it has been chosen. */
  country?: string
  addressCode: string
  city?: string
  locations: string
  faxNo: string
  webSite: string
  trade: string
  procurementMode: string
  payMode: string
  deliveryMode: string
  deptId: number | string
  poolId: number | string
  intro: string
  addrs: AddressDraft[]
  /** The ids of the qualification files, joined with ",". */
  credentials: string
  /** 0 saves; "1" submits to the approver. */
  submitType?: 0 | '1'
  approver?: number | string
}

/** A product that a customer needs. */
export interface NewDemand {
  material: string
  qualityStandard: string
  /** Tons a month. */
  consumption: string
  inventoryOfDay: string
  deptId: number | string
}

export interface NewCustomer extends NewPartner, Record<FactoryField, string> {
  custType: string
  resClass?: string
  type: ''
  established: ''
  inventoryOfDay: string
  kind: string
  coverArea: string
  contactDept: string
  demands: NewDemand[]
  contact?: { enpId: ''; name: string; tel: string; email: string }
}

export interface NewSupplier extends NewPartner {
  supType: string
  resClass: string
  tel: string
  licenseNo: string
}
