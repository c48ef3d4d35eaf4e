import { find } from '../http.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

/** Puts more customers into the pool: some that nobody has ever given back. */
export function addCustomerPool({ customers }: World) {
  const count = customers.length
  for (const [i, known] of customers.slice(0, 32).entries()) {
    const createTime = daysAgo((count + i) * 5 + 8)
    customers.push({
      ...known,
      id: known.id + count,
      enpId: known.enpId + count,
      mdmCode: '',
      fullName: known.fullName.replace(/汽车零部件|电器塑胶/, '精密模具'),
      createTime,
      updateTime: createTime,
      approvalStatus: '4',
      locked: '0',
      pooled: true,
      holdTime: null,
      rejReason: '',
      rejTotalCount: 0,
    })
  }
  // Notices still lead to these two.
  for (const id of [2025, 2030]) {
    Object.assign(find(customers, id), { delFlag: '1', delFlagName: '该客户已被周建国删除' })
  }
}
