// Colleagues and departments, and who takes part in which record.
import type { DeptNode } from '../src/records/member.ts'
import type { LinkResourceType, TeamAddItem, TeamMemberRecord } from '../src/records/team.ts'
import { linkTo } from './activities.ts'
import type { Staff } from './people.ts'
import { body, need, ok, pageOf, refuse, Refusal, type Family } from './server.ts'
import { profileOf } from './session.ts'
import type { World } from './world.ts'

/** What every record with a team has. */
export interface Owned {
  id: number
  ownerId: number
  ownerName: string
  /** The customer or supplier that the record belongs to, and the opportunities that it is joined to. */
  customerId?: number
  supplierId?: number
  chanceIds?: number[]
  /** The pool in which a customer's or supplier's business stays. */
  poolId?: number
  /** A customer that waits in the pool for its next owner; the owner is the last one. */
  pooled?: boolean
}
/**
 * The stored part of a membership; row adds the name and the department when a team is listed.
 */
export type TeamMate = Pick<TeamMemberRecord, 'league' | 'level' | 'hasDynamicNoteRight'>

/** The lists of the records that have a team, by the word of their kind. */
export function createTeams(owned: Partial<Record<LinkResourceType, Owned[]>>) {
  // Kept apart from the records and keyed by kind and id, as in Customer/7, so equal ids of
  // different kinds don't share a team.
  const teams = new Map<string, TeamMate[]>()
  return {
    owned,
    /** Those who take part in a record beside its owner. */
    matesOf(kind: LinkResourceType, id: number | string) {
      const key = `${kind}/${id}`
      const mates = teams.get(key) ?? []
      // Stored even when new and empty, because callers push into the returned array and expect
      // the change to last.
      teams.set(key, mates)
      return mates
    },
  }
}

/** What a member may do with a record. */
export function roleOf(world: World, me: Staff, kind: LinkResourceType, record: Owned) {
  // Right 9999 makes a member ADMIN of any record. An owner is one only while the record isn't
  // pooled, since ownerId then still names the last owner.
  if (me.rights.includes(9999) || (record.ownerId === me.id && !record.pooled)) return 'ADMIN'
  const mate = world.matesOf(kind, record.id).find(({ league }) => league === me.id)
  if (!mate) return 'NONE'
  return mate.level === 2 ? 'EDITOR' : 'MEMBER'
}

// Whoever leads nobody has no subordinates; an administrator has everybody.
export const reportsTo = (member: Staff | undefined, me: Staff) =>
  me.isAdmin || member?.leaderId === me.id

/** Whether a record is the member's or his people's, or he takes part in it. */
export const involves = (world: World, me: Staff, kind: LinkResourceType, record: Owned) =>
  roleOf(world, me, kind, record) !== 'NONE' ||
  (!record.pooled &&
    reportsTo(
      world.staff.find(({ id }) => id === record.ownerId),
      me,
    ))

/** Partners can be looked at by everybody who works with their pool. */
export const sees = (world: World, me: Staff, kind: LinkResourceType, record: Owned) =>
  me.pools.includes(record.poolId!) || involves(world, me, kind, record)

const flat = (dept: DeptNode): DeptNode[] => [dept, ...(dept.children ?? []).flatMap(flat)]
export const deptName = ({ company }: World, dept: number | string) =>
  flat(company).find(({ id }) => id === Number(dept))?.name ?? ''
const bare = ({ id, name, idPath, code }: DeptNode) => ({ id, name, idPath, code })
/**
 * -1 sets no limit. Otherwise the id must equal a whole segment of the path, so 12 is found in
 * 1/12/40 but not in 1/123.
 */
const within = (path: string, dept: number | string) =>
  Number(dept) === -1 || path.split('/').includes(String(dept))

export const teamApi: Family = (api, world) => {
  const depts = () => flat(world.company)
  // Passing through profileOf keeps fields such as account and rights out of the answers. An empty
  // name keeps everybody whom wanted accepts.
  const colleagues = (wanted: (member: Staff) => boolean, name = '') =>
    world.staff.filter(member => member.name.includes(name.trim()) && wanted(member)).map(profileOf)

  api.post('/member/member/select/all', async c => {
    const {
      busiFlag,
      deptId = -1,
      name,
    } = await body<{ busiFlag: string | boolean; deptId: number | string; name: string }>(c)
    // The flag may come as a string or a boolean, hence the comparison as text. Unless it is true,
    // members with busiFlag are left out.
    return ok(
      c,
      colleagues(
        member =>
          within(member.idPath, deptId) && (String(busiFlag) === 'true' || !member.busiFlag),
        name,
      ),
    )
  })
  api.post('/member/member/select/fuzzyAll', async c =>
    ok(
      c,
      colleagues(() => true, (await body<{ key: string }>(c)).key),
    ),
  )
  // The commercial staff, who approve.
  api.post('/member/member/select/busiDept/byUser/:page/:size', async c => {
    const { key = '' } = await body<{ key: string }>(c)
    const found = world.staff.filter(
      ({ busiFlag, name, email, mobile }) =>
        busiFlag && [name, email, mobile].some(text => text.includes(key.trim())),
    )
    return ok(c, pageOf(found.map(profileOf), c.req.param('page'), c.req.param('size')))
  })
  api.post('/member/member/selectMemberByVisit', async c => {
    const { secondarySector, name } = await body<{ secondarySector: string; name: string }>(c)
    return ok(
      c,
      colleagues(member => member.secondarySector === secondarySector, name),
    )
  })
  api.post('/member/member/getSuborUser', async c => {
    const { name } = await body<{ name: string }>(c)
    return ok(
      c,
      colleagues(member => reportsTo(member, c.var.me), name),
    )
  })
  api.post('/member/member/getSuborUserCloudOneSelf', async c => {
    const { name } = await body<{ name: string }>(c)
    // Each member is tested once, so an administrator, who meets both conditions for himself,
    // isn't listed twice.
    return ok(
      c,
      colleagues(member => member === c.var.me || reportsTo(member, c.var.me), name),
    )
  })

  // An unknown id gets the whole company tree.
  api.get('/member/dept/select/all/json/:id', c =>
    ok(c, depts().find(({ id }) => id === Number(c.req.param('id'))) ?? world.company),
  )
  api.get('/member/dept/select/all/:id', c =>
    ok(
      c,
      depts()
        .filter(({ idPath }) => within(idPath, c.req.param('id')))
        .map(bare),
    ),
  )
  api.post('/member/dept/fuzzyByName', async c => {
    const { key = '' } = await body<{ key: string }>(c)
    return ok(
      c,
      depts()
        .filter(({ name }) => name.includes(key.trim()))
        .map(bare),
    )
  })

  // Does nothing for the owner or for someone already in the team, so adding twice changes nothing
  // and keeps a level given earlier. New mates start at level 1, which roleOf reads as MEMBER.
  const join = (mates: TeamMate[], record: Owned, league: number) => {
    if (league !== record.ownerId && !mates.some(mate => mate.league === league))
      mates.push({ league, level: 1, hasDynamicNoteRight: true })
  }
  /** A record and its team, which only the owner may change. */
  function recordFor(me: Staff, kind: string, id: number | string | undefined, toChange = false) {
    // The cast checks nothing. A word that isn't a kind finds no list, and the refusal below
    // answers it like a missing record.
    const word = kind as LinkResourceType
    const record = world.owned[word]?.find(row => row.id === Number(id))
    if (!record) throw new Refusal('该数据不存在')
    if (toChange && roleOf(world, me, word, record) !== 'ADMIN')
      throw new Refusal('只有所有者可以修改团队成员')
    return { record, mates: world.matesOf(word, record.id) }
  }
  const row = ({ league, ...rights }: TeamMate): TeamMemberRecord => {
    const { name: display, deptName } = world.staff.find(({ id }) => id === league)!
    return { display, deptName, league, ...rights }
  }

  api.get('/member/league/right/:kind/:id', c => {
    const { kind, id } = c.req.param()
    return ok(
      c,
      roleOf(world, c.var.me, kind as LinkResourceType, recordFor(c.var.me, kind, id).record),
    )
  })
  api.get('/member/league/list/:kind/:id', c => {
    const { kind, id } = c.req.param()
    // Without toChange nothing is asked about the member's role, so reading the team needs the
    // check that follows.
    const { record, mates } = recordFor(c.var.me, kind, id)
    if (!sees(world, c.var.me, kind as LinkResourceType, record))
      return refuse(c, '您无权查看该团队')
    // The owner isn't stored among the mates, so his row is made up here and comes first, with the
    // level of an editor.
    return ok(c, [
      row({ league: record.ownerId, level: 2, hasDynamicNoteRight: true }),
      ...mates.map(row),
    ])
  })

  type Change = (mate: TeamMate, mates: TeamMate[]) => void
  // Five changes to a single mate share the handler below; each entry gives its method, path,
  // effect and message of success.
  const changes: [method: string, path: string, change: Change, done: string][] = [
    [
      'PUT',
      '/member/league/toEditor/:kind',
      mate => {
        mate.level = 2
      },
      '分配修改权限成功',
    ],
    [
      'PUT',
      '/member/league/toMember/:kind',
      mate => {
        mate.level = 1
      },
      '移除修改权限成功',
    ],
    [
      'PUT',
      '/member/league/right/:kind/DynamicNote',
      mate => {
        mate.hasDynamicNoteRight = true
      },
      '分配动态可见成功',
    ],
    [
      'PATCH',
      '/member/league/right/:kind/DynamicNote',
      mate => {
        mate.hasDynamicNoteRight = false
      },
      '移除动态可见成功',
    ],
    [
      'DELETE',
      '/member/league/del/:kind',
      (mate, mates) => {
        mates.splice(mates.indexOf(mate), 1)
      },
      '移除成功',
    ],
  ]
  for (const [method, path, change, done] of changes) {
    api.on(method, path, async c => {
      const { resourceId, league } = await body<{ resourceId: number | string; league: number }>(c)
      // The last argument asks for the ADMIN role, so an editor or a plain member is refused
      // before anything changes.
      const { mates } = recordFor(c.var.me, c.req.param('kind')!, resourceId, true)
      const mate = mates.find(one => one.league === Number(league))
      if (!mate) return refuse(c, '该成员已不在团队中')
      change(mate, mates)
      return ok(c, null, done)
    })
  }
  api.post('/member/league/batchAdd/:kind', async c => {
    const items: TeamAddItem[] = JSON.parse(await c.req.text())
    for (const { resourceId, league, withOther } of items) {
      const { record, mates } = recordFor(c.var.me, c.req.param('kind'), resourceId, true)
      join(mates, record, league)
      for (const kind of withOther) {
        // Takes the new member along into the rows whose customerId is this record. join passes
        // over those that he owns.
        for (const row of world.owned[kind] ?? [])
          if (row.customerId === record.id) join(world.matesOf(kind, row.id), row, league)
      }
    }
    return ok(c)
  })

  /** Gives a record to a colleague; the former owner stays in the team if he is to be kept. */
  function handOver(
    me: Staff,
    kind: LinkResourceType,
    id: number | string | undefined,
    heirId: number | string | undefined,
    keep: boolean,
  ) {
    // The refusals come before the first change, so a handover that is turned down leaves record
    // and team as they were.
    const { record, mates } = recordFor(me, kind, id, true)
    const heir = world.staff.find(one => one.id === Number(heirId))
    if (!heir) throw new Refusal('该同事不存在')
    if (heir.id === record.ownerId) throw new Refusal(`${heir.name}已是所有者`)
    // The heir leaves the mates because he becomes the owner. With owner 5, mates 7 and 9, heir 7
    // and keep set, the mates end as 9 and 5, under owner 7.
    const others = mates.filter(({ league }) => league !== heir.id)
    if (keep) others.push({ league: record.ownerId, level: 1, hasDynamicNoteRight: true })
    // Replaced in place, as matesOf hands out this same array and a new one would not reach the
    // stored team.
    mates.splice(0, mates.length, ...others)
    // Read before the assignment below overwrites it; /customer/changeowner needs it to find the
    // rows that move too.
    const former = record.ownerId
    // Id and name travel together so that ownerName can't lag behind ownerId. The companion rows
    // of a customer get the same pair.
    const change = { ownerId: heir.id, ownerName: heir.name }
    Object.assign(record, change)
    world.tell(me, kind, record.id, `转移给了 ${linkTo('U', heir.id, heir.name)}`)
    return { record, former, change }
  }

  /** What moves with a customer, by the codes of the request. */
  const companions: Record<string, LinkResourceType> = {
    1: 'Contact',
    2: 'Chance',
    C: 'Requirement',
    a: 'CustomVisit',
  }

  api.post('/customer/changeowner', async c => {
    need(c, 1014)
    const {
      custId,
      destOwnerId,
      resTypeLimts = [],
      isMber,
    } = await body<{ custId: number; destOwnerId: number; resTypeLimts: string[]; isMber: number }>(
      c,
    )
    const { record, former, change } = handOver(
      c.var.me,
      'Customer',
      custId,
      destOwnerId,
      isMber === 1,
    )
    // Codes outside companions add nothing. The codes 1 and C, for instance, collect all contacts
    // and requirements, which the next line narrows.
    for (const row of resTypeLimts.flatMap(code => world.owned[companions[code]] ?? [])) {
      // Rows of this customer that belong to someone else stay with them. As record already has
      // the new owner, the comparison needs former.
      if (row.customerId === record.id && row.ownerId === former) Object.assign(row, change)
    }
    return ok(c)
  })
  api.post('/chance/chanceTransform', async c => {
    need(c, 1514)
    const { chanceId, targetOwnerId, isPersist } = await body<{
      chanceId: number
      targetOwnerId: number
      isPersist: string
    }>(c)
    // isPersist is text here, whereas isMber above is a number; both say whether the former owner
    // stays in the team.
    handOver(c.var.me, 'Chance', chanceId, targetOwnerId, isPersist === '1')
    return ok(c)
  })
  api.get('/order/transfer/:id/:heir', c => {
    need(c, 1614)
    const { id, heir } = c.req.param()
    // Two kinds of order share this address. An id not among the car orders is looked for in
    // Orders, and handOver refuses it if it isn't there either.
    const kind = world.owned.CarOrder?.some(order => order.id === Number(id))
      ? 'CarOrder'
      : 'Orders'
    const { customerId } = handOver(c.var.me, kind, id, heir, true).record
    const customer = world.owned.Customer?.find(row => row.id === customerId)
    // Brings the heir into the customer's team as well; nothing happens if he owns the customer or
    // is in the team already.
    if (customer) join(world.matesOf('Customer', customer.id), customer, Number(heir))
    return ok(c)
  })
}
