/** The states of a pre-order, as filters offer them. */
export const preOrderStates = [
  { code: '0', name: '未转化' },
  { code: '1', name: '已转化' },
]

/** One product that a pre-order applies for. */
export interface PreOrderItem {
  id: number
  pMark: string
  price: number
  num: number
  unitName?: string | null
  /** Price times quantity. */
  amount?: number | null
  wareHouse?: string | null
  outLibraryMode?: string | null
  memo?: string | null
}

/** Material that a customer gets before it orders, mostly for a trial of its mould. */
export interface PreOrderRecord {
  id: number
  orderNo: string
  status: string
  statusKey: number
  /** The whole amount, as it is to be read. */
  amount: number | string
  currencyType: string
  currencyStr: string
  priceUnit: string
  orderType: string
  writeOffStatusStr: string
  applyDeptName: string
  applyName: string
  itemName: string
  /** "1": the customer fetches the goods itself. */
  deliveryModeKey: string
  deliveryModeStr: string
  selfPlace?: string
  deliveryAddress?: string
  isMoldStock: string
  trialMoldTimeStr: string
  customerName: string
  materialCostUnder: string
  freight: number | string
  freightUnder: string
  supplierName: string
  costCompensation: string
  createTime: number
  chanceId?: number | null
  delFlg?: string
  delFlgStr?: string
  items?: PreOrderItem[] | null
}
