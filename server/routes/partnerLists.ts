// How customers and suppliers are found: the list with its filters, and the search for a name that is taken.
import { partners } from '../../src/records/partner.ts'
import { involves, need, sees } from '../access.ts'
import { isApproved } from '../approvals.ts'
import { body, ok, okPage, refuse, type Api, type Sent } from '../http.ts'
import type { OwnedKind, OwnedKinds, Partner, PartnerKind, Staff } from '../kept.ts'
import { inSpan, isNamed, timeQuery } from '../search.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

export const partnerQuery = {
  ...timeQuery,
  ptype: String,
  fullName: String,
  ownerIdArray: [Number],
  custTypeArray: [String],
  supTypeArray: [String],
  poolIds: [Number],
}

export const partnersOf = (world: World, kind: PartnerKind): Partner[] => world.owned[kind]

/** "0" trader, "1" factory. */
export const typeOf = (partner: Partner) =>
  'custType' in partner ? partner.custType : partner.supType

/** Whether a partner is somebody's: neither in the pool nor deleted. */
export const isHeld = ({ pooled, delFlag }: Partner) => !pooled && delFlag !== '1'

/** Tells the partners that the conditions of a list let through. */
export function matching(query: Sent<typeof partnerQuery>) {
  const { ownerIdArray: owners = [], poolIds: pools = [] } = query
  const types = query.custTypeArray ?? query.supTypeArray ?? []
  const isInTime = inSpan(query)
  return (partner: Partner) =>
    isNamed(partner.fullName, query.fullName) &&
    isInTime(partner.createTime) &&
    (!owners.length || owners.includes(partner.ownerId)) &&
    (!types.length || types.includes(typeOf(partner))) &&
    (!pools.length || pools.includes(partner.poolId))
}

/** Tells the partners of the scope that the title of the list offers. */
function inScope(
  world: World,
  me: Staff,
  kind: PartnerKind,
  scope = '0',
): (partner: Partner) => boolean {
  const isOwn = ({ ownerId }: Partner) => ownerId === me.id
  switch (scope) {
    case '1':
      return isOwn
    case '3':
      return ({ id }) => world.matesOf(kind, id).some(({ league }) => league === me.id)
    case '4': {
      const followed = followedSince(world, kind, daysAgo(7))
      return partner => isOwn(partner) && !followed.has(partner.id)
    }
    case '5':
      return partner => involves(world, me, kind, partner)
    default:
      return partner => sees(world, me, kind, partner)
  }
}

/** The records that somebody has noted something down about. */
export function followedSince(world: World, kind: OwnedKind, time: number) {
  const notes = world.notes.filter(
    note => note.kind === kind && note.recordType !== 0 && note.createTime > time,
  )
  return new Set(notes.map(note => note.of))
}

/** Tells the partners of a pool whose names hold this one. */
const namesakesOf =
  (fullName: string, inPool: unknown) =>
  ({ fullName: name, poolId, delFlag }: Partner) =>
    poolId === Number(inPool) && delFlag !== '1' && name.includes(fullName.trim())

/** Whether another partner of the pool has this name. */
export const isTaken = (
  world: World,
  kind: PartnerKind,
  { fullName = '', poolId, id }: { fullName?: string; poolId?: unknown; id?: unknown },
) =>
  partnersOf(world, kind)
    .filter(namesakesOf(fullName, poolId))
    .some(partner => partner.fullName === fullName.trim() && partner.id !== Number(id))

export function addPartnerLists<Kind extends PartnerKind>(
  api: Api,
  world: World,
  kind: Kind,
  rowOf: (partner: OwnedKinds[Kind]) => object,
) {
  const { path, word } = partners[kind]
  const all = world.owned[kind]

  for (const list of [`/${path}/list/:page/:size`, `/${path}/list/fullname/:page/:size`]) {
    api.post(list, async c => {
      const { me } = c.var
      need(me, `see${kind}s`)
      const query = await body(c, partnerQuery)
      const matches = matching(query)
      const isInScope = inScope(world, me, kind, query.ptype)
      const found = all.filter(partner => isHeld(partner) && matches(partner) && isInScope(partner))
      return okPage(c, found.map(rowOf))
    })
  }

  // The partners of one member that orders are written for.
  api.post(`/${path}/list/fullname/owner/:page/:size`, async c => {
    const { me } = c.var
    const { fullName, loginUId } = await body(c, { fullName: String, loginUId: Number })
    const found = all.filter(
      partner =>
        partner.ownerId === loginUId &&
        isApproved(partner) &&
        isHeld(partner) &&
        isNamed(partner.fullName, fullName) &&
        sees(world, me, kind, partner),
    )
    return okPage(c, found.map(rowOf))
  })

  api.post(`/${path}/fullname/poolId/:page/:size`, async c => {
    const { fullName = '', poolId = 0 } = await body(c, { fullName: String, poolId: Number })
    const isOpen = c.var.me.pools.includes(poolId)
    const found = isOpen ? all.filter(namesakesOf(fullName, poolId)) : []
    return okPage(c, found.map(rowOf))
  })

  api.post(`/${path}/exist`, async c => {
    const { me } = c.var
    const asked = await body(c, { fullName: String, poolId: Number, id: Number })
    const isOwnPool = me.pools.includes(asked.poolId ?? 0)
    // A partner's team may rename it, also in a pool that is not theirs.
    const renamed = all.find(({ id, poolId }) => id === asked.id && poolId === asked.poolId)
    const mayRename = renamed && involves(world, me, kind, renamed)
    if (!isOwnPool && !mayRename) refuse(`您无权查看该公海的${word}`)
    if (isTaken(world, kind, asked)) refuse(`${word}名称已存在`)
    return ok(c)
  })
}
