// What customers need of which material.
import type { DemandRecord } from '../src/records/demand.ts'
import { several } from './catalog.ts'
import { mayRead } from './links.ts'
import type { Staff } from './people.ts'
import { body, invalid, nextId, ok, pageOf, Refusal, type Family } from './server.ts'
import { involves, type Owned } from './team.ts'
import type { World } from './world.ts'

type Demand = DemandRecord & Owned & { customerId: number }

/**
 * Each row holds material, quality standard and consumption, in the order in which createDemands
 * takes them apart.
 */
const needs = [
  ['聚丙烯 PP T20', '低气味，满足车内 VOC 要求', '120'],
  ['ABS 阻燃级', 'UL94 V-0', '45.5'],
  ['PA66 GF30', '耐热 120℃', '30'],
]

/**
 * Gives each customer the first several(i) rows of needs. Ids step by 4 per customer, which leaves
 * room for the three rows: i = 2, n = 1 gives 30010. Every second row has no inventory; the others
 * get 10 + i tons.
 */
export const createDemands = (customers: Owned[]) => ({
  demands: customers.flatMap(({ id: customerId, ownerId, ownerName }, i) =>
    needs.slice(0, several(i)).map(([material, qualityStandard, consumption], n): Demand => ({
      id: 30_001 + i * 4 + n,
      customerId,
      ownerId,
      ownerName,
      material,
      qualityStandard,
      consumption,
      inventoryOfDay: n % 2 ? null : `${10 + i}吨`,
    })),
  ),
})

/**
 * Stores a demand in front of the others, owned by the member who adds it. Missing fields become
 * "", but null is kept. Rights and the material are for the caller to check.
 */
export function addDemand(
  world: World,
  { id: ownerId, name: ownerName }: Staff,
  customerId: number,
  demand: Partial<DemandRecord>,
) {
  const { material = '', qualityStandard = '', consumption = '', inventoryOfDay = '' } = demand
  world.demands.unshift({
    id: nextId(world.demands),
    customerId,
    ownerId,
    ownerName,
    material,
    qualityStandard,
    consumption,
    inventoryOfDay,
  })
}

export const demandApi: Family = (api, world) => {
  api.post('/demand/list/ids/:page/:size', async c => {
    const { ids = [] } = await body<{ ids: number[] }>(c)
    // Demands that the member may not read are left out without a word. The result follows the
    // order of the store, not that of ids.
    const found = world.demands.filter(
      demand => ids.includes(demand.id) && mayRead(world, c.var.me, demand),
    )
    return ok(c, pageOf(found, c.req.param('page'), c.req.param('size')))
  })
  api.post('/demand/create', async c => {
    const demand = await body<DemandRecord & { custId: number | string }>(c)
    const customer = world.customers.find(({ id }) => id === Number(demand.custId))
    // An unknown customer gets the same answer as one whose team the member isn't in.
    if (!customer || !involves(world, c.var.me, 'Customer', customer))
      throw new Refusal('您不在该客户的团队中')
    if (!demand.material?.trim()) return invalid(c, '请输入原料、助剂种类')
    addDemand(world, c.var.me, customer.id, demand)
    return ok(c, null, '新建商品需求成功')
  })
  api.delete('/demand/delete', async c => {
    const { id } = await body(c)
    const at = world.demands.findIndex(demand => demand.id === Number(id))
    if (at < 0) throw new Refusal('该商品需求已被删除')
    // The right 9999 lets a member delete the demands of others.
    if (world.demands[at].ownerId !== c.var.me.id && !c.var.me.rights.includes(9999))
      throw new Refusal('只能删除自己的商品需求')
    world.demands.splice(at, 1)
    return ok(c, null, '删除成功')
  })
}
