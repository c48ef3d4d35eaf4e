import type { PartnerRecord } from './partner'

export interface SupplierRecord extends PartnerRecord {
  /** "0" trader, "1" factory. */
  supType: string
  supTypeName: string
  /** What the incoming invoices are checked against. */
  serverCheckFlagName?: string
  receiptCheckFlagName?: string
}

/** What lists, searches and pickers show of a supplier. */
export type SupplierRow = Pick<
  SupplierRecord,
  'id' | 'enpId' | 'fullName' | 'ownerName' | 'poolName' | 'createTime' | 'enable'
>
