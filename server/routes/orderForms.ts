// New orders, as the app sends them.
import type { OrderItem, OrderRecord } from '../../src/records/order.ts'
import { need, recordSeenBy } from '../access.ts'
import { isApproved } from '../approvals.ts'
import { body, find, ok, refuseForm, type Routes } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { kindOfOrder } from './orders.ts'
import { join } from './teams.ts'

interface SentOrder extends Omit<OrderRecord, 'deliveryTime'> {
  type: string | number
  credited: number
  /** A day, or a time stamp. */
  deliveryTime?: number | string | null
  salesForm?: Partial<OrderRecord>
  purchaseForm?: Partial<OrderRecord>
  items: OrderItem[]
}

function partnerFor(world: World, me: Staff, { salesForm, purchaseForm }: Partial<SentOrder>) {
  const partner = salesForm
    ? recordSeenBy(world, me, 'Customer', salesForm.customerId)
    : recordSeenBy(world, me, 'Supplier', purchaseForm?.supplierId)
  if (!isApproved(partner)) refuseForm(`${partner.fullName}未启用`)
  return partner
}

const timeOf = (day?: number | string | null) =>
  typeof day === 'string' ? new Date(`${day}T00:00`).getTime() || null : day

/** Writes down a new order. Nobody has approved it yet. */
export function addOrder(world: World, me: Staff, sent: Partial<SentOrder>) {
  const partner = partnerFor(world, me, sent)
  const owner = find(world.staff, sent.ownerId, '该同事不存在')
  const isSale = 'custType' in partner
  const isForCars = String(sent.orderBizType) === '1'
  const list = isForCars ? world.carOrders : world.orders
  const now = Date.now()
  const number = String(list.length + 1).padStart(5, '0')
  const items = (sent.items ?? []).map((item, i): OrderItem => {
    const { id, name, mark } = find(world.products, item.productId, '该产品不存在')
    return { ...item, id: i + 1, productId: id, pName: name, pMark: mark }
  })
  const order: Order = {
    id: world.newId(),
    no: `${isForCars ? 'QC' : 'GC'}${new Date(now).getFullYear()}${number}`,
    typeKey: isSale ? '0' : '1',
    statusKey: '0',
    orderBizType: isForCars ? '1' : '2',
    approvingParty: '1',
    ownerId: owner.id,
    ownerName: owner.name,
    businessId: Number(sent.businessId) || null,
    creator: me.id,
    deptId: owner.deptId,
    createTime: now,
    updateTime: now,
    orderTime: now,
    customerId: isSale ? partner.id : undefined,
    supplierId: isSale ? undefined : partner.id,
    chanceIds: sent.chanceId ? [Number(sent.chanceId)] : [],
    currencyKey: sent.currencyKey ?? '1',
    exchangeRate: sent.exchangeRate ?? 1,
    creditedKey: String(sent.credited ?? 0),
    paymentTermsStr: sent.paymentTermsStr ?? '',
    tradeClauseKey: sent.tradeClauseKey ?? '',
    sellerCompanyKey: sent.salesForm?.sellerCompanyKey ?? '',
    buyerCompanyKey: sent.purchaseForm?.buyerCompanyKey ?? '',
    deliveryModeKey: sent.deliveryModeKey ?? '',
    deliveryTime: timeOf(sent.deliveryTime),
    selfPlace: sent.selfPlace ?? '',
    deliveryAddressStr: sent.salesForm?.deliveryAddressStr ?? '',
    takeDeliveryAddress: sent.purchaseForm?.takeDeliveryAddress ?? '',
    memo: sent.memo ?? '',
    items,
  }
  list.unshift(order)
  const kind = kindOfOrder(order)
  for (const member of [me.id, order.businessId]) if (member) join(world, kind, order, member)
  tell(world, me, kind, order.id, '新建了订单')
  return order
}

export const orderFormRoutes: Routes = (api, world) => {
  // The new id travels as the message.
  api.post('/engineerOrder/copy', async c => {
    const { me } = c.var
    need(me, 'copyOrder')
    const { id } = addOrder(world, me, await body<SentOrder>(c))
    return ok(c, null, String(id))
  })
}
