import type { PartnerRecord } from './partner'

/** What only factories have. */
export const factoryFields = [
  'injeMachNum',
  'extrMachSnum',
  'extrMachDnum',
  'category',
  'purpose',
  'lowPeakSeason',
  'salesRate',
  'downTrend',
] as const
export type FactoryField = (typeof factoryFields)[number]

export interface CustomerRecord extends PartnerRecord, Partial<Record<FactoryField, string>> {
  /** "0" trader, "1" factory. */
  custType: string
  custTypeName: string
  /** Somebody has claimed the customer; otherwise it lies in the pool. */
  hold: boolean
  holdTime: number | null
  deadLine: number | null
  /** 0 while the customer is still being developed. */
  developState: number

  kind: string
  kindName: string
  contactDept?: string
  email?: string
  regName?: string
  coverArea?: string
  inventoryOfDay?: string
  sapPlantNoName?: string

  /** Of customers in the pool: why they were given back last, and how often they have been. */
  rejReason?: string
  rejTotalCount?: number
}

/** A customer in the pool, as its detail reads it. `nature` and `payMode` are texts here, and no codes. */
export interface PoolCustomerRecord extends CustomerRecord {
  typeName: string
  statusName: string
  /** The department whose people work with the pool. */
  poolDeptId?: number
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
  | 'enable'
  | 'developState'
  | 'custType'
>
export type PoolCustomerRow = Pick<
  CustomerRecord,
  'id' | 'fullName' | 'createTime' | 'rejReason' | 'rejTotalCount' | 'ownerId' | 'ownerName'
>
