// Whose prices a member sees, and what the pricing department adds to them.
import type { PriceListLine } from '../../src/records/catalog.ts'
import { isWeight, priceIn } from '../../src/records/units.ts'
import { find, refuse } from '../http.ts'
import type { Customer, PricedProduct, PriceList, Product, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { reportsTo } from './access.ts'
import { codeName, productCategories } from './codes.ts'
import { deptName, divisionOf } from './departments.ts'

export const inUse = '启用'

export function seesPrices({ staff }: World, me: Staff, { ownerId, deptCenterId }: PriceList) {
  const owner = staff.find(({ id }) => id === ownerId)
  return deptCenterId === me.deptCenterId || owner === me || reportsTo(owner, me)
}

/** A price list for somebody who may sell by it. */
export function priceListFor(world: World, me: Staff, id: unknown, missing = '该价格表不存在') {
  const priceList = find(world.priceLists, id, missing)
  if (!seesPrices(world, me, priceList)) refuse('您无权查看该价格表')
  return priceList
}

/** The same for new products: they are priced by a list that is in use. */
export function priceListInUse(world: World, me: Staff, id: unknown, missing?: string) {
  const priceList = priceListFor(world, me, id, missing)
  if (priceList.useFlagStr !== inUse) refuse(`${priceList.name}已停用，请选择其他价格表`)
  return priceList
}

/** What a product costs in this unit. Lists price what is weighed by the ton. */
export const costIn = (unit: string, { costPrice }: PricedProduct) =>
  priceIn(unit, costPrice, '公吨')

/** The lines of a price list as they are read: a product may have got another mark. */
export const linesOf = ({ products }: World, { items }: PriceList) =>
  items.map(({ productId, ...line }): PriceListLine => {
    return { productName: find(products, productId).mark, ...line }
  })

/** Yuan a ton, for the product classes in their order. */
export const usualCosts = [8900, 12_400, 19_800, 23_600, 14_200, 17_300, 15_600, 26_500]

/** Nothing is known yet of what isn't weighed. */
const costOf = ({ catagory, unitCode }: Product) =>
  isWeight(codeName('DATA.UnitEnum', unitCode))
    ? usualCosts[productCategories.findIndex(row => row.id === Number(catagory))]
    : 0

function lineFor(product: Product, code: string, customer?: Customer): PricedProduct {
  return {
    productId: product.id,
    costPrice: costOf(product),
    addressCode: customer?.addressCode,
    locations: customer?.locations ?? '',
    useFlagStr: inUse,
    code,
    createTime: Date.now(),
  }
}

/** Puts a product that has been approved on the price lists of its division. */
export function priceProduct({ customers, priceLists }: World, product: Product) {
  const division = divisionOf(product.companyType)
  for (const { id, customerName, deptCenterId, items } of priceLists) {
    const isPriced = items.some(({ productId }) => productId === product.id)
    if (deptCenterId !== division || isPriced) continue
    const customer = customers.find(({ fullName }) => fullName === customerName)
    items.unshift(lineFor(product, `PL${id}-${items.length + 1}`, customer))
  }
}

/** Opens the price list of a customer who has been approved. Only car material is priced by lists. */
export function priceCustomer(world: World, customer: Customer, id = world.newId()) {
  const { fullName: customerName, ownerId, poolId, updateTime: createTime } = customer
  const isPriced = world.priceLists.some(
    list => list.customerName === customerName && list.useFlagStr === inUse,
  )
  if (isPriced || find(world.pools, poolId).code !== 'pd') return
  const division = divisionOf('pd')
  const products = world.products.filter(
    ({ companyType, useFlagStr }) => companyType === 'pd' && useFlagStr === inUse,
  )
  world.priceLists.push({
    id,
    name: `${customerName}价格表`,
    customerName,
    useFlagStr: inUse,
    ownerId,
    deptCenterId: division,
    deptName: deptName(world, division),
    creatorName: '定价部门',
    createTime,
    items: products.map((product, i) => lineFor(product, `PL${id}-${i + 1}`, customer)),
  })
}
