// What the dashboards are told: each figure is summed up by the server, which may lack a name or a number.

/** What was ordered at one point of a period. */
export interface OrderLineAmountRow {
  /** The day or the month, as the server words it. */
  dateFormat: string | null
  /** Yuan, and at its rate each currency that isn't named here. */
  rmbAmount: number | null
  dollarAmount: number | null
  euroAmount: number | null
}

/** How much was ordered of a product class, in metric tons. */
export interface OrderClassQuantityRow {
  productCategory: string | null
  productTotal: number | null
}

/** How much was bought and sold of a product class, in metric tons. */
export interface PurchaseSalesRow {
  productCategory: string | null
  purchaseStr: number | string | null
  salesStr: number | string | null
}

/** How much was sold of a product class, in metric tons. */
export interface ClassSalesRow {
  categoryName: string | null
  salesStr: number | string | null
}

/** What was sold of a supplier's goods. All suppliers of an answer list the same classes. */
export interface SupplierSalesEntry {
  companyName: string | null
  salesList: ClassSalesRow[] | null
}
