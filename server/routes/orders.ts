// Orders, as far as transfers need them.
import { need } from '../access.ts'
import { ok, type Routes } from '../http.ts'
import { handOver, join } from './teams.ts'

export const orderRoutes: Routes = (api, world) => {
  api.get('/order/transfer/:id/:heir', c => {
    const { me } = c.var
    need(me, 'transferOrder')
    const { id, heir } = c.req.param()
    const isCarOrder = world.carOrders.some(order => order.id === Number(id))
    const order = handOver(world, me, {
      kind: isCarOrder ? 'CarOrder' : 'Orders',
      id,
      heirId: heir,
      keepOwner: true,
    })
    const customer = world.customers.find(one => one.id === order.customerId)
    if (customer) join(world, 'Customer', customer, order.ownerId)
    return ok(c)
  })
}
