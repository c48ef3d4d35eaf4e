/** A product that a customer needs. */
export interface NewDemand {
  material: string
  qualityStandard: string
  /** Tons a month. */
  consumption: string
  inventoryOfDay: string
  deptId: number | string
}

/** A customer as its creation sends it. */
export interface NewCustomer {
  custType: string
  fullName: string
  enFullName: ''
  region: string
  type: ''
  nature: string
  scope: string
  /** yyyy-MM-dd */
  regTime: string
  regCapital: string
  coveredArea: string
  employees: string
  established: ''
  addressCode: string
  locations: string
  faxNo: string
  webSite: string
  inventoryOfDay: string
  trade: string
  kind: string
  procurementMode: string
  coverArea: string
  injeMachNum: string
  extrMachSnum: string
  extrMachDnum: string
  category: string
  purpose: string
  lowPeakSeason: string
  salesRate: string
  downTrend: string
  payMode: string
  deliveryMode: string
  deptId: number | string
  poolId: number | string
  intro: string
  addrs: object[]
  contactDept: string
  /** The ids of the qualification files, joined with ",". */
  credentials: string
  demands: NewDemand[]
  contact?: { enpId: ''; name: string; tel: string; email: string }
  /** 0 saves; "1" submits to the approver. */
  submitType?: 0 | '1'
  approver?: number | string
}
