// What lists and searches show of customers and contacts. Times are time stamps.

/** Fields that a list doesn't need are absent. */
export interface CustomerRow {
  id: number
  fullName: string
  deptId?: number
  ownerName?: string
  createTime?: number | null
  approvalStatus?: string
  developState?: string
  custType?: string
}

/** A customer that belongs to nobody. */
export interface PoolCustomerRow {
  id: number
  fullName: string
  createTime?: number | null
  /** Why it was given back last, and how often it has been. */
  rejReason?: string | null
  rejTotalCount?: number | null
  /** Who had it last. */
  ownerId?: number
  ownerName?: string
}

export interface ContactRow { id: number; name: string }
