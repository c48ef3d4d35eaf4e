// Sales opportunities: what may be sold to a customer, and how far that has come.
import type { Unit } from './units.ts'

/** A business line. */
export interface ServiceType {
  code: number
  name: string
  /** The kind of department that sells it. */
  deptType: '1' | '2'
  /** What stands for it in the path of its stages. */
  path: string
  /** The code of the stage in which the deal is won. */
  lastStage: number
  /** The win rates of its stages in their order; those of car material come from the server. */
  rates?: number[]
}

export const serviceTypes: ServiceType[] = [
  { code: 1, name: '汽车料', deptType: '1', path: 'carService', lastStage: 5 },
  {
    code: 2,
    name: '工程（通用料）',
    deptType: '2',
    path: 'engineeringCommService',
    lastStage: 5,
    rates: [10, 30, 65, 90, 100],
  },
  {
    code: 3,
    name: '工程（专用料）',
    deptType: '2',
    path: 'engineeringSpecialService',
    lastStage: 7,
    rates: [20, 30, 35, 60, 70, 90, 100],
  },
]

/** Codes travel as numbers and as texts. */
export const serviceType = (code: unknown) =>
  serviceTypes.find(type => type.code === Number(code)) ?? serviceTypes[0]
export const isForCars = ({ serviceTypeCode }: { serviceTypeCode?: number | string }) =>
  Number(serviceTypeCode) === 1

export interface ChanceSubStage {
  code: number
  name: string
  rate: number
  /** 1 done, 0 open; it is sent as a text. */
  stageStatus: number | string
}

/** A step on the way to the order; `rate` is the chance of winning, in percent. */
export interface ChanceStage {
  code: number
  name: string
  rate: number
  /** Car material has none. */
  subChanceStages?: ChanceSubStage[] | null
}

/** Why a deal was lost. */
export const lossReasons = [
  { code: 1, desc: '价格原因' },
  { code: 2, desc: '质量原因' },
  { code: 3, desc: '客户关系原因' },
  { code: 4, desc: '其他' },
]

/** What only opportunities for car material have. */
export interface CarFields {
  carId?: number | string
  carName?: string
  massProdTime?: string
  monthlyOutput?: number
  projectCycle?: number
  placeOrigin?: string
  /** The car maker, by its code. */
  machineFactory?: string
  machineFactoryName?: string
  projectType?: string
  projectTypeName?: string
  component?: string
  /** Kilograms of the part in one car. */
  compWeight?: number | string
  standard?: string
  opponentName?: string
  priceId?: number | string
  priceName?: string
}

/** An opportunity as its detail and its forms read it. Times are texts. */
export interface ChanceRecord extends CarFields {
  id: number
  serviceTypeCode: number
  serviceTypeName: string
  /** The customer's id, and its enterprise id. */
  enpId: number
  enterpId: number
  fullName: string
  purchaseAmount: number | string | null
  stage?: ChanceStage | null
  endOrderTime?: string | null

  /** 1 lost, and in which stage, why and how. */
  closeFlag: number
  closeStage?: string
  closeReson?: string
  closeDesc?: string
  lockStatus: number
  delFlag?: string
  delFlagName?: string

  ownerId: number
  ownerName: string
  deptId: number | string
  deptName: string
  /** The department centre whose members may join the team or take over. */
  deptCenterId: number
  memo?: string
  stageUpdTime: string
  creator: number
  creatorName: string
  createTime: string
  updater: number
  updaterName: string
  updateTime: string
}

/** What the list shows of an opportunity. */
export interface ChanceRow extends Pick<
  ChanceRecord,
  'id' | 'purchaseAmount' | 'fullName' | 'closeFlag'
> {
  chancestageName: string | null
}

/** A stage that the list can be narrowed to. */
export interface StageEntry {
  code: string
  countName: string
}

/** A product that an opportunity is about, as the forms make it. What has been typed is a text. */
export interface ChanceItem {
  type: number | string
  productId: number | string
  productName: string
  addressCode: string
  /** Where car material is delivered to. */
  locations: string
  costPrice: number
  salePrice: number | string
  quantity: number | string
  productUnitCode: string
  /** The units that the quantity may be counted in. */
  units: Unit[]
  desc: string
  memo: string
  saleAmount: number | string
}

/** The same as it is kept. */
export interface StoredChanceItem extends ChanceItem {
  id: number
  productUnitName: string
  creator: number
}

/** An application for material that a customer wants to try in its mould. Times are time stamps. */
export interface TrialMoldRecord {
  id: number
  moldName: string
  /** "待审阅", "已审阅" or "已驳回". */
  status: string
  totalAmount: number
  deptName: string
  proposerName: string
  projectName: string
  /** "自提": the customer fetches the material at `selfPlace`; otherwise it is brought there. */
  logisticsModeName: string
  selfPlace: string
  currencyName: string
  mouldMaterFlag: string
  tmTime: number | null
  customerName: string
  materialFee: number | string
  materCostBearerName: string
  freight: number | string
  freightBearerName: string
  materSupplierName: string
  costCompensation: string
  createTime: number
  moldMemo: string
  items?: TrialMoldItem[] | null
  approver: number
  approverName: string
  approverTime: number | null
  refuseReson?: string | null
}

export interface TrialMoldItem {
  productMark: string
  locations: string
  salePrice: number
  num: number
  productUnitName: string
  saleAmount: number
  wareHouse: string
  outgoingMode?: { desc: string } | null
  itemMemo: string
}

/** What the list shows of an application. */
export type TrialMoldRow = Pick<
  TrialMoldRecord,
  'id' | 'moldName' | 'status' | 'proposerName' | 'projectName' | 'totalAmount'
>
