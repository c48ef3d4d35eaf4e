// How customers and suppliers are found, by the conditions of a list or by a name that is taken.
import { partners } from '../../src/records/partner.ts'
import { foundBy, readAlike } from '../../src/records/search.ts'
import type { Sent } from '../http.ts'
import type { Partner, PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'
import { typeOf } from './partners.ts'
import { inSpan, timeQuery } from './spans.ts'

export const partnerQuery = {
  ...timeQuery,
  ptype: String,
  fullName: String,
  ownerIdArray: [Number],
  custTypeArray: [String],
  supTypeArray: [String],
  poolIds: [Number],
}

const partnersOf = (world: World, kind: PartnerKind): Partner[] => world.owned[kind]

/** Tells the partners that the conditions of a list let through. Its rows may show more texts than the name. */
export function matching<One extends Partner>(
  query: Sent<typeof partnerQuery>,
  moreOf: (partner: One) => string | undefined = () => undefined,
) {
  const { ownerIdArray: owners = [], poolIds: pools = [] } = query
  const types = query.custTypeArray ?? query.supTypeArray ?? []
  const isFound = foundBy(query.fullName)
  const isInTime = inSpan(query)
  return (partner: One) =>
    isFound(partner.fullName, moreOf(partner)) &&
    isInTime(partner.createTime) &&
    (!owners.length || owners.includes(partner.ownerId)) &&
    (!types.length || types.includes(typeOf(partner))) &&
    (!pools.length || pools.includes(partner.poolId))
}

/** Tells the partners of a pool whose names hold this one. */
export function namesakesOf(fullName: string, inPool: unknown) {
  const isFound = foundBy(fullName)
  return ({ fullName: name, poolId, delFlag }: Partner) =>
    poolId === Number(inPool) && delFlag !== '1' && isFound(name)
}

/** Why a partner can't have this name, if another one of the pool has it: where that one is. */
export function whyTaken(
  world: World,
  kind: PartnerKind,
  { fullName = '', poolId, id }: { fullName?: string; poolId?: unknown; id?: unknown },
) {
  const { word } = partners[kind]
  const namesake = partnersOf(world, kind)
    .filter(namesakesOf(fullName, poolId))
    .find(partner => readAlike(partner.fullName, fullName) && partner.id !== Number(id))
  if (!namesake) return
  return namesake.pooled ? `该${word}在公海中，可从公海领取` : `${word}名称已存在,请重新输入`
}
