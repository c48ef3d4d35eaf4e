// How orders are found: the list with its filters, its totals and its scopes.
import { orderAmount } from '../../src/records/order.ts'
import { foundBy } from '../../src/records/search.ts'
import { currencyOf } from '../business/codes.ts'
import { kindOf, orderQuery, ordersFor, rowsOf } from '../business/orderSearch.ts'
import { partnerOf } from '../business/orders.ts'
import { countScopes, totalsOf } from '../business/scopes.ts'
import { body, ok, type Routes } from '../http.ts'
import type { Order } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Picks the orders that a query selects for the caller, then shapes them as rows of a page,
 * totals, counts by scope or names of partners. List, totals and counts read the same query from
 * the body, so the same filters give the same orders in all three. The two name routes write their
 * own query instead, with a fixed order type, and pass its orders through partnersIn.
 */
const amountOf = (order: Order) => ({
  amount: orderAmount(order),
  priceUnit: currencyOf(order.currencyKey).unit,
})

/** The partners of these orders by name, each once. */
function partnersIn(world: World, orders: Order[], name?: string) {
  const isFound = foundBy(name)
  const partners = new Set(orders.map(order => partnerOf(world, order)))
  // The set compares objects, not names, so two partners with the same name both stay. Orders
  // without a partner must go before the name is read, or reading it would throw.
  return [...partners]
    .filter(partner => partner !== undefined)
    .filter(({ fullName }) => isFound(fullName))
}

export const orderListRoutes: Routes = (api, world) => {
  api.post('/order/list/:page/:size', async c => {
    const orders = ordersFor(world, c.var.me, await body(c, orderQuery))
    return ok(c, rowsOf(world, orders, c.req.param()))
  })
  api.post('/order/queryAmount', async c => {
    const orders = ordersFor(world, c.var.me, await body(c, orderQuery))
    return ok(c, totalsOf(orders.map(amountOf)), '查询成功')
  })
  api.post('/order/count', async c => {
    const { me } = c.var
    const query = await body(c, orderQuery)
    return ok(c, countScopes(world, me, kindOf(query.bizType), ordersFor(world, me, query)))
  })

  api.post('/order/list/cusname', async c => {
    const { customerName, bizType } = await body(c, { customerName: String, bizType: String })
    // Pre-orders name no business line.
    const lines = bizType ? [bizType] : ['1', '2']
    // Without a business line the search runs once for each of the two, and the results are joined
    // before partners are made unique.
    const orders = lines.flatMap(line =>
      ordersFor(world, c.var.me, { bizType: line, orderType: ['0'] }),
    )
    const customers = partnersIn(world, orders, customerName)
    return ok(
      c,
      customers.map(({ id, fullName }) => ({ customerId: id, fullName })),
    )
  })
  api.post('/order/list/suppname', async c => {
    const { supplierName, bizType } = await body(c, { supplierName: String, bizType: String })
    const orders = ordersFor(world, c.var.me, { bizType, orderType: ['1'] })
    const suppliers = partnersIn(world, orders, supplierName)
    return ok(
      c,
      suppliers.map(({ id, fullName }) => ({ supplierId: id, fullName })),
    )
  })
}
