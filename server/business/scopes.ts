// What the lists of orders and pre-orders have in common: their scopes, and the sums of what they show.
import { sumOf } from '../../src/records/money.ts'
import type { CurrencyTotal } from '../../src/records/order.ts'
import type { OwnedKind, OwnedKinds, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { involves, reportsTo, sees, takesPart } from './access.ts'
import { currencies } from './codes.ts'

interface ListQuery {
  /** One of the scopes below. */
  type?: string
  /** The record whose list it is; the module's own list has none. */
  customerId?: number
  chanceId?: number
}

const scopes = [
  { id: 'All', name: '全部订单' },
  { id: 'Own', name: '我负责的订单' },
  { id: 'Joined', name: '我参与的订单' },
  { id: 'People', name: '下属的订单' },
]

function inScope<Kind extends OwnedKind>(world: World, me: Staff, kind: Kind, scope: string) {
  const people = new Set(world.staff.filter(member => reportsTo(member, me)).map(({ id }) => id))
  return (record: OwnedKinds[Kind]) => {
    switch (scope) {
      case 'Own':
        return record.ownerId === me.id
      case 'Joined':
        return takesPart(world, me, kind, record)
      case 'People':
        return record.ownerId !== me.id && people.has(record.ownerId)
      default:
        return true
    }
  }
}

/**
 * The records of a member's own work that the conditions of a list let through. At a customer or an opportunity, all
 * that the member may look at.
 */
export const found = <Kind extends OwnedKind>(
  world: World,
  me: Staff,
  kind: Kind,
  matches: (record: OwnedKinds[Kind]) => boolean,
  { type: scope = 'All', customerId, chanceId }: ListQuery,
) => {
  const all: OwnedKinds[Kind][] = world.owned[kind]
  const isInScope = inScope(world, me, kind, scope)
  const isShown = customerId || chanceId ? sees : involves
  return all.filter(
    record => matches(record) && isInScope(record) && isShown(world, me, kind, record),
  )
}

/** The scopes by id, with the number of their records; one without any is left out. */
export function countScopes<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  kind: Kind,
  records: OwnedKinds[Kind][],
) {
  const counted = scopes.map(({ id, name }) => {
    const { length } = records.filter(inScope(world, me, kind, id))
    return { id, text: `${name}(${length})`, isOffered: id === 'All' || length > 0 }
  })
  const offered = counted.filter(({ isOffered }) => isOffered)
  return Object.fromEntries(offered.map(({ id, text }) => [id, text]))
}

/** The sums of a list, one for each currency. A draft that has none yet adds nothing to any. */
export const totalsOf = (rows: { amount: number; priceUnit: string }[]): CurrencyTotal[] =>
  currencies.flatMap(({ unit: priceUnit }) => {
    const ofUnit = rows.filter(row => row.priceUnit === priceUnit)
    return ofUnit.length ? { amount: sumOf(ofUnit.map(({ amount }) => amount)), priceUnit } : []
  })
