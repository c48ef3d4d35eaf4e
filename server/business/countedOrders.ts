// The orders that the dashboards count.
import { isWeight } from '../../src/records/units.ts'
import type { Sent } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { isWithin } from './departments.ts'
import { orderQuery, ordersFor, stands } from './orderSearch.ts'

export const barQuery = {
  ...orderQuery,
  deptId: Number,
  /** The names of the product classes. */
  productCategory: [String],
}

/** What is counted in barrels or pieces has no weight. */
export const weighedLines = ({ items }: Order) => items.filter(({ unitName }) => isWeight(unitName))

/** The orders that a figure counts, and that the list behind it shows: of a department, with products of certain classes. */
export function countedOrders(world: World, me: Staff, query: Sent<typeof barQuery>) {
  const { deptId, productCategory = [] } = query
  const owners = new Set(
    world.staff.filter(({ idPath }) => !deptId || isWithin(idPath, deptId)).map(({ id }) => id),
  )
  const isInClass = (order: Order) =>
    !productCategory.length ||
    weighedLines(order).some(line => productCategory.includes(line.productCategory!))
  return ordersFor(world, me, query).filter(
    order => stands(order) && owners.has(order.ownerId) && isInClass(order),
  )
}
