// Who may see a record, work with it and dispose of it.
import { rights, type Right } from '../../src/records/rights.ts'
import { find, outOfReach, refuse } from '../http.ts'
import type { Owned, OwnedKind, OwnedKinds, Staff, Submitted } from '../kept.ts'
import type { World } from '../world.ts'
import { kindNames } from './names.ts'

export const hasRight = (me: Staff, right: Right) => me.rights.includes(rights[right])

export function need(me: Staff, right: Right) {
  if (!hasRight(me, right)) refuse('您没有该操作的权限')
}

/** Whoever leads nobody has no subordinates; an administrator has everybody. */
export const reportsTo = (member: Staff | undefined, me: Staff) =>
  me.isAdmin || member?.leaderId === me.id

/**
 * What a member may do: an ADMIN disposes of the record, an EDITOR changes it, a MEMBER adds to it.
 * The business person of an order edits it, in its team or not.
 */
export function roleOf(world: World, me: Staff, kind: OwnedKind, record: Owned) {
  const isOwner = record.ownerId === me.id && !record.pooled
  if (isOwner || hasRight(me, 'everything')) return 'ADMIN'
  const mate = world.matesOf(kind, record.id).find(({ league }) => league === me.id)
  if (mate?.level === 2 || record.businessId === me.id) return 'EDITOR'
  return mate ? 'MEMBER' : 'NONE'
}

/** Whether a member takes part in what is another's: in its team, or as the business person of an order. */
export const takesPart = (world: World, me: Staff, kind: OwnedKind, record: Owned) =>
  record.ownerId !== me.id &&
  (record.businessId === me.id ||
    world.matesOf(kind, record.id).some(({ league }) => league === me.id))

/** Whether a record is the member's or their people's, they take part in it, or it is an opportunity of their customer. */
export function involves(world: World, me: Staff, kind: OwnedKind, record: Owned) {
  if (roleOf(world, me, kind, record) !== 'NONE') return true
  const customer = kind === 'Chance' && world.customers.find(({ id }) => id === record.customerId)
  if (customer && customer.ownerId === me.id && !customer.pooled) return true
  const owner = world.staff.find(({ id }) => id === record.ownerId)
  return !record.pooled && reportsTo(owner, me)
}

const orderKinds: OwnedKind[] = ['CarOrder', 'Orders', 'PreOrder']

/** Whoever has a customer or an opportunity looks at its orders, also at those of an owner before them. */
function hasOriginOf({ customers, opportunities }: World, me: Staff, kind: OwnedKind, row: Owned) {
  if (!orderKinds.includes(kind)) return false
  const isOwn = ({ ownerId, pooled }: Owned) => ownerId === me.id && !pooled
  return (
    customers.some(one => one.id === row.customerId && isOwn(one)) ||
    opportunities.some(one => row.chanceIds?.includes(one.id) && isOwn(one))
  )
}

/** Whether a member may look at a record. Everybody who works with their pool looks at partners. */
export const sees = (world: World, me: Staff, kind: OwnedKind, record: Owned) =>
  me.pools.includes(record.poolId!) ||
  involves(world, me, kind, record) ||
  hasOriginOf(world, me, kind, record)

/** Whether a member may look at what belongs to a record. In the pool it is open to all who may claim the customer. */
export function seesInside(world: World, me: Staff, kind: OwnedKind, id?: number) {
  const record = world.owned[kind].find(row => row.id === id)
  if (!record) return false
  if (record.pooled) return me.pools.includes(record.poolId!)
  return involves(world, me, kind, record) || hasOriginOf(world, me, kind, record)
}

/** Whether a member may look at a contact or a demand. */
export const seesPart = (world: World, me: Staff, part: Owned) =>
  part.ownerId === me.id ||
  seesInside(world, me, 'Customer', part.customerId) ||
  seesInside(world, me, 'Supplier', part.supplierId) ||
  Boolean(part.chanceIds?.some(id => seesInside(world, me, 'Chance', id)))

/** Whether a contact or a demand is the member's to change. */
export const ownsPart = (me: Staff, part: Owned) =>
  part.ownerId === me.id || hasRight(me, 'everything')

/** The kind that a path names. */
export function ownedKind(world: World, word: string) {
  if (!Object.hasOwn(world.owned, word)) refuse('该数据不存在')
  return word as OwnedKind
}

/** A record for somebody who may look at it. */
export function recordSeenBy<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  kind: Kind,
  id: unknown,
): OwnedKinds[Kind] {
  const record = find(world.owned[kind], id)
  if (!sees(world, me, kind, record)) refuse('您无权查看该数据')
  return record
}

/** Kinds of records have fields of their own for what has been deleted. */
interface Deletable {
  delFlag?: string | number
  delFlg?: string | number
}

/** What has been deleted takes nothing more, nor does a customer who is back in the pool. */
export function refuseGone(kind: OwnedKind, record: Owned & Deletable, status?: number) {
  const isDeleted = String(record.delFlag ?? record.delFlg) === '1'
  if (isDeleted) refuse(`该${kindNames[kind]}已被删除`, status)
  if (record.pooled) refuse(`该${kindNames[kind]}已退回公海，需先从公海领取`, status)
}

/** A record that is still there, for somebody who takes part in it. */
export function recordSharedBy<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  kind: Kind,
  id: unknown,
  otherwise = '您不在该数据的团队中',
): OwnedKinds[Kind] {
  const record = find(world.owned[kind], id)
  refuseGone(kind, record)
  if (!involves(world, me, kind, record)) refuse(otherwise)
  return record
}

/** A record that is still there, for somebody who disposes of it. */
export function recordOwnedBy<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  kind: Kind,
  id: unknown,
): OwnedKinds[Kind] {
  const record = find(world.owned[kind], id)
  refuseGone(kind, record)
  if (roleOf(world, me, kind, record) !== 'ADMIN') refuse('只有所有者可以操作')
  return record
}

/**
 * Whether a member may look at what somebody has submitted: its people, whoever leads the author, and an administrator.
 * A draft is for its author and for administrators.
 */
export function seesSubmitted(
  { staff }: World,
  me: Staff,
  { creator, reviewId, cc }: Submitted,
  isDraft = false,
) {
  if (isDraft) return creator === me.id || me.isAdmin
  const author = staff.find(({ id }) => id === creator)
  const people = [creator, reviewId, ...cc.split(',').map(Number)]
  return people.includes(me.id) || reportsTo(author, me)
}

/** One of these for somebody who may look at it. */
export function submittedSeenBy<Row extends Submitted>(
  world: World,
  me: Staff,
  rows: Row[],
  id: unknown,
  isDraft: (row: Row) => boolean = () => false,
) {
  const row = find(rows, id, '该数据不存在', outOfReach)
  if (seesSubmitted(world, me, row, isDraft(row))) return row
  const wasShown = isDraft(row) && seesSubmitted(world, me, row)
  return refuse(wasShown ? '该数据已被撤回' : '您无权查看该数据', outOfReach)
}
