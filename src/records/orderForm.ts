// What the forms of an order choose from, and a product line as they hold it.
import type { OrderItem } from './order.ts'

/** A company of the group that sells or buys. */
export interface OrderCompany {
  companyCode: string
  companyName: string
  /** "0": its orders need no trade terms. */
  tradeRequired: string
  /** The currency that its orders are usually in. */
  currency: string
}

export interface CurrencyRate {
  code: string
  convertRate: number | string
}

/** Who may approve the lines of a supplier. The first entry speaks for all of them. */
export interface LineApprover {
  supplyId: number | string
  auditorCode: string
  auditorName: string
  /** "1": the line has to name somebody. */
  isRequired: string
  /** "1": there is a choice; otherwise the first one approves. */
  isModify: string
}

type Typed = 'id' | 'num' | 'salePrice' | 'supplierId'
/** What has been typed is a text. */
export interface OrderLine extends Omit<OrderItem, Typed> {
  /** New lines have none. */
  id?: number
  num: number | string
  /** The unit price of sales and of purchases alike. */
  salePrice: number | string
  supplierId?: number | string | null
  /** The supplier that the product itself names. */
  supplierIds?: number | string
}
