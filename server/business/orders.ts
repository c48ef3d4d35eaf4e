// An order: what it says, and who may read it.
import { amountOf, sumOf } from '../../src/records/money.ts'
import {
  businessLine,
  lineAmount,
  orderAmount,
  orderKind,
  orderStates,
  type OrderRecord,
} from '../../src/records/order.ts'
import { find, outOfReach, refuse } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { need, refuseGone, roleOf, sees } from './access.ts'
import { companyName, currencyOf, dictName, unitsFor } from './codes.ts'
import { deptName, divisionOf } from './departments.ts'

export const kindOfOrder = ({ orderBizType }: Order) =>
  orderBizType === '1' ? 'CarOrder' : 'Orders'

export const orderState = (code: string) =>
  orderStates.find(state => state.code === code)?.name ?? ''

/** The customer of a sales order, the supplier of a purchase order. */
export const partnerOf = ({ customers, suppliers }: World, { customerId, supplierId }: Order) =>
  customerId
    ? customers.find(({ id }) => id === customerId)
    : suppliers.find(({ id }) => id === supplierId)

/** Nobody goes on with an order of a customer or a supplier who is gone. */
export function refusePartnerless(world: World, order: Order) {
  const partner = partnerOf(world, order)
  if (partner) refuseGone(order.customerId ? 'Customer' : 'Supplier', partner)
}

/** The opportunities that an order of the customer may lead back to: the customer's own. */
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

/** What an order comes to in yuan, at its own rate; it may have been written without one. */
const inYuan = (order: Order) =>
  amountOf(orderAmount(order), Number(order.exchangeRate) || currencyOf(order.currencyKey).rate)

export const sumInYuan = (orders: Order[]) => sumOf(orders.map(inYuan))

/** What a sale brings beyond the cost of its products, in yuan. */
function profitOf(order: Order) {
  const costs = order.items.map(({ costPrice, num }) => -amountOf(costPrice, num))
  return sumOf([inYuan(order), ...costs])
}

/** An order as its detail and its forms read it. */
export function orderRecord(world: World, order: Order): OrderRecord {
  const partner = partnerOf(world, order)
  const { name, unit } = currencyOf(order.currencyKey)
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
    deptCenterId: divisionOf(order.orderBizType === '1' ? 'pd' : 'proj'),
    fullName: partner?.fullName ?? '',
    enpId: partner?.enpId,
    chanceId: order.chanceIds?.[0] ?? null,
    currencyValue: name,
    priceUnit: unit,
    countPrice: written(amount),
    priceAndCost: order.orderBizType === '1' ? inYuan(order) : amount,
    profit: order.typeKey === '0' ? profitOf(order) : undefined,
    creditedValue: order.creditedKey === '1' ? '是' : '否',
    tradeClauseValue: dictName('tradeClause', order.tradeClauseKey),
    sellCompanyValue: companyName(order.sellerCompanyKey),
    buyerCompanyValue: companyName(order.buyerCompanyKey),
    deliveryModeValue: deliveryModes.get(order.deliveryModeKey) ?? '',
    items: order.items.map(item => ({
      ...item,
      units: unitsFor(item.unitCode),
      [price === 'salePrice' ? 'saleCountPrice' : 'purchaseCountPrice']: written(
        lineAmount(order, item),
      ),
    })),
  }
}

/** Whether an order is a member's to submit and to delete. As a draft it is also that of whoever has written it for a colleague. */
export function disposesOf(world: World, me: Staff, order: Order) {
  const role = roleOf(world, me, kindOfOrder(order), order)
  const isWriter = order.creator === me.id && order.statusKey === '0'
  return role === 'ADMIN' || (role === 'EDITOR' && isWriter)
}

/** An order for a member who may look at it. */
export function orderSeenBy(world: World, me: Staff, id: unknown) {
  need(me, 'seeOrders')
  const order = find([...world.carOrders, ...world.orders], id, '该订单不存在', outOfReach)
  if (!sees(world, me, kindOfOrder(order), order)) refuse('您无权查看该订单', outOfReach)
  return order
}
