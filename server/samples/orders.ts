import { find } from '../http.ts'
import type { Opportunity, Order } from '../kept.ts'
import type { World } from '../world.ts'

/** Every second opportunity has led to an order. Car material is ordered apart from the rest. */
export function addOrders({ carOrders, customers, opportunities, orders }: World) {
  const isForCars = ({ customerId }: Opportunity) => find(customers, customerId).poolId === 501

  function order(list: Order[], prefix: string, firstId: number, from: Opportunity[]) {
    const won = from.filter((_, i) => i % 2 === 0)
    won.forEach(({ id, customerId, ownerId, ownerName, createTime }, i) => {
      const year = new Date(createTime).getFullYear()
      list.push({
        id: firstId + i,
        customerId,
        ownerId,
        ownerName,
        chanceIds: [id],
        no: `${prefix}${year}${String(i + 1).padStart(5, '0')}`,
        createTime,
      })
    })
  }
  order(carOrders, 'QC', 51_001, opportunities.filter(isForCars))
  order(
    orders,
    'GC',
    52_001,
    opportunities.filter(opportunity => !isForCars(opportunity)),
  )
}
