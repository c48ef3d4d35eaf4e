// Orders, as far as the customers and the transfers need them.
import type { Opportunity } from './opportunities.ts'
import type { Customer } from './customers.ts'
import type { Owned } from './team.ts'

export interface Order extends Owned {
  customerId: number
  no: string
  createTime: number
}

/** Every second opportunity has led to an order; car material is ordered apart from the rest. */
export function createOrders(customers: Customer[], opportunities: Opportunity[]) {
  const isCar = ({ customerId }: Opportunity) =>
    customers.find(({ id }) => id === customerId)?.poolId === 501
  const ordered = (prefix: string, first: number, won: Opportunity[]) =>
    won
      .filter((_, i) => i % 2 === 0)
      .map((opportunity, i): Order => {
        const { id, customerId, ownerId, ownerName, createTime } = opportunity
        const no = `${prefix}${new Date(createTime).getFullYear()}${String(i + 1).padStart(5, '0')}`
        return { id: first + i, customerId, ownerId, ownerName, chanceIds: [id], no, createTime }
      })
  return {
    carOrders: ordered('QC', 51_001, opportunities.filter(isCar)),
    orders: ordered(
      'GC',
      52_001,
      opportunities.filter(one => !isCar(one)),
    ),
  }
}
