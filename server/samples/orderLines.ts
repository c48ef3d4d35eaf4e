// The lines of the sample orders.
import type { OrderItem } from '../../src/records/order.ts'
import { currencyOf, productCategories } from '../business/codes.ts'
import { find } from '../http.ts'
import type { Product, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { priceOf } from './words.ts'

export interface Deal {
  owner: Staff
  /** How many orders the owner has had before. */
  n: number
  isForCars: boolean
  isSale: boolean
  createTime: number
  currencyKey: string
  /** Where the goods go, or where they are fetched. */
  address: string
  /** What is dealt in; otherwise the approved products of the business line. */
  products?: Product[]
}

const quantities = [12.5, 25, 8, 40, 2.75]

/** A price in yuan, in another currency. */
const inCurrency = (price: number, key: string) =>
  Math.round((price / currencyOf(key).rate) * 100) / 100

/** What the companies of the group pay for car material. */
function purchasePrices(price: number, cost: number, currencyKey: string): Partial<OrderItem> {
  const { name, rate } = currencyOf(currencyKey)
  const isHome = rate === 1
  const atHome = Math.round(cost * 0.985)
  return {
    hkPurchasePrice: isHome ? null : price,
    hkCurrencyStr: isHome ? null : name,
    bjPurchasePrice: isHome ? price : atHome,
    bjCurrencyStr: '人民币',
    shPurchasePrice: isHome ? null : atHome,
    shCurrencyStr: '人民币',
    tariffRate: isHome ? '0' : '6.5',
    packingStr: '25公斤/袋',
    locations: '上海市外高桥保税区富特北路二号仓库',
  }
}

function lineOf(world: World, deal: Deal, product: Product, i: number): OrderItem {
  const { n, isForCars, isSale, currencyKey, address } = deal
  const cost = priceOf(product)
  const shared: OrderItem = {
    id: i + 1,
    productId: product.id,
    pName: product.name,
    pMark: product.mark,
    productCategory: productCategories.find(({ id }) => id === product.catagory)!.label,
    num: quantities[(n + i) % quantities.length],
    unitName: '公吨',
    unitCode: 'U01',
    costPrice: cost,
    memo: i ? '' : '随货附质检报告',
    locations: isForCars ? address : null,
  }
  if (!isSale) {
    const price = inCurrency(cost * 0.97, currencyKey)
    const prices = isForCars ? purchasePrices(price, cost, currencyKey) : {}
    return { ...shared, purchasePrice: price, ...prices }
  }
  const supplier = find(world.suppliers, product.supplyId)
  return {
    ...shared,
    salePrice: inCurrency(cost * 1.08, currencyKey),
    supplierId: supplier.id,
    supplierName: supplier.fullName,
    auditer: i ? '' : '1003',
    auditerName: i ? '' : '周建国',
    itemProfitCenter: '1',
    itemProfitCenterStr: '改性塑料中心',
  }
}

function productsOf({ products }: World, isForCars: boolean) {
  const line = isForCars ? 'pd' : 'proj'
  return products.filter(({ audited, companyType }) => audited === '1' && companyType === line)
}

/** One to three products. A draft may have none yet. */
export function linesFor(world: World, deal: Deal) {
  const { owner, n, isForCars, products = productsOf(world, isForCars) } = deal
  const count = n === 15 ? 0 : 1 + (n % 3)
  return Array.from({ length: count }, (_, i) =>
    lineOf(world, deal, products[(owner.id + n * 3 + i) % products.length], i),
  )
}
