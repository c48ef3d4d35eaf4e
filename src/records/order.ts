// Orders of both business lines: car material and engineering material. Times are time stamps.
import { amountOf, sumOf } from './money.ts'
import type { Unit } from './units.ts'

/** What tells a sales order, "0", from a purchase order. */
export const orderKinds = {
  sale: {
    code: '0',
    name: '销售订单',
    deal: '销售',
    owner: '销售组',
    partner: '客户',
    company: '卖方公司',
    address: '送货地址',
    price: 'salePrice',
  },
  purchase: {
    code: '1',
    name: '采购订单',
    deal: '采购',
    owner: '采购组',
    partner: '供应商',
    company: '买方公司',
    address: '交提货地址',
    price: 'purchasePrice',
  },
} as const

export const isSale = ({ typeKey }: { typeKey: string | number }) => String(typeKey) === '0'
export const orderKind = (order: { typeKey: string | number }) =>
  isSale(order) ? orderKinds.sale : orderKinds.purchase

/** The states of an order, as filters offer them. */
export const orderStates = [
  { code: '0', name: '待提交' },
  { code: '1', name: '审批中' },
  { code: '3', name: '审批通过' },
  { code: '2', name: '驳回' },
  { code: '6', name: '变更中' },
  { code: '5', name: '作废中' },
  { code: '4', name: '已作废' },
]

/** Any other business line than "1" is engineering material. */
export const businessLine = (code: string) => (String(code) === '1' ? '汽车料' : '工程料')

/** One product of an order. */
export interface OrderItem {
  id: number
  productId: number
  pName: string
  /** The grade that the product is known by. */
  pMark: string
  productCategory?: string | null
  num: number
  unitName?: string | null
  unitCode?: string
  /** The units that it may be counted in. */
  units?: Unit[] | null
  standardUnit?: string | null
  costPrice?: number | string | null
  salePrice?: number | null
  purchasePrice?: number | null
  /** Price times quantity, where the server has reckoned it already. */
  saleCountPrice?: number | string | null
  purchaseCountPrice?: number | string | null
  cashAdvance?: number | string | null
  goodsSn?: string | null
  discount?: number | string | null
  supplierId?: number | null
  supplierName?: string | null
  /** Who approves the line: the code of a profit centre's approver, and the name. */
  auditer?: string | null
  auditerName?: string | null
  itemProfitCenter?: string | null
  itemProfitCenterStr?: string | null
  wareHouse?: string | null
  goodSourceRegionKey?: string | null
  goodSourceRegionValue?: string | null
  memo?: string | null

  /** Car material that is bought: what each company of the group pays, and in which currency. */
  hkPurchasePrice?: number | null
  hkCurrencyStr?: string | null
  bjPurchasePrice?: number | null
  bjCurrencyStr?: string | null
  shPurchasePrice?: number | null
  shCurrencyStr?: string | null
  tariffRate?: string | null
  packingStr?: string | null
  /** Where car material is delivered to. */
  locations?: string | null
}

/** An order as its detail and its forms read it. A code travels with the text that stands for it. */
export interface OrderRecord {
  id: number
  no: string
  typeKey: string
  typeValue: string
  statusKey: string
  statusValue: string
  /** "1" car material, "2" engineering material. */
  orderBizType: string
  orderBizTypeStr: string
  /** "0": approved in the office workflow, otherwise in the accounting system. */
  approvingParty: string
  delFlg?: string
  delFlgStr?: string

  ownerId: number
  ownerName: string
  /** One of the commercial staff, who looks after the order. */
  businessId: number | null
  businessName: string
  /** Who has written the order, maybe for a colleague. */
  creator: number
  createName: string
  deptId: number
  deptName: string
  deptCenterId: number
  createTime: number
  updateTime: number
  orderTime: number

  /** The customer of a sales order, the supplier of a purchase order. */
  fullName: string
  customerId?: number
  supplierId?: number
  enpId?: number
  chanceId?: number | null
  preOrderNo?: string | null
  priceListId?: number | null
  priceListName?: string

  currencyKey: string
  currencyValue: string
  exchangeRate: number | string
  /** The whole amount in the currency of the order, as it is to be read. */
  countPrice: number | string
  /** The same as a number; the detail of a car order has it in yuan. */
  priceAndCost: number
  priceUnit: string

  creditedKey: string
  creditedValue: string
  creditConditions?: string | null
  advanceCharge?: number | null
  paymentTermsStr?: string
  paymentTermsValue?: string
  payModeKey?: string
  payModeValue?: string
  settlementMode?: string
  paymentDueDate?: number | null
  tradeClauseKey: string
  tradeClauseValue: string
  tradeTypeStr?: string
  orderCategoryValue?: string
  sellerCompanyKey?: string
  sellCompanyValue?: string
  buyerCompanyKey?: string
  buyerCompanyValue?: string
  profitCenterStr?: string
  proviceKey?: string
  saleRegionKey?: string
  goodSourceRegionKey?: string
  profit?: number | string

  sapOrderNo?: string
  sapSalesNo?: string
  sapContactNO?: string
  supplierOrderNo?: string
  invoiceNo?: string
  billingDate?: number | null
  sendTicketDate?: number | null

  /** "1": the customer fetches the goods itself. */
  deliveryModeKey: string
  deliveryModeValue: string
  deliveryTime?: number | null
  selfPlace?: string
  deliveryAddress?: string
  deliveryAddressStr?: string
  takeDeliveryAddress?: string
  deliveryCost?: number | string
  expressNo?: string
  destinationPort?: string
  producingArea?: string
  startPlace?: string
  etd?: number | null
  eta?: number | null

  memo?: string
  opinion?: string | null
  applyTime?: number | null
  items?: OrderItem[] | null
}

/** What lists show of an order. */
export type OrderRow = Pick<
  OrderRecord,
  | 'id'
  | 'no'
  | 'typeKey'
  | 'ownerName'
  | 'statusKey'
  | 'statusValue'
  | 'fullName'
  | 'priceAndCost'
  | 'priceUnit'
  | 'orderBizType'
> & {
  items?: Pick<OrderItem, 'id' | 'pMark' | 'salePrice' | 'purchasePrice' | 'num' | 'unitName'>[]
}

/** The sum of the orders of a list in one currency. */
export interface CurrencyTotal {
  amount: number
  priceUnit: string
}

/** What is kept of an order for the forms that are opened from its detail. */
export type OrderVoidSource = Pick<OrderRecord, 'ownerName' | 'ownerId' | 'id' | 'no'> & {
  orderType: string
}

/** A former state of an order. */
export interface OrderLogEntry {
  id: number
  no: string
  createTime: number
}

/** An application to change or to cancel an order, as lists show it; "2" is refused, "3" approved. */
export interface OrderApplicationRow {
  id: number
  no: string
  createTime: number
  applyStatus: string
  statusValue: string
}

/** The order as the applicant wants it. */
export interface OrderModification extends OrderRecord {
  applyNo: string
  invalidReason: string
  applyResult: string
}

export interface OrderCancellation {
  id: number
  no: string
  typeKey: string
  ownerName: string
  deptName: string
  invalidReason: string
  businessName: string
  statusKey: string
  statusValue: string
  opinion?: string | null
  applyTime?: number | null
}

type Priced = Pick<OrderItem, 'salePrice' | 'purchasePrice' | 'num'>
interface PricedOrder {
  typeKey: string | number
  items?: Priced[] | null
}
export const lineAmount = (order: PricedOrder, line: Priced) =>
  amountOf(line[orderKind(order).price], line.num)
export const orderAmount = (order: PricedOrder) =>
  sumOf((order.items ?? []).map(line => lineAmount(order, line)))
