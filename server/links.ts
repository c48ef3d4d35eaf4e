// Which records hang together, and who may read what belongs to a partner.
import type { LinkResourceType, ResourceLinks } from '../src/records/team.ts'
import type { Staff } from './people.ts'
import { ok, Refusal, type Family } from './server.ts'
import { involves, type Owned } from './team.ts'
import type { World } from './world.ts'

const hangsOn = (row: Owned, kind: string, id: number) =>
  kind === 'Customer'
    ? row.customerId === id
    : kind === 'Supplier'
      ? row.supplierId === id
      : kind === 'Chance' && row.chanceIds?.includes(id)

/** Opens a partner or an opportunity to those whom it involves; what lies in the pool is open to all who may claim it. */
function reads(world: World, me: Staff, kind: LinkResourceType, id?: number) {
  const record = world.owned[kind]?.find(row => row.id === id)
  return (
    record &&
    (record.pooled ? me.pools.includes(record.poolId!) : involves(world, me, kind, record))
  )
}

/** Whether a member may read a contact or a demand. */
export const mayRead = (world: World, me: Staff, row: Owned) =>
  row.ownerId === me.id ||
  reads(world, me, 'Customer', row.customerId) ||
  reads(world, me, 'Supplier', row.supplierId) ||
  row.chanceIds?.some(id => reads(world, me, 'Chance', id))

export const linkApi: Family = (api, world) => {
  function linksOf(me: Staff, code: string, id: number) {
    const kind = code as LinkResourceType
    const record = world.owned[kind]?.find(row => row.id === id)
    if (!record) throw new Refusal('该数据不存在')
    const links: ResourceLinks = record.chanceIds?.length ? { Chance: record.chanceIds } : {}
    if (!reads(world, me, kind, id)) return links
    for (const [other, rows] of Object.entries(world.owned)) {
      const ids = rows.filter(row => hangsOn(row, code, id)).map(row => row.id)
      if (ids.length) links[other as LinkResourceType] = ids
    }
    return links
  }
  for (const path of [
    '/member/res_link/targets/noright/:code/:id',
    '/member/res_link/targets/:code/:id',
  ] as const) {
    api.get(path, c => ok(c, linksOf(c.var.me, c.req.param('code'), Number(c.req.param('id')))))
  }
  api.get('/member/res_link/targets/:code/:id/:kind', c => {
    const { code, id, kind } = c.req.param()
    return ok(
      c,
      (linksOf(c.var.me, code, Number(id))[kind as LinkResourceType] ?? []).map(tgtId => ({
        tgtId,
      })),
    )
  })
}
