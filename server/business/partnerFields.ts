// What the forms of customers and suppliers may change.
import { factoryFields } from '../../src/records/customer.ts'
import type { Shape } from '../http.ts'
import type { OwnedKinds, PartnerKind } from '../kept.ts'
import { dayStamp } from '../time.ts'

/** At any time. */
const always = {
  region: String,
  scope: String,
  regTime: dayStamp,
  regCapital: String,
  coveredArea: String,
  employees: String,
  tel: String,
  faxNo: String,
  webSite: String,
  procurementMode: String,
  deliveryMode: String,
  intro: String,
}

/** Only as long as the partner is not approved. */
export const untilApproved = {
  resClass: String,
  nature: String,
  country: String,
  addressCode: String,
  locations: String,
  trade: String,
  payMode: String,
}

/** At any time, of one of the kinds. */
const own: { [Kind in PartnerKind]: { [Field in keyof OwnedKinds[Kind]]?: StringConstructor } } = {
  Customer: {
    custType: String,
    inventoryOfDay: String,
    kind: String,
    coverArea: String,
    ...Object.fromEntries(factoryFields.map(field => [field, String])),
    contactDept: String,
  },
  Supplier: { supType: String, city: String, licenseNo: String },
}

export const changeableFields = (kind: PartnerKind): Record<string, Shape> => ({
  ...always,
  ...own[kind],
})
