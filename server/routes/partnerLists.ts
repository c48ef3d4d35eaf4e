// How customers and suppliers are found: the list with its filters, and the search for a name that is taken.
import { partners } from '../../src/records/partner.ts'
import { foundBy } from '../../src/records/search.ts'
import { involves, need, sees } from '../business/access.ts'
import { unfollowed } from '../business/activities.ts'
import { customerRow } from '../business/customers.ts'
import { matching, namesakesOf, partnerQuery, whyTaken } from '../business/partnerSearch.ts'
import { isHeld } from '../business/partners.ts'
import { supplierRow } from '../business/suppliers.ts'
import { body, ok, okPage, refuse, type Api, type Routes } from '../http.ts'
import type { OwnedKinds, Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'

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
      const isUnfollowed = unfollowed(world, kind)
      return partner => isOwn(partner) && isUnfollowed(partner)
    }
    case '5':
      return partner => involves(world, me, kind, partner)
    default:
      return partner => sees(world, me, kind, partner)
  }
}

function addLists<Kind extends PartnerKind>(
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
      const found = all
        .filter(partner => isHeld(partner) && matches(partner) && isInScope(partner))
        .sort((one, other) => other.createTime - one.createTime)
      return okPage(c, found.map(rowOf))
    })
  }

  // The partners of one member that orders are written for. Those who aren't approved yet are told apart by their row.
  api.post(`/${path}/list/fullname/owner/:page/:size`, async c => {
    const { me } = c.var
    const { fullName, loginUId } = await body(c, { fullName: String, loginUId: Number })
    const isFound = foundBy(fullName)
    const found = all.filter(
      partner =>
        partner.ownerId === loginUId &&
        isHeld(partner) &&
        isFound(partner.fullName) &&
        sees(world, me, kind, partner),
    )
    return okPage(c, found.map(rowOf))
  })

  api.post(`/${path}/fullname/poolId/:page/:size`, async c => {
    const { fullName = '', poolId = 0 } = await body(c, { fullName: String, poolId: Number })
    const isOpen = c.var.me.pools.includes(poolId)
    const found = isOpen ? all.filter(namesakesOf(fullName, poolId)) : []
    // The last owner of a customer in the pool is nobody to ask.
    const rows = found.map(one => (one.pooled ? { ...rowOf(one), ownerName: '公海' } : rowOf(one)))
    return okPage(c, rows)
  })

  api.post(`/${path}/exist`, async c => {
    const { me } = c.var
    const asked = await body(c, { fullName: String, poolId: Number, id: Number })
    const isOwnPool = me.pools.includes(asked.poolId ?? 0)
    // A partner's team may rename it, also in a pool that is not theirs.
    const renamed = all.find(({ id, poolId }) => id === asked.id && poolId === asked.poolId)
    const mayRename = renamed && involves(world, me, kind, renamed)
    if (!isOwnPool && !mayRename) refuse(`您无权查看该公海的${word}`)
    const problem = whyTaken(world, kind, asked)
    if (problem) refuse(problem)
    return ok(c)
  })
}

export const partnerListRoutes: Routes = (api, world) => {
  addLists(api, world, 'Customer', customerRow)
  addLists(api, world, 'Supplier', supplier => supplierRow(world, supplier))
}
