/** A member of staff. */
export interface MemberRecord {
  id: number
  name: string
  deptId: number
  deptName: string
  /** The department ids from the top of the company tree down to the member's own. */
  idPath: string
  /** The department centre that bounds who may take over the member's opportunities. */
  deptCenterId: number
  /** One of the commercial staff, who approve what the salespeople enter. */
  busiFlag: boolean
  secondarySector: string
  email: string
  mobile: string
}

/** A colleague as a form holds them: some know no more than the name, or not even that. */
export type NamedColleague = Partial<Pick<MemberRecord, 'deptName' | 'idPath'>> & {
  id: number | string
  name: string
  deptId?: number | string
}

/** A department of the company tree. */
export interface DeptNode {
  id: number
  name: string
  idPath: string
  code: string
  children?: DeptNode[] | null
}

/** The business line of a pool: car material, engineering material, or the third one, which every reader treats like engineering. */
export type PoolCode = 'pd' | 'proj' | 'jp'

export interface CustomerPool {
  id: number
  poolName: string
  code: PoolCode
}
