// The records that the messages of the demo are about. A message says nothing that its record contradicts.
import type { KindName } from '../../src/records/kinds.ts'
import { partners } from '../../src/records/partner.ts'
import { isApproved } from '../business/approvals.ts'
import { nameOf } from '../business/names.ts'
import { approverOf, ordersToApprove } from '../business/orderApprovals.ts'
import { kindOfOrder } from '../business/orders.ts'
import { partnersToApprove } from '../business/partnerApprovals.ts'
import { isHeld } from '../business/partners.ts'
import type { Order, Owned, Product, Staff, TrialMold } from '../kept.ts'
import type { World } from '../world.ts'

/** A record that a message is about. */
export interface Subject {
  kind: KindName
  id: number
  ownerId: number
  name: string
  /** Who has approved it, if it needs that. */
  approver?: number
}

/** What is submitted to a member. */
export interface Matter extends Subject {
  category: string
  word: string
  time: number
  isWaiting: boolean
}

const subject = (kind: KindName, record: Owned, approver?: unknown): Subject => ({
  kind,
  id: record.id,
  ownerId: record.ownerId,
  name: nameOf(record),
  approver: Number(approver) || undefined,
})
const product = ({ id, ownerId, mark }: Product) =>
  ({ kind: 'Product', id, ownerId, name: mark }) as const
const trialMold = ({ id, proposer, moldName, approver }: TrialMold) =>
  ({ kind: 'TrialMold', id, ownerId: proposer, name: moldName, approver }) as const

const isThrough = ({ statusKey }: Order) => statusKey === '3'

/** What the notices are about: of what needs an approval, only what has it. */
export function subjectsIn(world: World): Subject[] {
  const { customers, suppliers, opportunities, trialMolds, products, preOrders } = world
  const active = customers.filter(customer => isApproved(customer) && isHeld(customer))
  const returned = customers.filter(({ pooled, rejTotalCount }) => pooled && rejTotalCount)
  const orders = [...world.carOrders, ...world.orders].filter(isThrough)
  return [
    ...active.map(customer => subject('Customer', customer, customer.approver)),
    ...returned.map(customer => subject('PoolCustomer', customer)),
    ...suppliers.filter(isApproved).map(one => subject('Supplier', one, one.approver)),
    ...opportunities.map(chance => subject('Chance', chance)),
    ...trialMolds.filter(({ status }) => status === '已审阅').map(trialMold),
    ...orders.map(order => subject(kindOfOrder(order), order, approverOf(world, order).id)),
    ...preOrders.filter(({ isOrdered }) => isOrdered).map(order => subject('PreOrder', order)),
    ...products.map(product),
  ]
}

/** What members decide about, beside reports: all that waits for them, and some that they are through with. */
export function mattersFor(me: Staff, world: World): Matter[] {
  const ofPartners = (['Customer', 'Supplier'] as const).flatMap(kind =>
    partnersToApprove(world, me, kind).map(partner => ({
      ...subject(kind, partner),
      category: '101',
      word: partners[kind].word,
      time: partner.updateTime,
      isWaiting: true,
    })),
  )

  const approved = [world.carOrders, world.orders].flatMap(orders =>
    orders.filter(order => isThrough(order) && approverOf(world, order) === me).slice(0, 12),
  )
  const ofOrders = [
    ...ordersToApprove(world, me),
    ...approved.map(order => ({ order, what: '订单' })),
  ].map(({ order, what }) => ({
    ...subject(kindOfOrder(order), order),
    category: '102',
    word: what,
    time: order.updateTime,
    isWaiting: !approved.includes(order),
  }))

  const reviewed = world.products.filter(
    ({ auditor, audited, approvalInfos }) =>
      auditor === me.id && (audited === '0' || approvalInfos.length > 0),
  )
  const ofProducts = reviewed.map(one => ({
    ...product(one),
    category: '103',
    word: '产品',
    time: one.createTime,
    isWaiting: one.audited === '0',
  }))

  const applications = world.trialMolds.filter(({ approver }) => approver === me.id)
  const ofTrials = applications.map(one => ({
    ...trialMold(one),
    category: '103',
    word: '试模申请',
    time: one.createTime,
    isWaiting: one.status === '待审阅',
  }))
  return [...ofPartners, ...ofOrders, ...ofProducts, ...ofTrials]
}
