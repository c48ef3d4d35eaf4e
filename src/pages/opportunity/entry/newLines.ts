// Choosing products for an opportunity and pricing them: what the two steps share.
import { createSteps } from '@/parts/form/steps'
import type { ChosenPriceList } from '@/records/catalog'
import { isForCars, type ChanceItem, type ChanceRecord } from '@/records/chance'
import type { OfferedProduct } from '@/records/product'
import { presetQuantity } from './chanceForm'

export const priceListOf = ({ priceId, priceName = '' }: ChanceRecord) =>
  priceId ? { id: priceId, name: priceName } : undefined

/** The opportunity that gets the products. */
export type LineOwner = Pick<ChanceRecord, 'serviceTypeCode' | 'compWeight' | 'monthlyOutput'> & {
  enpId: number | string
}

export interface NewLines {
  owner: LineOwner
  /** Car material is priced by a list; the customer's first one unless another is chosen. */
  priceList?: ChosenPriceList
  /** The customer has no other one to choose from. */
  isOnlyList?: boolean
  lines: ChanceItem[]
  /** What the new opportunity that begins with them is sent with. */
  record?: object
  /** The opportunity on the server that they are added to. */
  stored?: ChanceRecord
}

export const useNewLines = createSteps<NewLines>(() => ({
  owner: { serviceTypeCode: 0, enpId: '' },
  lines: [],
}))

/** What a product starts with: of car material what the cars need. */
export const neededQuantity = (owner: LineOwner) => (isForCars(owner) ? presetQuantity(owner) : 1)

/** A quantity follows the weight and the car model until somebody types one, which is a text. */
export function followNeed(lines: ChanceItem[], before: number, needed: number) {
  for (const line of lines) if (line.quantity === before) line.quantity = needed
}

/** A product as it stands in an opportunity at first: car material at its cost. */
export function lineOf(product: OfferedProduct, owner: LineOwner): ChanceItem {
  const isCar = isForCars(owner)
  return {
    type: String(owner.serviceTypeCode),
    productId: product.id,
    productName: product.mark,
    addressCode: product.addressCode,
    locations: product.locations,
    costPrice: product.costPrice ?? 0,
    salePrice: isCar ? (product.costPrice ?? 0) : '',
    quantity: neededQuantity(owner),
    productUnitCode: product.unitCode,
    units: product.units,
    desc: product.desc ?? '',
    memo: '',
    saleAmount: 0,
  }
}
