// Products on their way into an order, and those that were ordered last.
import { handOver, received } from '@/core/handOff'
import type { Call } from '@/core/request'
import type { OrderLine } from '@/records/orderForm'
import type { OfferedProduct } from '@/records/product'
import { isYuan } from '../currency'
import { withLatest } from '../pickers/lastChoices'

/** The products of the order's price list; an order without one takes any that is in use. */
export function offeredProducts(
  priceListId: string,
  keyWord: string,
  pageNum: number,
  pageSize = 10,
): Call {
  const query = { pageSize, pageNum, keyWord }
  const hasPriceList = !['', '0', 'null'].includes(priceListId)
  if (!hasPriceList) return ['POST', 'product/selectUsedProducts', query]
  return ['POST', 'product/selectProducts', { ...query, priceListId }]
}

/** A product starts at its cost, which is known in yuan. Otherwise its price is asked for. */
export const lineOf = (product: OfferedProduct, currencyKey: string): OrderLine => ({
  productId: product.id,
  pName: product.name,
  pMark: product.mark,
  costPrice: product.costPrice ?? '0',
  salePrice: (isYuan(currencyKey) && product.costPrice) || '',
  num: '',
  unitName: product.unitName,
  unitCode: product.unitCode,
  units: product.units,
  standardUnit: product.standarUnit,
  goodsSn: product.sn,
  productCategory: product.categoryName,
  supplierId: product.supplierId,
  supplierIds: product.supplierId,
  supplierName: product.supplyName,
  auditer: '',
  memo: '',
})

export const markOf = ({ pMark }: OrderLine) => pMark

export function rememberProducts(lines: OrderLine[]) {
  let latest = received('ProductCheckHistory')
  for (const line of lines) latest = withLatest(line, latest, markOf, 10)
  handOver('ProductCheckHistory', latest)
  return latest
}
