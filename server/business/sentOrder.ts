// An order as its forms send it.
import type { Context } from 'hono'
import { orderKinds } from '../../src/records/order.ts'
import { body, type Sent } from '../http.ts'
import { dayStamp } from '../time.ts'

/** A figure that may be missing. */
const figure = (sent: number | string) => sent && Number(sent)

const item = {
  id: Number,
  productId: Number,
  productCategory: String,
  num: Number,
  unitName: String,
  unitCode: String,
  standardUnit: String,
  costPrice: figure,
  salePrice: figure,
  purchasePrice: figure,
  cashAdvance: String,
  goodsSn: String,
  discount: figure,
  supplierId: Number,
  supplierName: String,
  auditer: String,
  itemProfitCenter: String,
  itemProfitCenterStr: String,
  wareHouse: String,
  goodSourceRegionKey: String,
  goodSourceRegionValue: String,
  memo: String,
  locations: String,
}

const order = {
  id: Number,
  ownerId: Number,
  orderBizType: String,
  /** The last change that the form knows. */
  updateTime: Number,
  priceListId: Number,
  priceName: String,
  chanceId: Number,
  credited: Number,
  businessId: Number,
  currencyKey: String,
  exchangeRate: figure,
  paymentTermsStr: String,
  tradeClauseKey: String,
  deliveryModeKey: String,
  deliveryTime: dayStamp,
  selfPlace: String,
  sapContactNO: String,
  memo: String,
  salesForm: { customerId: Number, deliveryAddressStr: String, sellerCompanyKey: String },
  purchaseForm: { supplierId: Number, takeDeliveryAddress: String, buyerCompanyKey: String },
  items: [item],
  /** Why it is to be changed. */
  invalidReason: String,
}

export type SentOrder = Sent<typeof order>
export type SentOrderLine = Sent<typeof item>

export const sentOrder = (c: Context) => body(c, order)

/** What the form of a sale or of a purchase calls its rows. */
export const wordsOf = ({ salesForm }: SentOrder) =>
  salesForm ? orderKinds.sale : orderKinds.purchase
