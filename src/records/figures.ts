// What the dashboards are told: each figure is summed up by the server.

/** What was ordered at one point of a period, in each currency. */
export interface OrderLineAmountRow {
  /** The day or the month, as the server words it. */
  dateFormat: string
  rmbAmount: number
  dollarAmount: number
  euroAmount: number
}

/** How much was ordered of a product class, in metric tons. */
export interface OrderClassQuantityRow {
  productCategory: string
  productTotal: number
}

/** How much was bought and sold of a product class, in metric tons. */
export interface PurchaseSalesRow {
  productCategory: string
  purchaseStr: number | string
  salesStr: number | string
}

/** How much was sold of a product class, in metric tons. */
export interface ClassSalesRow {
  categoryName: string
  salesStr: number | string
}

/** What was sold of a supplier's goods. All suppliers of an answer list the same classes. */
export interface SupplierSalesEntry {
  companyName: string
  salesList: ClassSalesRow[]
}
