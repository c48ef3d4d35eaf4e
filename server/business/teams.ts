// Who takes part in a record, and how it passes to another owner.
import { find, refuse, remove } from '../http.ts'
import type { Owned, OwnedKind, Staff, TeamMate } from '../kept.ts'
import type { World } from '../world.ts'
import { recordOwnedBy, sees } from './access.ts'
import { linkTo, tell } from './activities.ts'
import { inform, noticeCategory } from './inbox.ts'
import { kindNames, nameOf } from './names.ts'

/** The records of a kind that belong to a customer; of some kinds the server keeps none. */
export function partsOf(world: World, word: string, customerId: number) {
  if (!Object.hasOwn(world.owned, word)) return []
  const kind = word as OwnedKind
  const rows: Owned[] = world.owned[kind].filter(row => row.customerId === customerId)
  return rows.map(row => ({ kind, row }))
}

/** Makes a colleague a member of the team. Answers whether they weren't in it already. */
export function join(
  world: World,
  kind: OwnedKind,
  record: Owned,
  league: number,
  level: TeamMate['level'] = 1,
) {
  const mates = world.matesOf(kind, record.id)
  const isIn = league === record.ownerId || mates.some(mate => mate.league === league)
  if (!isIn) mates.push({ league, level, hasDynamicNoteRight: true })
  return !isIn
}

/** Tells a colleague what was done with a record, unless they have done it themselves. The text holds "$" for the record. */
export function informOf(
  world: World,
  me: Staff,
  colleague: Staff,
  kind: OwnedKind,
  record: Owned,
  text: string,
) {
  if (colleague === me) return
  // What is out of their sight by now stays shut: notices about members open nothing.
  const isSeen = sees(world, colleague, kind, record)
  inform(world, me, colleague.id, 'notices', {
    category: noticeCategory[kind],
    eventDesc: text.replace('$', () => `${kindNames[kind]}“${nameOf(record)}”`),
    ...(isSeen ? { kind, id: record.id } : { kind: 'Member', id: record.ownerId }),
  })
}

/** The record belongs to the owner's department, too. */
export function giveTo(owner: Staff, record: Owned) {
  record.ownerId = owner.id
  record.ownerName = owner.name
  if ('deptId' in record) record.deptId = owner.deptId
}

/** Whoever becomes the owner is none of the others in the team any more. */
function passOn(world: World, heir: Staff, kind: OwnedKind, record: Owned) {
  const mates = world.matesOf(kind, record.id)
  const heirAsMate = mates.find(({ league }) => league === heir.id)
  if (heirAsMate) remove(mates, heirAsMate)
  giveTo(heir, record)
}

/** Gives a record to a colleague. The former owner stays in the team if wanted. */
export function handOver<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  { kind, id, heirId, keepOwner }: { kind: Kind; id: unknown; heirId: unknown; keepOwner: boolean },
) {
  const record = recordOwnedBy(world, me, kind, id)
  const heir = find(world.staff, heirId, '该同事不存在')
  if (heir.id === record.ownerId) refuse(`${heir.name}已是所有者`)
  const formerOwner = find(world.staff, record.ownerId)
  passOn(world, heir, kind, record)
  if (keepOwner) join(world, kind, record, formerOwner.id)
  // Whoever goes on with a customer's business works with the customer, too.
  const customer = world.customers.find(({ id }) => id === record.customerId)
  if (customer && !customer.pooled) join(world, 'Customer', customer, heir.id)
  tell(world, me, kind, record.id, `转移给了 ${linkTo('Member', heir.id, heir.name)}`)
  informOf(world, me, heir, kind, record, '将$转移给了您')
  informOf(world, me, formerOwner, kind, record, `将您的$转移给了${heir.name}`)
  return record
}

/** What the former owner of a customer kept with it passes to the new one: the records of these kinds. */
export function handOverParts(
  world: World,
  kinds: string[],
  { id, ownerId }: Owned,
  formerOwner: number,
) {
  const heir = find(world.staff, ownerId)
  for (const { kind, row } of kinds.flatMap(word => partsOf(world, word, id))) {
    if (row.ownerId === formerOwner) passOn(world, heir, kind, row)
  }
}
