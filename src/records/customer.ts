import type { DeliveryAddressRecord } from './address'
import type { AttachRecord } from './attach'
import type { PoolCode } from './member'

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
 * A customer as its detail and its forms read it. A code travels with the text that stands for it, in a field of the same
 * name and `Name`. Times are time stamps.
 */
export interface CustomerRecord {
  id: number
  enpId: number
  fullName: string
  name?: string
  enFullName?: string
  /** The number in the master data, and who gave it: "01" a person. */
  mdmCode?: string
  mdmViewSource?: string
  /** "0" trader, "1" factory. */
  custType: string
  custTypeName: string
  /** "1": business may be done with the customer. */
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
  /** Somebody has claimed the customer; otherwise it lies in the pool. */
  hold: boolean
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
  holdTime: number | null
  deadLine: number | null
  developState: string

  region: string
  regionName: string
  kind: string
  kindName: string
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
  cityName?: string
  postCode?: string
  locations: string
  defAddr?: DeliveryAddressRecord | null
  contactDept?: string
  tel?: string
  faxNo?: string
  email?: string
  webSite?: string
  scope?: string
  regTime?: number | null
  regCapital?: string
  coveredArea?: string
  employees?: string
  licenseNo?: string
  regName?: string
  intro?: string
  coverArea?: string
  procurementMode?: string
  deliveryMode?: string
  inventoryOfDay?: string
  /** Of factories alone. */
  injeMachNum?: string
  extrMachSnum?: string
  extrMachDnum?: string
  category?: string
  purpose?: string
  lowPeakSeason?: string
  salesRate?: string
  downTrend?: string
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
  sapPlantNoName?: string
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

  /** Of customers in the pool: why they were given back last, and how often they have been. */
  rejReason?: string
  rejTotalCount?: number
}

/** What lists and searches show of a customer, and of one that belongs to nobody. */
export type CustomerRow = Pick<
  CustomerRecord,
  | 'id'
  | 'fullName'
  | 'deptId'
  | 'ownerName'
  | 'createTime'
  | 'approvalStatus'
  | 'developState'
  | 'custType'
>
export type PoolCustomerRow = Pick<
  CustomerRecord,
  'id' | 'fullName' | 'createTime' | 'rejReason' | 'rejTotalCount' | 'ownerId' | 'ownerName'
>
