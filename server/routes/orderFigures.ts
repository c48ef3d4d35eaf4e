// What the dashboards show of engineering orders: amounts over time, and tons by product class.
import type {
  OrderClassQuantityRow,
  OrderLineAmountRow,
  PurchaseSalesRow,
  SupplierSalesEntry,
} from '../../src/records/figures.ts'
import { amountOf, sumOf } from '../../src/records/money.ts'
import { isSale, orderAmount, type OrderItem } from '../../src/records/order.ts'
import { ratio } from '../../src/records/units.ts'
import { need } from '../business/access.ts'
import { currencyOf } from '../business/codes.ts'
import { barQuery, countedOrders, weighedLines } from '../business/countedOrders.ts'
import { sumInYuan } from '../business/orders.ts'
import { along } from '../business/timeline.ts'
import { body, find, ok, type Routes } from '../http.ts'
import type { Order } from '../kept.ts'

/**
 * Answers the dashboards' charts by narrowing the orders counted for the caller to a few grouped
 * numbers. The bar and supplier charts flatten orders into weighed lines, then add up tons by
 * product category. The line chart keeps whole orders and adds up their money for each point in
 * time. Each route checks a permission before it reads the body, so a caller without it gets no
 * figures.
 */
const linesOf = (orders: Order[]) => orders.flatMap(weighedLines)

function tonsOf(lines: OrderItem[]) {
  // Lines may come in different units, so each quantity becomes grams before anything is added:
  // 500 kg and 2 tons make 2,500,000 g, which is 2.5 tons. A gram is 0.000001 of a ton, so it
  // takes six decimals to keep one.
  const grams = lines.map(({ num, unitName }) => amountOf(num, ratio('克', unitName!)))
  return amountOf(sumOf(grams), ratio('公吨', '克'), 6)
}

const tonsIn = (lines: OrderItem[], category: string) =>
  tonsOf(lines.filter(({ productCategory }) => productCategory === category))

/** The product classes of these lines, the largest first. */
function classesOf(lines: OrderItem[]) {
  const names = new Set(lines.map(({ productCategory }) => productCategory ?? ''))
  // Lines without a category were gathered under the empty name. Dropping it means that their tons
  // stand in no row, so the rows can add up to less than all the lines.
  names.delete('')
  return [...names]
    .map(name => ({ name, tons: tonsIn(lines, name) }))
    .sort((one, other) => other.tons - one.tons)
}

/** Dollars and euros have a curve of their own; all other currencies count in yuan. */
function amountsOf(orders: Order[]) {
  const codeOf = ({ currencyKey }: Order) => currencyOf(currencyKey).code
  // Adds the amounts as they stand, without a rate. That works because the filter leaves orders of
  // one currency only.
  const amountIn = (code: string) =>
    sumOf(orders.filter(order => codeOf(order) === code).map(orderAmount))
  return {
    rmbAmount: sumInYuan(orders.filter(order => !['USD', 'EUR'].includes(codeOf(order)))),
    dollarAmount: amountIn('USD'),
    euroAmount: amountIn('EUR'),
  }
}

/** What has been sold of the goods of some suppliers. */
const soldFrom = (suppliers: number[], orders: Order[]) =>
  linesOf(orders.filter(isSale)).filter(({ supplierId }) => suppliers.includes(supplierId!))

const supplierQuery = {
  timeSearchType: String,
  beginTime: String,
  endTime: String,
  suppIds: [Number],
}

export const orderFigureRoutes: Routes = (api, world) => {
  api.post('/order/report/columnar', async c => {
    const { me } = c.var
    need(me, 'seeOrderAnalysis')
    const orders = countedOrders(world, me, await body(c, barQuery))
    const rows = classesOf(linesOf(orders)).map(({ name, tons }): OrderClassQuantityRow => {
      return { productCategory: name, productTotal: tons }
    })
    return ok(c, rows)
  })

  api.post('/order/report/brokenline', async c => {
    const { me } = c.var
    need(me, 'seeOrderAnalysis')
    const query = await body(c, barQuery)
    const { timeSearchType: timeType, beginTime: beginDate, endTime: endDate } = query
    // The period has other names in the timeline than in the query, while the orders are still
    // picked with the query as it was sent.
    const points = along({ timeType, beginDate, endDate }, countedOrders(world, me, query))
    const rows = points.map(({ name, rows: orders }): OrderLineAmountRow => {
      return { dateFormat: name, ...amountsOf(orders) }
    })
    return ok(c, rows)
  })

  // What was bought from the chosen suppliers, beside what was sold of their goods.
  api.post('/orderStatis/analysisPS', async c => {
    const { me } = c.var
    need(me, 'seePurchaseAndSalesAnalysis')
    const { suppIds = [], ...span } = await body(c, supplierQuery)
    const orders = countedOrders(world, me, span)
    // A purchase names its supplier on the order, so whole orders are picked here. For a sale the
    // supplier is read from each line, so soldFrom picks lines.
    const purchases = orders.filter(order => !isSale(order) && suppIds.includes(order.supplierId!))
    const bought = linesOf(purchases)
    const sold = soldFrom(suppIds, orders)
    // Both lists decide the classes, so one that was only bought or only sold has a row too. They
    // rank by their joint tons: 3 bought and 4 sold come before 6 bought and none sold.
    const rows = classesOf([...bought, ...sold]).map(({ name }): PurchaseSalesRow => {
      return {
        productCategory: name,
        purchaseStr: tonsIn(bought, name),
        salesStr: tonsIn(sold, name),
      }
    })
    return ok(c, rows)
  })

  api.post('/orderStatis/analysisSupplierChart', async c => {
    const { me } = c.var
    need(me, 'seeSalesVolumeAnalysis')
    const query = await body(c, { ...supplierQuery, productCatories: [String] })
    const { suppIds = [], productCatories = [], ...span } = query
    if (!productCatories.length) return ok(c, [])
    const orders = countedOrders(world, me, span)
    // Suppliers and categories keep the order in which they were asked for, and a category without
    // sales still has its entry, so the lists of all suppliers line up.
    const entries = suppIds.map((id): SupplierSalesEntry => {
      const sold = soldFrom([id], orders)
      return {
        companyName: find(world.suppliers, id).fullName,
        salesList: productCatories.map(name => {
          return { categoryName: name, salesStr: tonsIn(sold, name) }
        }),
      }
    })
    return ok(c, entries)
  })
}
