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
  city: String,
  tel: String,
  faxNo: String,
  webSite: String,
  procurementMode: String,
  deliveryMode: String,
  intro: String,
}

/** Once the partner is approved, only what it lacks. */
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
    email: String,
  },
  Supplier: { supType: String, licenseNo: String },
}

export const changeableFields = (kind: PartnerKind): Record<string, Shape> => ({
  ...always,
  ...own[kind],
})
