// What belongs to an order: its former states, and the applications to change or to cancel it.
import type {
  OrderApplicationRow,
  OrderCancellation,
  OrderLogEntry,
  OrderModification,
} from '../../src/records/order.ts'
import { deptName } from '../business/departments.ts'
import { orderRecord, orderSeenBy, orderState } from '../business/orders.ts'
import { body, find, ok, okPage, type Routes } from '../http.ts'
import type { OrderApplication } from '../kept.ts'

/**
 * Serves the papers kept beside an order: its former states and the applications made for it.
 * Lists start from an order id in the body, while a single paper is found by its own id and leads
 * to its order. Either way orderSeenBy is asked about that order before anything is returned, so
 * papers are seen under the same rule as the order.
 */
const outcomes: Record<string, string> = { 1: '审批中', 2: '驳回', 3: '审批通过' }
const outcome = ({ applyStatus }: OrderApplication) => outcomes[applyStatus] ?? ''

const rowOf = (application: OrderApplication): OrderApplicationRow => ({
  id: application.id,
  no: application.no,
  createTime: application.createTime,
  applyStatus: application.applyStatus,
  statusValue: outcome(application),
})

export const orderPaperRoutes: Routes = (api, world) => {
  api.post('/orderLog/list/:page/:size', async c => {
    const { orderId } = await body(c, { orderId: Number })
    const { id, no } = orderSeenBy(world, c.var.me, orderId)
    // Each row has the id of the former state, which the route below looks up, but the number of
    // the order as it is now.
    const states = world.formerOrders.filter(({ order }) => order.id === id)
    return okPage(
      c,
      states.map(({ id, createTime }): OrderLogEntry => ({ id, no, createTime })),
    )
  })
  api.get('/orderLog/:id', c => {
    const { order } = find(world.formerOrders, c.req.param('id'))
    orderSeenBy(world, c.var.me, order.id)
    return ok(c, orderRecord(world, order))
  })

  for (const list of ['orderApply', 'carUpdate', 'carInvalidApply']) {
    // The body's applyType picks the applications, not the path: '0406' for changes, '0407' for
    // cancellations. New ones are put in front, so the latest comes first.
    api.post(`/${list}/list/:page/:size`, async c => {
      const { applyType, orderId } = await body(c, { applyType: String, orderId: Number })
      const order = orderSeenBy(world, c.var.me, orderId)
      const found = world.orderApplications.filter(
        one => one.orderId === order.id && one.applyType === applyType,
      )
      return okPage(c, found.map(rowOf))
    })
  }

  api.get('/orderUpdateApply/:id', c => {
    const application = find(world.orderApplications, c.req.param('id'))
    const order = orderSeenBy(world, c.var.me, application.orderId)
    // The spread comes first so that the application's status replaces that of the order. An
    // application that holds no wanted order shows the present one.
    const modification: OrderModification = {
      ...orderRecord(world, application.wanted ?? order),
      applyNo: application.no,
      invalidReason: application.reason,
      applyResult: outcome(application),
      statusKey: application.applyStatus,
      // The order goes on, whatever state it was in when somebody applied.
      statusValue: orderState(order.statusKey),
      opinion: application.opinion,
      applyTime: application.applyTime,
    }
    return ok(c, modification)
  })

  api.get('/orderInvalidApply/:id', c => {
    const application = find(world.orderApplications, c.req.param('id'))
    const order = orderSeenBy(world, c.var.me, application.orderId)
    // The businessId is swapped in a copy, so the name is that of the colleague chosen in the
    // application and the order itself stays as it is.
    const cancellation: OrderCancellation = {
      id: application.id,
      no: application.no,
      typeKey: order.typeKey,
      ownerName: order.ownerName,
      deptName: deptName(world, application.deptId),
      invalidReason: application.reason,
      businessName: orderRecord(world, { ...order, businessId: application.businessId })
        .businessName,
      statusKey: application.applyStatus,
      statusValue: outcome(application),
      opinion: application.opinion,
      applyTime: application.applyTime,
    }
    return ok(c, cancellation)
  })
}
