// What customers need of which material.
import { ownsPart, recordSharedBy, seesPart } from '../business/access.ts'
import { addDemand, demandFields } from '../business/demands.ts'
import { body, find, ok, okPage, refuse, refuseForm, remove, type Routes } from '../http.ts'

export const demandRoutes: Routes = (api, world) => {
  api.post('/demand/list/ids/:page/:size', async c => {
    const { ids = [] } = await body(c, { ids: [Number] })
    // Ids that are unknown or not visible to the member drop out without a message. The result
    // follows the order of `world.demands`, not that of the ids.
    const found = world.demands.filter(
      demand => ids.includes(demand.id) && seesPart(world, c.var.me, demand),
    )
    return okPage(c, found)
  })

  api.post('/demand/create', async c => {
    const { me } = c.var
    const sent = await body(c, { ...demandFields, custId: Number })
    // The member must share the customer before a demand can be added to it, and the id used below
    // is that of the record found.
    const customer = recordSharedBy(world, me, 'Customer', sent.custId)
    if (!sent.material?.trim()) refuseForm('请输入原料、助剂种类')
    addDemand(world, me, customer.id, sent)
    return ok(c, null, '新建商品需求成功')
  })

  api.delete('/demand/delete', async c => {
    const { id } = await body(c, { id: Number })
    const demand = find(world.demands, id, '该商品需求已被删除')
    // Seeing a demand is not enough to delete it, so this check is separate from that of the list.
    if (!ownsPart(c.var.me, demand)) refuse('只能删除自己的商品需求')
    remove(world.demands, demand)
    return ok(c, null, '删除成功')
  })
}
