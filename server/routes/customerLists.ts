// How customers are found: the list with its filters, and the search for a name that is taken.
import type { CustomerRecord, CustomerRow } from '../../src/records/customer.ts'
import { involves, need, sees } from '../access.ts'
import { body, ok, okPage, refuse, type Routes } from '../http.ts'
import type { Customer, Staff } from '../kept.ts'
import { inSpan, isNamed, type TimeQuery } from '../search.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

/**
 * Ids and types may arrive as numbers or as text; `matching` brings them to the type that the
 * customer holds.
 */
export interface CustomerQuery extends TimeQuery {
  ptype: string | number
  fullName: string
  ownerIdArray: (string | number)[]
  custTypeArray: (string | number)[]
  poolIds: (string | number)[]
}

/** Tells the customers that the conditions of a list let through. */
export function matching(query: Partial<CustomerQuery>) {
  // Owners and pools are compared as numbers and types as text, so 7 and '7' select the same
  // owner. A list that is empty or was not sent sets no condition.
  const owners = (query.ownerIdArray ?? []).map(Number)
  const types = (query.custTypeArray ?? []).map(String)
  const pools = (query.poolIds ?? []).map(Number)
  const isInTime = inSpan(query)
  // The lists and the time span are prepared once, outside this function, which then runs for each
  // customer. All conditions must hold together, while within one list a single match is enough.
  return (customer: Customer) =>
    isNamed(customer.fullName, query.fullName) &&
    isInTime(customer.createTime) &&
    (!owners.length || owners.includes(customer.ownerId)) &&
    (!types.length || types.includes(customer.custType)) &&
    (!pools.length || pools.includes(customer.poolId))
}

/** Tells the customers of the scope that the title of the list offers. */
function inScope(world: World, me: Staff, scope: string): (customer: Customer) => boolean {
  const isOwn = ({ ownerId }: Customer) => ownerId === me.id
  switch (scope) {
    case '1':
      return isOwn
    case '3':
      // In a team entry `league` holds the member's id, so this lets through the customers whose
      // team the member is in.
      return ({ id }) => world.matesOf('Customer', id).some(({ league }) => league === me.id)
    case '4': {
      // The set is built once, before the function is returned; inside it, all notes would be read
      // again for each customer. What remains are the member's own customers without a note in the
      // last seven days.
      const followed = followedSince(world, daysAgo(7))
      return customer => isOwn(customer) && !followed.has(customer.id)
    }
    case '5':
      return customer => involves(world, me, 'Customer', customer)
    // Any other scope ends here, also the '0' that stands in when the request names none. It gives
    // all that the member may see.
    default:
      return customer => sees(world, me, 'Customer', customer)
  }
}

/** The customers that somebody has noted something down about. */
function followedSince(world: World, time: number) {
  // The kind has to be checked because `of` holds only the id of a record. Notes with `recordType`
  // 0 do not count as following up, nor does one made exactly at `time`.
  const notes = world.notes.filter(
    note => note.kind === 'Customer' && note.recordType !== 0 && note.createTime > time,
  )
  return new Set(notes.map(note => note.of))
}

/**
 * Only these columns are sent to the list; the other fields of a customer stay behind.
 */
const rowOf = (customer: Customer): CustomerRow => ({
  id: customer.id,
  fullName: customer.fullName,
  deptId: customer.deptId,
  ownerName: customer.ownerName,
  createTime: customer.createTime,
  approvalStatus: customer.approvalStatus,
  developState: customer.developState,
  custType: customer.custType,
})

/** The customers of a pool whose names hold this one. */
const namesakes = (world: World, fullName: string, poolId: unknown) =>
  world.customers.filter(
    customer =>
      customer.poolId === Number(poolId) &&
      customer.delFlag !== '1' &&
      customer.fullName.includes(fullName.trim()),
  )

/** Whether another customer of the pool has this name. */
export const isTaken = (world: World, fullName: string, poolId: unknown, id?: unknown) =>
  namesakes(world, fullName, poolId).some(
    customer => customer.fullName === fullName.trim() && customer.id !== Number(id),
  )

export const customerListRoutes: Routes = (api, world) => {
  for (const path of [
    '/customer/list/:page/:size',
    '/customer/list/fullname/:page/:size',
  ] as const) {
    api.post(path, async c => {
      const { me } = c.var
      need(me, 'seeCustomers')
      const query = await body<CustomerQuery>(c)
      const matches = matching(query)
      const isInScope = inScope(world, me, String(query.ptype ?? 0))
      // Customers in the pool are left out even for their last owner, whose id they still carry.
      // The order of `world.customers` is kept.
      const found = world.customers.filter(
        customer =>
          !customer.pooled && customer.delFlag !== '1' && matches(customer) && isInScope(customer),
      )
      return okPage(c, found.map(rowOf))
    })
  }

  api.post('/customer/fullname/poolId/:page/:size', async c => {
    const { fullName = '', poolId } = await body<CustomerRecord>(c)
    const isOpen = c.var.me.pools.includes(Number(poolId))
    // A pool that is not the member's gives an empty page instead of a refusal. Parts of a name
    // are enough here, unlike in `isTaken`, and an empty name finds all customers of the pool that
    // are not deleted, pooled ones included.
    const found = isOpen ? namesakes(world, fullName, poolId) : []
    return okPage(c, found.map(rowOf))
  })

  api.post('/customer/exist', async c => {
    const { me } = c.var
    const { fullName = '', poolId, id } = await body<CustomerRecord>(c)
    const isOwnPool = me.pools.includes(Number(poolId))
    // A customer's team may rename it, also in a pool that is not theirs.
    const renamed = world.customers.find(
      customer => customer.id === Number(id) && customer.poolId === Number(poolId),
    )
    const mayRename = renamed && involves(world, me, 'Customer', renamed)
    // Access is settled before the name is looked up, so a refused member does not learn whether
    // the name exists.
    if (!isOwnPool && !mayRename) refuse('您无权查看该公海的客户')
    // With the id passed along, a customer that keeps its name does not clash with itself.
    if (isTaken(world, fullName, poolId, id)) refuse('客户名称已存在')
    return ok(c)
  })
}
