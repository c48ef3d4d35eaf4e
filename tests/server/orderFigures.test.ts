// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type {
  OrderClassQuantityRow,
  OrderLineAmountRow,
  PurchaseSalesRow,
  SupplierSalesEntry,
} from '../../src/records/figures'
import type { DeptNode } from '../../src/records/member'
import type { OrderItem, OrderRow } from '../../src/records/order'
import type { SupplierRow } from '../../src/records/supplier'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/** An engineering order of a time that the demo has none of. */
function addOrder(time: string, changes: object, lines: Partial<OrderItem>[]) {
  const { newId, orders } = server.world
  // The sample must have at least one item, because the new lines are filled up from its first
  // one.
  const sample = orders.find(
    ({ delFlg, items, statusKey }) => delFlg !== '1' && items.length && statusKey === '3',
  )!
  const items = lines.map(line => ({ ...sample.items[0], ...line }))
  // JavaScript reads a bare date as midnight UTC, but a date with a time and no zone as local
  // time.
  const createTime = new Date(time).getTime()
  // The changes come after the sample and the time, so they may replace either, but the items come
  // last and are fixed by the lines.
  orders.push({ ...sample, id: newId(), createTime, ...changes, items })
}

test.each([
  { timeSearchType: '1', orderType: ['0'], deptId: 0 },
  { timeSearchType: '2', orderType: ['1'], deptId: 0 },
  {
    timeSearchType: '4',
    orderType: ['0'],
    deptId: 22,
    beginTime: '2020-03-01',
    endTime: '2020-03-05',
  },
])('every figure of %o is that of the list behind it', async query => {
  // Asks for the orders behind a figure with the same query, which `more` can narrow down, here to
  // one product class.
  const listed = async (more = {}) => {
    const path = 'POST order/report/reportColumnarList/1/0'
    const { data } = await ask<(OrderRow & { items: OrderItem[] })[]>('manager', path, {
      ...query,
      ...more,
    })
    return data
  }
  const sum = (figures: number[]) => figures.reduce((one, other) => one + other, 0)

  const bars = await ask<OrderClassQuantityRow[]>('manager', 'POST /order/report/columnar', query)
  // Without bars the loop below would check nothing and still pass.
  expect(bars.data.length).toBeGreaterThan(1)
  for (const { productCategory, productTotal } of bars.data) {
    const orders = await listed({ productCategory: [productCategory] })
    const lines = orders.flatMap(({ items }) => items)
    // An order found by one class may also hold lines of others, which must not be added to this
    // bar.
    const ofClass = lines.filter(line => line.productCategory === productCategory)
    expect(productTotal).toBeCloseTo(sum(ofClass.map(({ num }) => num)), 3)
  }

  const orders = await listed()
  const path = 'POST /order/report/brokenline'
  const { data: points } = await ask<OrderLineAmountRow[]>('manager', path, query)
  for (const [field, unit] of [
    ['rmbAmount', '元'],
    ['dollarAmount', '美元'],
    ['euroAmount', '欧元'],
  ] as const) {
    // Orders are grouped by their price unit, and each group must add up to its own field of the
    // curve.
    const inUnit = orders.filter(({ priceUnit }) => priceUnit === unit)
    const total = sum(inUnit.map(({ priceAndCost }) => priceAndCost))
    // Makes sure that the demo has orders in this currency, since 0 = 0 would prove nothing.
    expect(total).toBeGreaterThan(0)
    expect(sum(points.map(point => point[field]!))).toBeCloseTo(total, 2)
  }

  // The slashes around the id keep department 2 from matching 22. With deptId 0 nobody is filtered
  // out.
  const people = server.world.staff.filter(
    ({ idPath }) => !query.deptId || `${idPath}/`.includes(`/${query.deptId}/`),
  )
  const names = new Set(people.map(({ name }) => name))
  expect(orders.filter(({ ownerName }) => !names.has(ownerName))).toEqual([])
})

const day = '2024-03-03'
/**
 * Begin and end are the same day, so the whole day has to count and the curve has a single point.
 */
const thatDay = { timeSearchType: '5', beginTime: day, endTime: day, orderType: ['0'] }

// Each order comes to 3 × 30,000.1 = 90,000.3. Dollars and euros keep their own field and are not
// converted, whereas other currencies are added to the RMB amount: 90,000.3 × 0.9 = 81,000.27. Yen
// without a rate use 0.048, which gives 4320.0144 and is rounded to 4320.014.
test.each([
  ['人民币', { currencyKey: '1', exchangeRate: 1 }, { rmbAmount: 90_000.3 }],
  ['美元', { currencyKey: '2', exchangeRate: 7.12 }, { dollarAmount: 90_000.3 }],
  ['欧元', { currencyKey: '3', exchangeRate: 7.85 }, { euroAmount: 90_000.3 }],
  [
    '港币 at the rate of the order',
    { currencyKey: '4', exchangeRate: '0.9' },
    { rmbAmount: 81_000.27 },
  ],
  ['日元 without a rate', { currencyKey: '5', exchangeRate: '' }, { rmbAmount: 4320.014 }],
])('an order in %s counts', async (_, currency, expected) => {
  addOrder(day, { typeKey: '0', ...currency }, [{ num: 3, salePrice: 30_000.1 }])
  const path = 'POST order/report/brokenline'
  const { data } = await ask<OrderLineAmountRow[]>('admin', path, thatDay)
  const none = { rmbAmount: 0, dollarAmount: 0, euroAmount: 0 }
  // The expected field overrides its zero, and toEqual also rejects an amount that turned up in a
  // second currency.
  expect(data).toEqual([{ dateFormat: '03-03', ...none, ...expected }])
})

// Sums must be rounded, as 0.1 + 0.2 is 0.30000000000000004 in floating point, but only after
// adding. Three times 0.4 g is 0.0000012 t and becomes 0.000001, while rounding each line first
// would give 0. Barrels have no weight and are left out.
test.each<[string, Partial<OrderItem>[], number?]>([
  ['公吨', [{ num: 0.1 }, { num: 0.2 }], 0.3],
  ['千克', [{ num: 5000, unitName: '千克' }], 5],
  ['克', [{ num: 5000, unitName: '克' }], 0.005],
  ['a few grams of each', Array(3).fill({ num: 0.4, unitName: '克' }), 0.000001],
  ['what is weighed beside barrels', [{ num: 2 }, { num: 200, unitName: '桶' }], 2],
  ['nothing but barrels', [{ num: 200, unitName: '桶' }]],
])(
  'goods in %s are summed up in tons, and have their orders behind them',
  async (_, lines, tons) => {
    const productCategory = '改性ABS'
    // The defaults come first, so a line can still bring its own unit.
    const items = lines.map(line => ({ unitName: '公吨', productCategory, ...line }))
    addOrder(day, { typeKey: '0' }, items)
    const { data } = await ask('admin', 'POST order/report/columnar', thatDay)
    // With nothing but barrels there is no bar at all, rather than a bar of 0, and the list behind
    // it is empty as well.
    expect(data).toEqual(tons ? [{ productCategory, productTotal: tons }] : [])
    const query = { ...thatDay, productCategory: [productCategory] }
    const behind = await ask('admin', 'POST order/report/reportColumnarList/1/10', query)
    expect(behind.data).toHaveLength(tons ? 1 : 0)
  },
)

test('a curve has a point for each day of a month, and for each month of a longer time', async () => {
  for (const salePrice of [0.1, 0.2]) {
    // The last second of the month must still fall into its last day. The two amounts, 0.1 and
    // 0.2, must show up as 0.3.
    addOrder('2024-02-29T23:59:59', { typeKey: '0', currencyKey: '2' }, [{ num: 1, salePrice }])
  }
  const curve = async (endTime: string) => {
    const query = { timeSearchType: '5', beginTime: '2024-02-01', endTime, orderType: ['0'] }
    const path = 'POST order/report/brokenline'
    return (await ask<OrderLineAmountRow[]>('admin', path, query)).data
  }
  const none = { rmbAmount: 0, dollarAmount: 0, euroAmount: 0 }
  const days = await curve('2024-03-02')
  // The 29 days of this February and 2 of March make 31 points. One day more, below, turns the
  // curve to months.
  expect(days).toHaveLength(31)
  expect(days[0]).toEqual({ dateFormat: '02-01', ...none })
  expect(days[28]).toEqual({ dateFormat: '02-29', ...none, dollarAmount: 0.3 })
  expect(await curve('2024-03-03')).toEqual([
    { dateFormat: '2024-02', ...none, dollarAmount: 0.3 },
    { dateFormat: '2024-03', ...none },
  ])
  // An end far in the future is cut off at the current month. The Swedish locale writes dates as
  // year-month-day, so the first seven characters have the form of the labels.
  expect((await curve('2999-01-01')).at(-1)!.dateFormat).toBe(
    new Date().toLocaleDateString('sv').slice(0, 7),
  )
})

// Purchases are counted by the supplier of the order, sales by the supplier of each line. The
// third supplier and the order of the following day carry amounts of 100, which would stand out if
// they were wrongly included.
test('suppliers are compared by what was bought from them and sold of their goods', async () => {
  const [one, other, third] = server.world.suppliers
  const [pp, abs] = ['改性聚丙烯', '改性ABS']
  const line = (productCategory: string, num: number, supplierId?: number) => {
    // When no supplier is given, the undefined value still replaces the one of the sample line.
    return { productCategory, num, supplierId }
  }
  const [purchase, sale] = [{ typeKey: '1' }, { typeKey: '0' }]
  addOrder(day, { ...purchase, supplierId: one.id }, [line(pp, 7), line(abs, 1)])
  addOrder(day, { ...purchase, supplierId: third.id }, [line(pp, 100)])
  addOrder(day, sale, [
    line(pp, 0.1, one.id),
    { ...line(pp, 200, one.id), unitName: '千克' },
    line(pp, 5, other.id),
    line(pp, 100, third.id),
  ])
  addOrder('2024-03-04', sale, [line(pp, 100, one.id)])

  const span = { timeSearchType: '5', beginTime: day, endTime: day }
  // The suppliers are deliberately not in the order of the world, because the chart below must
  // answer in the order of the query.
  const query = { ...span, suppIds: [other.id, one.id] }
  const both = 'POST orderStatis/analysisPS'
  // Sales of the first class are 0.1 t + 200 kg + 5 t = 5.3 t over both suppliers. A class that
  // was bought but not sold is still listed, with 0.
  expect((await ask<PurchaseSalesRow[]>('manager', both, query)).data).toEqual([
    { productCategory: pp, purchaseStr: 7, salesStr: 5.3 },
    { productCategory: abs, purchaseStr: 1, salesStr: 0 },
  ])
  const sales = 'POST orderStatis/analysisSupplierChart'
  const chosen = { ...query, productCatories: [abs, pp] }
  // Companies follow the order of suppIds and classes that of productCatories, with 0 where
  // nothing was sold. The first supplier has 0.1 + 0.2 = 0.3.
  expect((await ask<SupplierSalesEntry[]>('manager', sales, chosen)).data).toEqual(
    [other, one].map(({ id, fullName }) => ({
      companyName: fullName,
      salesList: [
        { categoryName: abs, salesStr: 0 },
        { categoryName: pp, salesStr: id === one.id ? 0.3 : 5 },
      ],
    })),
  )

  // An empty choice means no figures, not the figures of all suppliers.
  expect(await ask('manager', both, { ...query, suppIds: [] })).toMatchObject({ data: [] })
  for (const missing of [{ suppIds: [] }, { productCatories: [] }]) {
    expect(await ask('manager', sales, { ...chosen, ...missing })).toMatchObject({ data: [] })
  }
})

test('only whoever may analyse orders and products is told their figures', async () => {
  const paths = ['order/report/columnar', 'order/report/brokenline']
  const ofProducts = ['orderStatis/analysisPS', 'orderStatis/analysisSupplierChart']
  for (const path of [...paths, ...ofProducts]) {
    // A soft expectation lets the loop go on, so one run names each path that fails.
    expect.soft(await ask('engineering', `POST ${path}`, {}), path).toMatchObject({ status: 1 })
    expect.soft(await ask('manager', `POST ${path}`, {}), path).toMatchObject({ status: 0 })
  }
})

test('the filters offer the departments below the member, active suppliers and product classes', async () => {
  const path = `GET member/dept/select/all/order/app/json/${memberOf('manager').deptId}`
  const { data: company } = await ask<DeptNode>('manager', path)
  const division = company.children!.find(({ id }) => id === 20)!
  const team = division.children!.find(({ id }) => id === 22)!
  // The idPath of a department lists those above it without itself: 22 has '/1/20/', and what lies
  // below it has '/1/20/22/'.
  expect([company, division, team].map(({ idPath }) => idPath)).toEqual(['/', '/1/', '/1/20/'])
  expect(team.children![0]).toMatchObject({ idPath: '/1/20/22/', children: null })

  const query = { fullName: '', ptype: 0, enableArray: ['1'] }
  const names = 'POST supplier/list/all/fullname/1/100'
  const { data: suppliers } = await ask<SupplierRow[]>('manager', names, query)
  const active = server.world.suppliers.filter(({ approvalStatus }) => approvalStatus === '4')
  // Compares the ids in sequence, so the active suppliers must also come in the order of the
  // world.
  expect(suppliers.map(({ id }) => id)).toEqual(active.map(({ id }) => id))

  const classes = 'POST productcategory/queryCategoryByKeyWords'
  // The space before the word and the case of its letters must not matter, and exactly one class
  // may be found.
  expect(await ask('manager', classes, { keyWord: ' abs' })).toMatchObject({
    data: [{ id: 302, label: '改性ABS' }],
  })
})
