// Choosing products for an opportunity and pricing them: what the two steps share.
import { createSteps } from '@/parts/form/steps'
import type { ChosenPriceList } from '@/records/catalog'
import { isForCars, type ChanceItem, type ChanceRecord } from '@/records/chance'
import { inUnit, neededTons } from '@/records/need'
import type { OfferedProduct } from '@/records/product'

export const priceListOf = ({ priceId, priceName = '' }: ChanceRecord) =>
  priceId ? { id: priceId, name: priceName } : undefined

/** Asks before products go that another price list has priced. */
export const replacesProducts = (count: number) =>
  `更换价格表后，原有的${count}个产品将被删除，请确认是否更换`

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

/** A product as it stands in an opportunity at first: car material at its cost, and as much as the cars need. */
export function lineOf(product: OfferedProduct, owner: LineOwner): ChanceItem {
  const isCar = isForCars(owner)
  const unit = { productUnitCode: product.unitCode, units: product.units }
  return {
    type: String(owner.serviceTypeCode),
    productId: product.id,
    productName: product.mark,
    addressCode: product.addressCode,
    locations: product.locations,
    costPrice: product.costPrice ?? 0,
    salePrice: isCar ? (product.costPrice ?? 0) : '',
    quantity: isCar ? inUnit(unit, neededTons(owner)) : 1,
    ...unit,
    desc: product.desc ?? '',
    memo: '',
    saleAmount: 0,
  }
}
