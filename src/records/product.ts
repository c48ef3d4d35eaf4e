import type { Unit } from './units.ts'

/** A class that products are sorted into. */
export interface ProductCategory {
  id: number
  label: string
}

/** One decision about a product. */
export interface ProductReview {
  result: string
  auditor: string
  auditTime: number | null
  infoOrigin: string
}

/**
 * A product as its detail and its form read it. A code travels with the text that stands for it. Times are time stamps.
 */
export interface ProductRecord {
  id: number
  name: string
  /** The grade that the product is known by: no two products share one. */
  mark: string
  materialEnName?: string | null
  cnName?: string | null
  /** Spelt so by the server. */
  catagory: number | string
  categoryName: string
  unitCode: string
  unitName: string
  productPlace: string
  supplyId: number | string
  supplyName: string
  /** "1" dangerous, "0" not. */
  dangerousStr: string
  dangerType: string
  dangerTypeStr: string
  ciqCodeCode?: string | null
  ciqCodeCodeStr?: string | null
  colorCode?: string | null
  desc?: string | null
  imgUrls?: string[] | null
  useFlagStr: string
  /** The business line, by the code of its customer pool. */
  companyType: string
  resourceDeptId: number | string
  resourceDeptName: string
  resourceDeptPath: string

  /** The number in the master data, and who gave it: 1 a person. */
  mdmCode?: string | null
  mdmCodeFlag?: number | null
  supplement?: ProductAccounting | null

  ownerId: number
  ownerName: string
  creator: number
  creatorName: string
  createTime: number
  updater: number
  updaterName: string
  updateTime: number

  /** "0" in approval, "2" open: everything can be changed, "5" closed; any other state leaves a part of it open. */
  audited: string
  auditedStr: string
  /** What the reader may do about a product in approval; the last one lets them look on. */
  approveFlag: boolean
  refuseFlag: boolean
  recallFlag: boolean
  approvalInfos?: ProductReview[] | null
}

/** Accounting data. */
export interface ProductAccounting {
  priceMgrTypeStr?: string
  assessmentTypeStr?: string
  taxTypeStr?: string
  nsCodeStr?: string
  sapPlantNoStr?: string
  nMaterialClassStr?: string
  materialGroupCodeStr?: string
  materialTypeStr?: string
}

/** What lists and searches show of a product. */
export type ProductRow = Pick<ProductRecord, 'id' | 'mark' | 'useFlagStr'>

/** What both forms send. */
export interface SentProduct extends Pick<
  ProductRecord,
  | 'name'
  | 'mark'
  | 'catagory'
  | 'unitCode'
  | 'unitName'
  | 'productPlace'
  | 'supplyName'
  | 'dangerousStr'
  | 'dangerType'
  | 'companyType'
  | 'resourceDeptId'
  | 'resourceDeptPath'
  | 'desc'
> {
  supplierId: number | string
  colorCode: string
  /** The paths of the pictures, without their host. */
  imgUrls: string[]
  /** The chosen approver. */
  auditPerson?: string
}
export interface NewProduct extends SentProduct {
  useFlagStr: 0
}
export interface ChangedProduct extends SentProduct {
  id: number
  useFlagStr: string
  ciqCodeCode?: string | null
  /** The last change that the form knows. */
  updateTime: number
}

/** A product as it is offered to the lines of opportunities and orders. */
export interface OfferedProduct {
  id: number
  name: string
  mark: string
  /** In yuan, for one of its unit. */
  costPrice: number | null
  unitCode: string
  unitName: string
  /** The units that it may be sold in. */
  units: Unit[]
  /** Where a price list has it delivered to. */
  addressCode: string
  locations: string
  desc?: string | null
  sn: string
  /** Spelt so by the server. */
  standarUnit: string
  categoryName: string
  supplierId: number | string
  supplyName: string
  useFlagStr: string
}
