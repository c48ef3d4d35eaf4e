// What is sold, for which cars, and at which prices. Times are time stamps.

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
  deptName: string
}

export interface ProductRecord {
  id: number
  name: string
  /** The grade that the product is known by. */
  mark: string
  useFlagStr: string
  /** "0" in approval, "1" approved, "2" not submitted yet. */
  audited: string
  ownerId: number
}

export interface PriceListLine {
  productName: string
  /** Yuan a ton. */
  costPrice: number
  locations: string
  useFlagStr: string
  code: string
  createTime: number
}

export interface PriceListRecord {
  id: number
  name: string
  customerName: string
  useFlagStr: string
  createTime: number
  items: PriceListLine[]
}
