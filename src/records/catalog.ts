// For which cars things are sold, and at which prices. Times are time stamps.

/** A car model that opportunities are attached to. */
export interface CarModelRecord {
  id: number
  name: string
  massProdTime: string
  monthlyOutput: number
  /** In years. */
  projectCycle: number
  placeOrigin: string
  creator: number
  creatorName: string
  createTime: number
  updaterName?: string | null
  updateTime?: number | null
  deptName: string
}

export interface PriceListLine {
  productName: string
  /** Yuan a ton. */
  costPrice: number
  /** Where the product is delivered to at this price. */
  addressCode?: string
  locations: string
  useFlagStr: string
  code: string
  createTime: number
}

/** What one customer pays. */
export interface PriceListRecord {
  id: number
  name: string
  customerName: string
  useFlagStr: string
  desc?: string | null
  deptName: string
  creatorName: string
  createTime: number
  /** The member who has changed the list last. */
  updater?: number | null
  updaterName?: string | null
  updateTime?: number | null
  items?: PriceListLine[] | null
}

/** A price list that products are taken from. */
export interface ChosenPriceList {
  id: number | string
  name: string
}

/** What lists and searches show of a price list. */
export type PriceListRow = Pick<
  PriceListRecord,
  'id' | 'name' | 'customerName' | 'useFlagStr' | 'createTime'
>
