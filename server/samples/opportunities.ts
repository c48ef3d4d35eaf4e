import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

const carParts = ['保险杠', '仪表板', '门内饰板', '中控台', '进气歧管', '灯壳']
const appliances = [
  '空调面板',
  '插座外壳',
  '电动工具手柄',
  '打印机外壳',
  '净水器滤瓶',
  '吸尘器风道',
]

/** One or two for every customer that business is done with. */
export function addOpportunities({ carModels, customers, opportunities }: World) {
  const active = customers.filter(({ pooled, approvalStatus }) => !pooled && approvalStatus === '4')
  active.forEach((customer, i) => {
    const count = 1 + (i % 2)
    for (let n = 0; n < count; n++) {
      const car = carModels[(i + n * 5) % carModels.length].name
      const carPart = car + carParts[(i + n) % carParts.length]
      const appliance = appliances[(i + n) % appliances.length]
      opportunities.push({
        id: 40_001 + i * 2 + n,
        customerId: customer.id,
        ownerId: customer.ownerId,
        ownerName: customer.ownerName,
        title: customer.poolId === 501 ? carPart : appliance,
        createTime: Math.max(customer.createTime, daysAgo(i * 3 + n + 1)),
      })
    }
  })
}
