// Which records hang together.
import { ownedKind, seesInside } from '../business/access.ts'
import { kindNames } from '../business/names.ts'
import { find, ok, refuse, type Routes } from '../http.ts'
import type { Owned, OwnedKind, Staff } from '../kept.ts'

/**
 * For a kind other than these three nothing is returned, which the filter in `linksOf` takes as a
 * no.
 */
function belongsTo(row: Owned, kind: OwnedKind, id: number) {
  switch (kind) {
    case 'Customer':
      return row.customerId === id
    case 'Supplier':
      return row.supplierId === id
    case 'Chance':
      return row.chanceIds?.includes(id)
  }
}

export const linkRoutes: Routes = (api, world) => {
  /** The ids of what belongs to a record, by kind. */
  function linksOf(me: Staff, word: string, id: string) {
    const kind = ownedKind(world, word)
    const record = find<Owned>(world.owned[kind], id)
    // Access is checked once, for the record asked about; the ids found below are not checked one
    // by one.
    if (!seesInside(world, me, kind, record.id)) refuse(`您不在该${kindNames[kind]}的团队中`)
    const links = new Map<string, number[]>()
    // The record's own chances go in first. If the loop finds chances that belong to the record,
    // `set` replaces this entry and does not add to it.
    if (record.chanceIds?.length) links.set('Chance', record.chanceIds)
    for (const [other, rows] of Object.entries(world.owned)) {
      const ids = rows.filter(row => belongsTo(row, kind, record.id)).map(row => row.id)
      // A kind without links gets no entry at all, so readers of the map must expect it to be
      // missing.
      if (ids.length) links.set(other, ids)
    }
    return links
  }

  // These must be registered before the route with `:target`, which would also fit the first path
  // and read `noright` as the kind.
  for (const path of [
    '/member/res_link/targets/noright/:kind/:id',
    '/member/res_link/targets/:kind/:id',
  ] as const) {
    api.get(path, c => {
      const { kind, id } = c.req.param()
      return ok(c, Object.fromEntries(linksOf(c.var.me, kind, id)))
    })
  }
  api.get('/member/res_link/targets/:kind/:id/:target', c => {
    const { kind, id, target } = c.req.param()
    const ids = linksOf(c.var.me, kind, id).get(target) ?? []
    return ok(
      c,
      ids.map(tgtId => ({ tgtId })),
    )
  })
}
