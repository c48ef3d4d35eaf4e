// Who takes part in a record, and how it passes to another owner.
import type { TeamMemberRecord } from '../../src/records/team.ts'
import { ownedKind, recordOwnedBy, recordSeenBy, roleOf, sees } from '../access.ts'
import { body, find, ok, refuse, remove, type Api, type Routes } from '../http.ts'
import { inform, noticeCategory } from '../inbox.ts'
import type { Owned, OwnedKind, Staff, TeamMate } from '../kept.ts'
import { kindNames, nameOf } from '../names.ts'
import { copyVisitReports } from '../visits.ts'
import type { World } from '../world.ts'
import { linkTo, tell } from './activities.ts'

/** The records of a kind that belong to a customer; of some kinds the server keeps none. */
export function partsOf(world: World, word: string, customerId: number) {
  if (!Object.hasOwn(world.owned, word)) return []
  const kind = word as OwnedKind
  const rows: Owned[] = world.owned[kind].filter(row => row.customerId === customerId)
  return rows.map(row => ({ kind, row }))
}

/** Makes a colleague a member of the team. Answers whether he wasn't in it already. */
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

/** Tells a colleague what was done with a record, unless he has done it himself. The text holds "$" for the record. */
export function informOf(
  world: World,
  me: Staff,
  colleague: Staff,
  kind: OwnedKind,
  record: Owned,
  text: string,
) {
  if (colleague === me) return
  // What is out of his sight by now stays shut: notices about members open nothing.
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

/** Gives a record to a colleague. The former owner stays in the team if he is to be kept. */
export function handOver<Kind extends OwnedKind>(
  world: World,
  me: Staff,
  { kind, id, heirId, keepOwner }: { kind: Kind; id: unknown; heirId: unknown; keepOwner: boolean },
) {
  const record = recordOwnedBy(world, me, kind, id)
  const heir = find(world.staff, heirId, '该同事不存在')
  if (heir.id === record.ownerId) refuse(`${heir.name}已是所有者`)
  const mates = world.matesOf(kind, record.id)
  const heirAsMate = mates.find(({ league }) => league === heir.id)
  if (heirAsMate) remove(mates, heirAsMate)
  const formerOwner = find(world.staff, record.ownerId)
  giveTo(heir, record)
  if (keepOwner) join(world, kind, record, formerOwner.id)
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
  for (const { row } of kinds.flatMap(word => partsOf(world, word, id))) {
    if (row.ownerId === formerOwner) giveTo(heir, row)
  }
}

/** A change to what one member of a team may do. */
function addChange(
  api: Api,
  world: World,
  method: string,
  path: string,
  done: string,
  change: (mate: TeamMate, mates: TeamMate[]) => void,
) {
  api.on(method, path, async c => {
    const { resourceId, league } = await body(c, { resourceId: Number, league: Number })
    const kind = ownedKind(world, c.req.param('kind')!)
    const record = recordOwnedBy(world, c.var.me, kind, resourceId)
    const mates = world.matesOf(kind, record.id)
    const mate = mates.find(one => one.league === league)
    if (!mate) refuse('该成员已不在团队中')
    change(mate, mates)
    return ok(c, null, done)
  })
}

export const teamRoutes: Routes = (api, world) => {
  api.get('/member/league/right/:kind/:id', c => {
    const kind = ownedKind(world, c.req.param('kind'))
    const record = find<Owned>(world.owned[kind], c.req.param('id'))
    return ok(c, roleOf(world, c.var.me, kind, record))
  })

  api.get('/member/league/list/:kind/:id', c => {
    const kind = ownedKind(world, c.req.param('kind'))
    const record = recordSeenBy(world, c.var.me, kind, c.req.param('id'))
    const owner: TeamMate = { league: record.ownerId, level: 2, hasDynamicNoteRight: true }
    const team = [owner, ...world.matesOf(kind, record.id)]
    return ok(
      c,
      team.map((mate): TeamMemberRecord => {
        const { name, deptName } = find(world.staff, mate.league)
        return { ...mate, display: name, deptName }
      }),
    )
  })

  const activityRight = '/member/league/right/:kind/DynamicNote'
  addChange(api, world, 'PUT', '/member/league/toEditor/:kind', '分配修改权限成功', mate => {
    mate.level = 2
  })
  addChange(api, world, 'PUT', '/member/league/toMember/:kind', '移除修改权限成功', mate => {
    mate.level = 1
  })
  addChange(api, world, 'PUT', activityRight, '分配动态可见成功', mate => {
    mate.hasDynamicNoteRight = true
  })
  addChange(api, world, 'PATCH', activityRight, '移除动态可见成功', mate => {
    mate.hasDynamicNoteRight = false
  })
  addChange(api, world, 'DELETE', '/member/league/del/:kind', '移除成功', (mate, mates) => {
    remove(mates, mate)
  })

  api.post('/member/league/batchAdd/:kind', async c => {
    const { me } = c.var
    const kind = ownedKind(world, c.req.param('kind'))
    const joining = await body(c, [{ resourceId: Number, league: Number, withOther: [String] }])
    for (const { resourceId, league, withOther = [] } of joining) {
      const record = recordOwnedBy(world, me, kind, resourceId)
      const colleague = find(world.staff, league, '该同事不存在')
      const isNew = join(world, kind, record, colleague.id)
      if (isNew) informOf(world, me, colleague, kind, record, '将您加入了$的团队')
      if (withOther.includes('CustomVisit')) copyVisitReports(world, me, record.id, colleague.id)
      for (const part of withOther.flatMap(word => partsOf(world, word, record.id))) {
        const isOwn = roleOf(world, c.var.me, part.kind, part.row) === 'ADMIN'
        if (isOwn) join(world, part.kind, part.row, colleague.id)
      }
    }
    return ok(c)
  })
}
