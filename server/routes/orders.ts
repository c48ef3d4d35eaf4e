// An order, and what becomes of it.
import {
  businessLine,
  lineAmount,
  orderAmount,
  orderKind,
  orderStates,
  type OrderRecord,
} from '../../src/records/order.ts'
import { amountOf } from '../../src/records/money.ts'
import { involves, need, roleOf } from '../access.ts'
import { companyName, currencyOf, dictName } from '../codes.ts'
import { body, find, ok, refuse, type Routes } from '../http.ts'
import { settle } from '../inbox.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { deptName } from './members.ts'
import { handOver, join } from './teams.ts'

export const kindOfOrder = ({ orderBizType }: Order) =>
  orderBizType === '1' ? 'CarOrder' : 'Orders'

export const orderState = (code: string) =>
  orderStates.find(state => state.code === code)?.name ?? ''

/** The customer of a sales order, the supplier of a purchase order. */
export const partnerOf = ({ customers, suppliers }: World, { customerId, supplierId }: Order) =>
  customerId
    ? customers.find(({ id }) => id === customerId)
    : suppliers.find(({ id }) => id === supplierId)

/** The opportunities that an order of the customer may lead back to: his own ones. */
export const chancesOf = ({ opportunities }: World, customerId?: number, ids: number[] = []) =>
  ids.filter(id => opportunities.some(one => one.id === id && one.customerId === customerId))

const nameOf = ({ staff }: World, id: number | null) =>
  staff.find(member => member.id === id)?.name ?? ''

/** An amount as it is read. */
export const written = (amount: number) =>
  amount.toLocaleString('en-US', { maximumFractionDigits: 3 })

/** A draft may have none yet. */
const deliveryModes = new Map([
  ['1', '自提'],
  ['2', '配送'],
])

/** An order as its detail and its forms read it. */
export function orderRecord(world: World, order: Order): OrderRecord {
  const partner = partnerOf(world, order)
  const { name, unit, rate } = currencyOf(order.currencyKey)
  const amount = orderAmount(order)
  const { price } = orderKind(order)
  return {
    ...order,
    typeValue: orderKind(order).name,
    statusValue: orderState(order.statusKey),
    orderBizTypeStr: businessLine(order.orderBizType),
    businessName: nameOf(world, order.businessId),
    createName: nameOf(world, order.creator),
    deptName: deptName(world, order.deptId),
    deptCenterId: find(world.staff, order.ownerId).deptCenterId,
    fullName: partner?.fullName ?? '',
    enpId: partner?.enpId,
    chanceId: order.chanceIds?.[0] ?? null,
    currencyValue: name,
    priceUnit: unit,
    countPrice: written(amount),
    priceAndCost: order.orderBizType === '1' ? amountOf(amount, rate) : amount,
    creditedValue: order.creditedKey === '1' ? '是' : '否',
    tradeClauseValue: dictName('tradeClause', order.tradeClauseKey),
    sellCompanyValue: companyName(order.sellerCompanyKey),
    buyerCompanyValue: companyName(order.buyerCompanyKey),
    deliveryModeValue: deliveryModes.get(order.deliveryModeKey) ?? '',
    items: order.items.map(item => ({
      ...item,
      [price === 'salePrice' ? 'saleCountPrice' : 'purchaseCountPrice']: written(
        lineAmount(order, item),
      ),
    })),
  }
}

const noOrder = 9999

/** An order for a member who takes part in it. */
export function orderSeenBy(world: World, me: Staff, id: unknown) {
  need(me, 'seeOrders')
  const order = find([...world.carOrders, ...world.orders], id, '该订单不存在', noOrder)
  if (!involves(world, me, kindOfOrder(order), order)) refuse('您无权查看该订单', noOrder)
  return order
}

function orderOwnedBy(world: World, me: Staff, id: unknown) {
  const order = orderSeenBy(world, me, id)
  if (order.delFlg === '1') refuse('该订单已被删除')
  if (roleOf(world, me, kindOfOrder(order), order) !== 'ADMIN') refuse('只有订单所有人可以操作')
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
    if (order.statusKey !== '1' || order.approvingParty === '0') refuse('该订单不在审批中')
    order.statusKey = '0'
    settle(world, kindOfOrder(order), order.id)
    tell(world, me, kindOfOrder(order), order.id, '撤回了订单的审批')
    return ok(c, null, '撤回成功！')
  })

  api.get('/order/transfer/:id/:heir', c => {
    const { me } = c.var
    need(me, 'transferOrder')
    const { id, heir } = c.req.param()
    const order = orderOwnedBy(world, me, id)
    handOver(world, me, { kind: kindOfOrder(order), id, heirId: heir, keepOwner: true })
    const customer = world.customers.find(one => one.id === order.customerId)
    if (customer) join(world, 'Customer', customer, order.ownerId)
    return ok(c)
  })
}
