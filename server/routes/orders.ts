// An order, and what becomes of it.
import { need } from '../business/access.ts'
import { tell } from '../business/activities.ts'
import { settle } from '../business/inbox.ts'
import {
  disposesOf,
  kindOfOrder,
  orderRecord,
  orderSeenBy,
  orderState,
} from '../business/orders.ts'
import { handOver, informOf } from '../business/teams.ts'
import { body, find, ok, refuse, type Routes } from '../http.ts'
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Serves an order's detail and lets the order be deleted, recalled from approval or handed to
 * another member. The three changes begin with the check here, which refuses an order that is
 * marked deleted or that the caller may not dispose of; the detail goes through orderSeenBy alone.
 * Orders are changed in place, and a deletion only sets a flag and a text naming who did it.
 */
function orderOwnedBy(world: World, me: Staff, id: unknown) {
  const order = orderSeenBy(world, me, id)
  if (order.delFlg === '1') refuse('该订单已被删除')
  if (!disposesOf(world, me, order)) refuse('只有订单所有人可以操作')
  return order
}

export const orderRoutes: Routes = (api, world) => {
  api.get('/order/:id', c =>
    ok(c, orderRecord(world, orderSeenBy(world, c.var.me, c.req.param('id')))),
  )

  api.post('/order/delete', async c => {
    const { me } = c.var
    need(me, 'deleteOrder')
    const { orderId } = await body(c, { orderId: Number })
    const order = orderOwnedBy(world, me, orderId)
    // States 1 and 3, for example, fall outside this list and are refused with the state's name in
    // the message. A recalled order is back in '0', so it can be deleted next.
    if (!['0', '2', '4'].includes(order.statusKey)) {
      refuse(`${orderState(order.statusKey)}的订单不能删除`)
    }
    order.delFlg = '1'
    order.delFlgStr = `该订单已被${me.name}删除`
    return ok(c, null, '删除成功！')
  })

  api.get('/engineerOrder/reCall/:id', c => {
    const { me } = c.var
    need(me, 'everything')
    const order = orderOwnedBy(world, me, c.req.param('id'))
    // Both conditions must hold for a recall: state '1', and an approvingParty other than '0'.
    if (order.statusKey !== '1' || order.approvingParty === '0') refuse('该订单不在审批中')
    order.statusKey = '0'
    settle(world, kindOfOrder(order), order.id)
    tell(world, me, kindOfOrder(order), order.id, '撤回了订单的审批')
    const owner = find(world.staff, order.ownerId)
    informOf(world, me, owner, kindOfOrder(order), order, '撤回了$的审批')
    return ok(c, null, '撤回成功！')
  })

  api.get('/order/transfer/:id/:heir', c => {
    const { me } = c.var
    need(me, 'transferOrder')
    const { id, heir } = c.req.param()
    const order = orderOwnedBy(world, me, id)
    handOver(world, me, { kind: kindOfOrder(order), id, heirId: heir, keepOwner: true })
    return ok(c)
  })
}
