// The approval of orders, and of the applications to change or to cancel them. It is given outside of the app.
import { orderKind } from '../../src/records/order.ts'
import { find, refuse, refuseForm } from '../http.ts'
import type { Order, OrderApplication, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { inform, settle } from './inbox.ts'
import { kindOfOrder, orderState, refusePartnerless } from './orders.ts'
import { informOf } from './teams.ts'

interface Step {
  what: string
  /** The states that the order has once somebody has decided. */
  approved: string
  refused: string
  applyType?: OrderApplication['applyType']
}

/** What waits for a decision, by the state of the order. */
const steps: Record<string, Step | undefined> = {
  1: { what: '订单', approved: '3', refused: '2' },
  5: { what: '订单作废申请', approved: '4', refused: '3', applyType: '0407' },
  6: { what: '订单修改申请', approved: '3', refused: '3', applyType: '0406' },
}

const stepOf = ({ no, statusKey }: Order) =>
  steps[statusKey] ?? refuse(`订单${no}已不在审批中，当前状态：${orderState(statusKey)}`)

/** Whoever leads the owner approves; an administrator where nobody does. */
export function approverOf({ staff }: World, { ownerId }: Order) {
  const { leaderId } = find(staff, ownerId)
  return staff.find(({ id }) => id === leaderId) ?? staff.find(({ isAdmin }) => isAdmin)!
}

/** Keeps the order as it stands now. */
export function remember(world: World, order: Order) {
  order.updateTime = Date.now()
  world.formerOrders.unshift({
    id: world.newId(),
    createTime: order.updateTime,
    order: structuredClone(order),
  })
}

/** Lays an order, or what is applied for, before the approver. */
export function submitOrder(world: World, me: Staff, order: Order, statusKey = '1') {
  order.statusKey = statusKey
  remember(world, order)
  const { what } = stepOf(order)
  const kind = kindOfOrder(order)
  tell(world, me, kind, order.id, `提交了${what}`)
  inform(world, me, approverOf(world, order).id, 'pending', {
    category: '102',
    kind,
    id: order.id,
    eventDesc: `提交了${what}“${order.no}”，请您审批`,
  })
}

const openApplication = ({ orderApplications }: World, { id }: Order, { applyType }: Step) =>
  orderApplications.find(
    one => one.orderId === id && one.applyType === applyType && one.applyStatus === '1',
  )

/** What waits for a member's decision, the newest first: an order that is to be changed as it would be then. */
export const ordersToApprove = (world: World, me: Staff) =>
  [...world.orders, ...world.carOrders]
    .filter(order => steps[order.statusKey] && order.delFlg !== '1')
    .filter(order => approverOf(world, order) === me)
    .sort((one, other) => other.updateTime - one.updateTime)
    .map(order => {
      const step = stepOf(order)
      const { reason = '', wanted = order } = openApplication(world, order, step) ?? {}
      return { order: wanted, what: step.what, reason, type: orderKind(order).name }
    })

/** Gives the order what was applied for; whose it is may have changed meanwhile. */
function change(order: Order, wanted: Order) {
  const { ownerId, ownerName, deptId } = order
  Object.assign(order, structuredClone(wanted), { ownerId, ownerName, deptId })
}

export function decide(world: World, me: Staff, id: unknown, approves: boolean, opinion: string) {
  const order = find([...world.orders, ...world.carOrders], id, '该订单不存在')
  if (approverOf(world, order) !== me) refuse('该订单由其他人审批')
  const step = stepOf(order)
  if (!approves && !opinion) refuseForm('请输入审批意见！')

  const application = openApplication(world, order, step)
  if (approves && step.applyType !== '0407') {
    refusePartnerless(world, application?.wanted ?? order)
  }

  const { businessId: formerBusinessId } = order
  const decision = { opinion: opinion || '同意', applyTime: Date.now() }
  if (application) {
    Object.assign(application, decision, { applyStatus: approves ? '3' : '2' })
    if (approves && application.wanted) change(order, application.wanted)
    // Whoever has been chosen for a cancellation sees to it.
    else if (approves) order.businessId = application.businessId
  } else {
    Object.assign(order, decision)
  }
  order.statusKey = approves ? step.approved : step.refused
  const customer = world.customers.find(({ id }) => id === order.customerId)
  // Whoever has an approved order needs no more development.
  if (customer && order.statusKey === '3') customer.developState = 1
  remember(world, order)

  const kind = kindOfOrder(order)
  const outcome = `${approves ? '审批通过' : '驳回'}了${step.what}`
  tell(world, me, kind, order.id, outcome)
  settle(world, kind, order.id)
  const applicant = application?.applicant ?? order.creator
  // What is approved goes on with the business person, or with another one from now on.
  const business = approves ? [formerBusinessId, order.businessId] : []
  const concerned = [order.ownerId, applicant, ...business]
  for (const colleague of world.staff) {
    if (!concerned.includes(colleague.id)) continue
    informOf(world, me, colleague, kind, order, `${outcome}“${order.no}”`)
  }
}
