// The records that the messages of the demo are about. A message says nothing that its record contradicts.
import type { KindName } from '../../src/records/kinds.ts'
import { partners } from '../../src/records/partner.ts'
import { isApproved } from '../business/approvals.ts'
import { nameOf } from '../business/names.ts'
import { approverOf, ordersToApprove } from '../business/orderApprovals.ts'
import { kindOfOrder } from '../business/orders.ts'
import { partnersToApprove } from '../business/partnerApprovals.ts'
import { isHeld } from '../business/partners.ts'
import { find } from '../http.ts'
import type {
  Order,
  Owned,
  OwnedKind,
  Partner,
  PartnerKind,
  Product,
  Staff,
  TrialMold,
} from '../kept.ts'
import type { World } from '../world.ts'

/** A record that a message is about. */
export interface Subject {
  /**
   * Together with id this names the record to open. A customer in the pool has the kind
   * PoolCustomer here, but Customer in within.
   */
  kind: KindName
  id: number
  ownerId: number
  name: string
  /** What a member must see to open it; everybody opens products. */
  within?: [OwnedKind, Owned]
  /** What the notices tell of it: when that was done, and by whom if it is known. */
  time: number
  doer?: number
}

/** What is submitted to a member. */
export interface Matter extends Subject {
  category: string
  word: string
  isWaiting: boolean
}

/**
 * The doer may come as text or be absent: an empty, zero or non-numeric value becomes undefined,
 * which means that nobody is known.
 */
const subject = (
  kind: OwnedKind | 'PoolCustomer',
  record: Owned,
  time: number,
  doer?: unknown,
): Subject => ({
  kind,
  id: record.id,
  ownerId: record.ownerId,
  name: nameOf(record),
  within: [kind === 'PoolCustomer' ? 'Customer' : kind, record],
  time,
  doer: Number(doer) || undefined,
})
const product = ({ id, ownerId, mark, updateTime }: Product): Subject => ({
  kind: 'Product',
  id,
  ownerId,
  name: mark,
  time: updateTime,
})
/**
 * A trial has no access rule of its own and is opened through its opportunity, which must exist.
 * Until somebody has decided, its creation stands in for the time of the decision.
 */
const trialMold = (
  { opportunities }: World,
  { id, proposer, moldName, approver, approverTime, createTime, chanceId }: TrialMold,
): Subject => ({
  kind: 'TrialMold',
  id,
  ownerId: proposer,
  name: moldName,
  within: ['Chance', find(opportunities, chanceId)],
  time: approverTime ?? createTime,
  doer: approver,
})
/**
 * The time of the first audit counts. Without audits, or while the audit is pending and has no
 * time, the update of the record is used.
 */
const partner = (kind: PartnerKind, record: Partner) =>
  subject(kind, record, record.audits?.[0]?.updateTime ?? record.updateTime, record.approver)

const isThrough = ({ statusKey }: Order) => statusKey === '3'

/** What the notices are about: of what needs an approval, only what has it. */
export function subjectsIn(world: World): Subject[] {
  const { customers, suppliers, opportunities, trialMolds, products, preOrders } = world
  // Customers who are approved and held, and those who were returned to the pool, are told of as
  // different kinds.
  const active = customers.filter(customer => isApproved(customer) && isHeld(customer))
  const returned = customers.filter(({ pooled, rejTotalCount }) => pooled && rejTotalCount)
  // An opportunity still in its first stage has not moved, so there is nothing to tell of it.
  const moved = opportunities.filter(
    ({ stageCode, closeFlag, delFlag }) => stageCode > 1 && !closeFlag && delFlag !== '1',
  )
  const orders = [...world.carOrders, ...world.orders].filter(isThrough)
  // The samples write the number of a pre-order onto its car order, which makes the lookup below
  // succeed for ordered ones. Car orders without such a number share the key undefined, which is
  // not looked up.
  const orderedAt = new Map(world.carOrders.map(order => [order.preOrderNo, order.createTime]))
  return [
    ...active.map(customer => partner('Customer', customer)),
    ...returned.map(customer => subject('PoolCustomer', customer, customer.updateTime)),
    ...suppliers.filter(isApproved).map(one => partner('Supplier', one)),
    ...moved.map(chance => subject('Chance', chance, chance.stageUpdTime, chance.updater)),
    ...trialMolds.filter(({ status }) => status === '已审阅').map(one => trialMold(world, one)),
    ...orders.map(order =>
      subject(kindOfOrder(order), order, order.applyTime!, approverOf(world, order).id),
    ),
    ...preOrders
      .filter(({ isOrdered }) => isOrdered)
      .map(order => subject('PreOrder', order, orderedAt.get(order.orderNo)!)),
    ...products.map(product),
  ]
}

/** What members decide about, beside reports: all that waits for them, and some that they are through with. */
export function mattersFor(me: Staff, world: World): Matter[] {
  // What partnersToApprove returns is still undecided, so isWaiting is fixed, and the time is that
  // of the record and not of an audit.
  const ofPartners = (['Customer', 'Supplier'] as const).flatMap(kind =>
    partnersToApprove(world, me, kind).map(one => ({
      ...subject(kind, one, one.updateTime),
      category: '101',
      word: partners[kind].word,
      isWaiting: true,
    })),
  )

  // At most twelve from each of the two lists, so up to 24. The approver is compared as an object,
  // so me must be the very member that approverOf finds, not a copy.
  const approved = [world.carOrders, world.orders].flatMap(orders =>
    orders.filter(order => isThrough(order) && approverOf(world, order) === me).slice(0, 12),
  )
  // Waiting and approved orders go through the same mapping, and membership in approved tells them
  // apart. Waiting ones are dated by their last update, approved ones by their creation.
  const ofOrders = [
    ...ordersToApprove(world, me),
    ...approved.map(order => ({ order, what: '订单' })),
  ].map(({ order, what }) => ({
    ...subject(kindOfOrder(order), order, isThrough(order) ? order.createTime : order.updateTime),
    category: '102',
    word: what,
    isWaiting: !approved.includes(order),
  }))

  // The samples name an auditor even for products that were never submitted. Requiring a review,
  // or the state '0', keeps those out.
  const reviewed = world.products.filter(
    ({ auditor, audited, approvalInfos }) =>
      auditor === me.id && (audited === '0' || approvalInfos.length > 0),
  )
  // time must follow the spread: it replaces the updateTime set by product, since a matter is
  // dated by its submission.
  const ofProducts = reviewed.map(one => ({
    ...product(one),
    category: '103',
    word: '产品',
    time: one.createTime,
    isWaiting: one.audited === '0',
  }))

  const applications = world.trialMolds.filter(({ approver }) => approver === me.id)
  const ofTrials = applications.map(one => ({
    ...trialMold(world, one),
    category: '103',
    word: '试模申请',
    time: one.createTime,
    isWaiting: one.status === '待审阅',
  }))
  // The matters are grouped by type here, not sorted by time.
  return [...ofPartners, ...ofOrders, ...ofProducts, ...ofTrials]
}
