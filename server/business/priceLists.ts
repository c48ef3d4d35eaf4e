// Whose prices a member sees.
import type { PriceListLine } from '../../src/records/catalog.ts'
import { priceIn } from '../../src/records/units.ts'
import { find, refuse } from '../http.ts'
import type { PriceList, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { reportsTo } from './access.ts'

export const inUse = '启用'

export function seesPrices({ staff }: World, me: Staff, { ownerId, deptCenterId }: PriceList) {
  const owner = staff.find(({ id }) => id === ownerId)
  return deptCenterId === me.deptCenterId || reportsTo(owner, me)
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
export const costIn = (unit: string, { costPrice }: PriceListLine) =>
  priceIn(unit, costPrice, '公吨')
