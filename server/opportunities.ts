// Sales opportunities, as far as the customers and the transfers need them.
import type { CarModelRecord } from '../src/records/catalog.ts'
import type { Customer } from './customers.ts'
import type { Owned } from './team.ts'
import { daysAgo } from './time.ts'

export interface Opportunity extends Owned {
  customerId: number
  title: string
  createTime: number
}

const parts = ['保险杠', '仪表板', '门内饰板', '中控台', '进气歧管', '灯壳']
const appliances = [
  '空调面板',
  '插座外壳',
  '电动工具手柄',
  '打印机外壳',
  '净水器滤瓶',
  '吸尘器风道',
]

/** One or two for every customer that business is done with. */
export const createOpportunities = (customers: Customer[], carModels: CarModelRecord[]) => ({
  opportunities: customers
    .filter(({ pooled, approvalStatus }) => !pooled && approvalStatus === '4')
    .flatMap((customer, i) =>
      Array.from({ length: 1 + (i % 2) }, (_, n): Opportunity => {
        const { id: customerId, ownerId, ownerName, poolId } = customer
        // Pool 501 gets a part for a car model, any other pool an appliance. The indexes go round
        // their lists, so neither can run out.
        const what =
          poolId === 501
            ? `${carModels[(i + n * 5) % carModels.length].name}${parts[(i + n) % parts.length]}`
            : appliances[(i + n) % appliances.length]
        // Two ids are set aside for each customer, whether used or not: i = 3 gives 40007 and
        // 40008, i = 4 only 40009. That keeps ids unique while every other customer has one
        // opportunity. None is dated before its customer.
        return {
          id: 40_001 + i * 2 + n,
          customerId,
          ownerId,
          ownerName,
          title: what,
          createTime: Math.max(customer.createTime, daysAgo(i * 3 + n + 1)),
        }
      }),
    ),
})
