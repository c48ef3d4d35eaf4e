// What has become of the sample orders: their former states, and the applications to change or to cancel them.
import type { Order, OrderApplication } from '../kept.ts'
import type { World } from '../world.ts'

/** What has been applied for, by the state that the order is in now: the kind and the outcome. */
const applications: Record<string, [OrderApplication['applyType'], string][] | undefined> = {
  3: [
    ['0406', '3'],
    ['0406', '2'],
    ['0407', '2'],
  ],
  4: [['0407', '3']],
  5: [
    ['0407', '1'],
    ['0406', '2'],
  ],
  6: [
    ['0406', '1'],
    ['0407', '2'],
  ],
}
const reasons = {
  '0406': '客户调整了首批用量，其余条款不变',
  '0407': '客户的项目延期，双方同意取消订单',
}
const opinions: Record<string, string | undefined> = {
  2: '请先与客户书面确认',
  3: '同意',
}

/** The order with another quantity of its first product. */
function withQuantity(order: Order, factor: number) {
  const copy = structuredClone(order)
  const [first] = copy.items
  if (first) first.num = Math.round(first.num * factor * 1000) / 1000
  return copy
}

function applyFor(world: World, order: Order) {
  const since = order.applyTime ?? order.createTime
  applications[order.statusKey]?.forEach(([applyType, applyStatus], i) => {
    const isChange = applyType === '0406'
    const opinion = opinions[applyStatus]
    world.orderApplications.push({
      id: 54_001 + world.orderApplications.length,
      applyType,
      no: `${isChange ? 'XG' : 'ZF'}-${order.no}-${i + 1}`,
      orderId: order.id,
      applicant: order.ownerId,
      reason: reasons[applyType],
      businessId: order.businessId,
      deptId: order.deptId,
      createTime: since,
      applyStatus,
      opinion,
      applyTime: opinion ? since : undefined,
      // What has been approved stands in the order.
      wanted: isChange ? withQuantity(order, applyStatus === '3' ? 1 : 1.2) : undefined,
    })
  })
}

/** An approved order was a draft first, and then in approval. */
function remember(world: World, order: Order) {
  const states = ['0', '1', order.statusKey]
  const passed = states.slice(0, states.indexOf(order.statusKey) + 1).reverse()
  for (const statusKey of passed) {
    const isNow = statusKey === order.statusKey
    const former = withQuantity(order, isNow ? 1 : 0.8)
    if (!isNow) Object.assign(former, { statusKey, opinion: '', applyTime: null })
    world.formerOrders.push({
      id: 57_001 + world.formerOrders.length,
      createTime: isNow ? order.updateTime : order.createTime,
      order: former,
    })
  }
}

export function addOrderPapers(world: World) {
  for (const order of [...world.carOrders, ...world.orders]) {
    applyFor(world, order)
    if (order.approvingParty !== '0') remember(world, order)
  }
}
