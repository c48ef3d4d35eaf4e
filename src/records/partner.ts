// Customers and suppliers: the companies that business is done with.
import type { DeliveryAddressRecord } from './address'
import type { AttachRecord } from './attach'
import type { PoolCode } from './member'

/** What tells the two kinds apart. `path` stands for them in service paths, `type` is the field that keeps a trader apart from a factory. */
export const partners = {
  Customer: {
    path: 'customer',
    type: 'custType',
    word: '客户',
    thisOne: '此客户',
    address: '收货地址',
  },
  Supplier: {
    path: 'supplier',
    type: 'supType',
    word: '供应商',
    thisOne: '该供应商',
    address: '交提货地址',
  },
} as const

export type PartnerKind = keyof typeof partners

/** The registered data. */
export const settledByApproval = [
  'fullName',
  'resClass',
  'nature',
  'country',
  'addressCode',
  'locations',
  'trade',
  'payMode',
] as const

/** An approval fixes the registered data, but for what nobody has chosen. A province goes with its country. */
export const staysOpen = (partner: object, field: string): boolean =>
  !(partner as Record<string, unknown>)[field] ||
  (field === 'addressCode' && staysOpen(partner, 'country'))

/** One step of an approval; the status "2" is a rejection. */
export interface AuditEntry {
  status?: string
  statusStr: string
  opinion?: string
  auditerName: string
  updateTime: number | null
  bizTypeStr: string
}

/**
 * A partner as its detail and its forms read it. A code travels with the text that stands for it, in a field of the same
 * name and `Name`. Times are time stamps.
 */
export interface PartnerRecord {
  id: number
  enpId: number
  fullName: string
  name?: string
  enFullName?: string
  /** The number in the master data, and who gave it: "01" a person. */
  mdmCode?: string
  mdmViewSource?: string
  /** "1": business may be done with the partner. */
  enable: string
  enableName: string
  /** "1" new, "2" in approval, "3" rejected, "4" approved. */
  approvalStatus: string
  /** What that means for the forms: "1" open, "2" in approval, "4" the registered data is fixed. */
  approvalViewStatus: string
  approvalViewStatusName: string
  approver?: number | string
  approverName?: string
  audits?: AuditEntry[]
  locked: '0' | '1'
  delFlag?: '0' | '1'
  delFlagName?: string
  poolId: number
  poolName: string
  custPool?: { code: PoolCode; deptId: number } | null
  deptId: number
  deptName: string
  ownerId: number
  ownerName: string
  creatorName: string
  updaterName: string
  createTime: number
  updateTime: number

  region: string
  regionName: string
  resClass: string
  resClassName: string
  nature: string
  natureName: string
  trade: string
  tradeName: string
  payMode: string
  payModeName: string
  country: string
  countryName: string
  /** The code of a Chinese province, or the name of one elsewhere. */
  addressCode: string
  city?: string
  cityName?: string
  postCode?: string
  locations: string
  defAddr?: DeliveryAddressRecord | null
  tel?: string
  faxNo?: string
  webSite?: string
  scope?: string
  regTime?: number | null
  regCapital?: string
  coveredArea?: string
  employees?: string
  licenseNo?: string
  intro?: string
  procurementMode?: string
  deliveryMode?: string
  /** The ids of the qualification files, joined with ",", and the files. */
  credentials?: string
  credentialsList?: AttachRecord[]

  /** Accounting data. */
  nsCode?: string
  nsCodeName?: string
  payConditionName?: string
  inationTradeClauseName?: string
  monetaryCurrencyName?: string
  supplyChainStatusName?: string
  languageName?: string
  sapSalesPurchaseNoName?: string
  sapAccountGroup?: string
  sapAccountGroupName?: string
  /** The identity card of the legal representative. */
  cardNo?: string
  tolvarenOwnedFlag?: string
  tolvarenOwnedFlagName?: string
  mergeRptFlag?: string
  mergeRptFlagName?: string
  groupNoName?: string
}
