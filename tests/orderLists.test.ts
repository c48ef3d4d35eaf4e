/*
 * Drives the order lists through taps and checks both the request bodies that reach the test
 * server and what the front window shows afterwards. Most tests start a page, mark chips in its
 * panels and wait for a numbered request, so the numbers run on through a test: a step that sends
 * one request more or less shifts those after it. Replies are delayed, dropped or refused by a
 * server.nextCall placed before the request it is meant for. Some tests change server.world
 * instead, to play a change made by somebody else. The currency chips and the look of a row are
 * checked without opening a page.
 */
import { expect, test } from 'vitest'
import { formatMoney } from '@/core/format'
import { getLocVal } from '@/platform/store'
import { evaluate, stack } from '@/platform/windows'
import { sumOf } from '@/records/money'
import { currencies as filteredCurrencies } from '@/pages/order/list/orderFilter'
import { orderLook } from '@/pages/order/list/orderLook'
import type { OrderRow } from '@/records/order'
import { currencies } from '../server/business/codes.ts'
import {
  back,
  found,
  front,
  gone,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type Account,
} from './screen'

/**
 * The given keys are spread last, so a test can replace openOrderType '2' with '1' or add the
 * record that the list belongs to.
 */
const openOrders = (keys: object = {}, account: Account = 'engineering') =>
  start('OrderList', 'Order/OrderList', { openOrderType: '2', ...keys }, account)
/** The conditions of the newest request, once page 1 has been asked for this many times. */
const asked = (times: number) => sent('POST order/list/1/10', times)
/**
 * The body of a list request while no condition holds. Tests spread it first and then override or
 * add keys; as they mostly compare with toEqual, a condition that lingers in the body makes them
 * fail.
 */
const nothing = {
  type: 'All',
  amountFlasgFlag: true,
  orderStatus: [],
  orderType: [],
  bizType: '2',
}
const rows = () => [...front().querySelectorAll('li strong')].map(row => row.textContent)
const blue = () => [...front().querySelectorAll('.tabs .holds')].map(tab => tab.textContent!.trim())
/** A chip reads like the state of an order. */
async function mark(text: string) {
  // The chips are queried anew on each call, so a chip that is drawn late is still found. The
  // trimmed text must match as a whole.
  const chips = () => [...front().querySelectorAll<HTMLElement>('.chips button')]
  const chip = await found(() => chips().find(one => one.textContent!.trim() === text), text)
  chip.click()
}
/** Taps the first of these elements, or a later one. */
async function tapOn(selector: string, nth = 0) {
  // Counting starts at 0, and an index past the end gives undefined, which leaves found waiting
  // for the element.
  const element = await found(() => front().querySelectorAll<HTMLElement>(selector)[nth], selector)
  element.click()
}

/** Opens the panel of a tab, once the panel before it has gone. */
async function openTab(tab: string) {
  // A panel that is still closing would show its own chips to the next mark. To change tabs inside
  // an open panel, tests use tap instead, since 清除条件 stays there and this wait would not end.
  await gone('清除条件')
  await tap(tab)
}

// Marks are gathered across tabs until 确定 sends them together. Marking a chip again takes it back.
test('one 确定 takes what is marked under several tabs, and what is cleared holds no longer', async () => {
  openOrders()
  expect(await asked(1)).toEqual(nothing)
  await openTab('订单状态')
  await mark('已作废')
  await mark('审批通过')
  await tap('订单类型')
  await mark('销售订单')
  await tap('确定')
  // 已作废 (4) was marked before 审批通过 (3), yet the body has ['3', '4']: the order of the marks does
  // not carry over.
  const query = { ...nothing, orderStatus: ['3', '4'], orderType: ['0'] }
  expect(await asked(2)).toEqual(query)
  // The totals are asked with the whole query, the count without type and amountFlasgFlag, so
  // those two keys are split off here.
  const { type, amountFlasgFlag, ...counted } = query
  expect(await sent('POST order/queryAmount', 2)).toEqual({ type, amountFlasgFlag, ...counted })
  expect(await sent('POST order/count', 2)).toEqual(counted)

  await openTab('创建日期')
  await mark('本年')
  await tap('确定')
  const dated = { ...query, timeSearchType: '4', beginTime: '', endTime: '' }
  expect(await asked(3)).toEqual(dated)
  await openTab('创建日期')
  await mark('本年')
  // Taking the preset back is expected to send the request by itself: no 确定 is tapped. The three
  // date keys must be gone from the body, not just empty.
  expect(await asked(4)).toEqual(query)
  await tap('订单状态')
  await tap('清除条件')
  // Leaving with back() must not undo 清除条件. The statuses are gone from the fifth request, while
  // the order type from the first 确定 still holds.
  back()
  expect(await asked(5)).toEqual({ ...nothing, orderType: ['0'] })
  expect(blue()).toEqual(['订单类型'])
})

test('a preset stands until a date is picked, and a panel that is left changes nothing', async () => {
  openOrders()
  await openTab('创建日期')
  await mark('本周')
  await tap('开始时间')
  await see('选择日期')
  // Opening the date picker and leaving it must not disturb the preset: the request still has
  // timeSearchType '1' for 本周.
  back()
  await gone('选择日期')
  await tap('确定')
  expect(await asked(2)).toMatchObject({ timeSearchType: '1', beginTime: '' })

  await openTab('创建日期')
  await tap('结束时间')
  await see('选择日期')
  // The first 确定 closes the date picker with its date, the second one applies the panel. A picked
  // date turns timeSearchType to '5' and replaces the preset.
  await tap('确定')
  await gone('选择日期')
  await tap('确定')
  // The Swedish locale writes a date as YYYY-MM-DD in local time; toISOString would give the UTC
  // day, which can differ near midnight.
  const endTime = new Date().toLocaleDateString('sv')
  expect(await asked(3)).toMatchObject({ timeSearchType: '5', beginTime: '', endTime })

  await openTab('订单类型')
  await mark('采购订单')
  // The mark on 采购订单 is left behind with back(), so the next 确定, under another tab, must still
  // send an empty orderType.
  back()
  await openTab('订单状态')
  await tap('确定')
  expect(await asked(4)).toMatchObject({ orderType: [] })
})

test('the side filter adds what is picked, and takes it back', async () => {
  openOrders()
  await tap('筛选')
  await see('重置')
  // The first section is skipped; the next two pick customers and suppliers, and end up in cusIds
  // and suppIds.
  const [, customers, suppliers] = front().querySelectorAll<HTMLElement>('[role=dialog] section')
  // The second time, the tick beside the earlier pick is taken back: the pick stays.
  for (const [section, taps] of [
    [customers, 1],
    [customers, 2],
    [suppliers, 1],
  ] as const) {
    section.querySelector<HTMLElement>('.more')!.click()
    await see('添加')
    for (let i = 0; i < taps; i++) {
      await tapOn('[role=checkbox]')
    }
    await tap('确定')
    await gone('添加')
    expect(section.textContent).toContain('公司')
  }
  await tap('未填写')
  await tap('欧元')
  await tap('人民币')
  await tap('确定')
  const query = await asked(2)
  // 欧元 was tapped before 人民币, but the codes are expected as RMB, EUR. An untouched ownerIds goes
  // along as an empty list once the side filter is applied.
  expect(query).toEqual({
    ...nothing,
    ownerIds: [],
    cusIds: [expect.any(Number)],
    suppIds: [expect.any(Number)],
    sapChoice: 0,
    currencyIds: ['RMB', 'EUR'],
  })
  expect(await sent('POST order/list/cusname', 2)).toEqual({ customerName: '', bizType: '2' })
  expect(blue()).toEqual(['筛选'])

  await gone('重置')
  await tap('筛选')
  // The reset is left with back() and so must not count. The later tap on 未填写 therefore switches
  // it off; had the reset held, the tap would have switched it on and sapChoice would be in the
  // third request.
  await tap('重置')
  back()
  await gone('重置')
  await tap('筛选')
  await tap('未填写')
  await tap('确定')
  const { sapChoice, ...others } = query
  expect(sapChoice).toBe(0)
  expect(await asked(3)).toEqual(others)
})

test('orders are found by every currency that they are written in', () => {
  // Codes, names and their order must all agree with the server's list, as toEqual compares the
  // arrays position by position.
  const written = currencies.map(({ code, name }) => ({ id: code, text: name }))
  expect(filteredCurrencies.chips).toEqual(written)
})

test('what is marked under a tab goes along to the conditions beside it', async () => {
  openOrders()
  await openTab('订单状态')
  await mark('已作废')
  await tap('筛选')
  await see('重置')
  await tap('美元')
  await tap('确定')
  // This is the third request: the first came with the start, the second with moving from the
  // marked tab to 筛选, and the third with 确定.
  expect(await asked(3)).toMatchObject({ orderStatus: ['4'], currencyIds: ['USD'] })
})

test('rows and totals of an older filter never stand under a newer one', async () => {
  openOrders()
  await see('GC')
  server.nextCall('order/queryAmount', { delay: 300 })
  await openTab('订单类型')
  await mark('采购订单')
  await tap('确定')
  // The delayed reply must be taken by this request before the filter changes again; otherwise the
  // delay could fall to the totals of a later filter.
  await sent('POST order/queryAmount', 2)
  server.nextCall('order/list', { delay: 300 })
  await openTab('订单类型')
  await mark('销售订单')
  await tap('确定')
  server.nextCall('order/list', { drop: true })
  await openTab('订单类型')
  // Marks toggle, so the three rounds ask for purchases, then purchases and sales, then sales
  // alone. That is why the retry below must show 销售组 and no 采购组.
  await mark('采购订单')
  await tap('确定')
  await see('网络不给力，请点击重试!')
  // 400 ms outlast both delays of 300 ms, so the late replies have had their chance to slip in
  // before the rows and totals are found empty.
  await new Promise(later => setTimeout(later, 400))
  expect(rows()).toEqual([])
  await tap('总金额合计')
  expect(front().querySelector('dl')!.textContent).toBe('总金额：')
  back()

  await tap('网络不给力，请点击重试!')
  await see('销售组')
  expect(front().textContent).not.toContain('采购组')
})

test('late totals of an earlier filter never stand under the rows of a newer one', async () => {
  openOrders()
  await see('GC')
  // An amount of 7 with the unit 两 stands out from the totals of the newer filter. The reply is
  // held for 3000 ms, so it arrives after them.
  const late = { status: 0, data: [{ amount: 7, priceUnit: '两' }], delay: 3000 }
  server.nextCall('order/queryAmount', late)
  for (const [kind, times] of [
    ['采购订单', 2],
    ['销售订单', 3],
  ] as const) {
    await openTab('订单类型')
    await mark(kind)
    await tap('确定')
    // Waiting for each request makes the first round take the late reply and leaves the second
    // round an ordinary one.
    await sent('POST order/queryAmount', times)
  }
  await tap('总金额合计')
  await see('总金额：')
  await expect.poll(() => front().querySelector('dd')).not.toBeNull()
  const totals = front().querySelector('dl')!.textContent
  // The late request went out before this wait began, so its 3000 ms are over when the totals are
  // compared with those read before.
  await new Promise(later => setTimeout(later, 3000))
  expect(front().querySelector('dl')!.textContent).toBe(totals)
})

test('a refused page is no end of the list, and takes no rows away', async () => {
  openOrders()
  await tap('拖动加载')
  await expect.poll(rows).toHaveLength(20)
  const busy = { status: 1, message: '服务器繁忙' }
  // Pages hold 10 rows. The third page is refused once, and the next tap must fetch it after all:
  // 20 rows become 30.
  server.nextCall('order/list', busy)
  await tap('拖动加载')
  await see('服务器繁忙')
  await tap('拖动加载')
  await expect.poll(rows).toHaveLength(30)

  // A refused reload from page 1 must leave all 30 rows standing. The loading notice has to go
  // first, or the rows would be counted before the refusal is handled.
  server.nextCall('order/list', busy)
  evaluate('OrderList', 'reloadData()')
  await asked(2)
  await gone('数据加载中')
  expect(rows()).toHaveLength(30)
})

test('rows that could not be brought up to date keep their totals', async () => {
  openOrders()
  await see('GC')
  // The totals must have been asked for before the reload is dropped, as the test is about keeping
  // figures that belong to the rows still shown.
  await sent('POST order/queryAmount')
  server.nextCall('order/list', { drop: true })
  evaluate('OrderList', 'reloadData()')
  await see('网络不给力，请稍后重试！')
  await tap('总金额合计')
  await see('总金额：')
  expect(front().querySelector('dd')).not.toBeNull()
})

test('figures that were lost come when they are opened', async () => {
  openOrders()
  // Both replies are dropped right after the start, with no await between, to meet the first
  // requests of the list.
  server.nextCall('order/queryAmount', { drop: true })
  server.nextCall('order/count', { drop: true })
  await see('GC')
  await sent('POST order/count')
  // The count is lost twice: at the start, and again after the totals are opened. Tapping the
  // title must therefore ask a third time before it can show 全部订单( with a number.
  server.nextCall('order/count', { drop: true })
  await tap('总金额合计')
  await expect.poll(() => front().querySelector('dd')).not.toBeNull()
  back()
  await sent('POST order/count', 2)
  front().querySelector<HTMLElement>('h1 button')!.click()
  await see('全部订单(')
})

test('a title counts no orders where the filter finds none', async () => {
  openOrders()
  // With each order of owner 1002 approved, a filter on 驳回 finds none among the own orders. The
  // title must then read (0) rather than leave the number out.
  for (const order of server.world.orders) if (order.ownerId === 1002) order.statusKey = '3'
  await see('全部订单(')
  front().querySelector<HTMLElement>('h1 button')!.click()
  await tapOn('.scope', 1)
  await openTab('订单状态')
  await mark('驳回')
  await tap('确定')
  await see('我负责的订单(0)')
})

test('a title counts no orders until those of a new filter are there', async () => {
  openOrders()
  await see('全部订单(')
  server.nextCall('order/list', { delay: 200 })
  await openTab('订单类型')
  await mark('采购订单')
  await tap('确定')
  await asked(2)
  // The list reply is held for 200 ms, so right after the second request the title must stand
  // without brackets instead of showing the old count.
  expect(front().querySelector('h1')!.textContent).toBe('全部订单')
  await see('全部订单(')
})

test('the totals are the sums of all orders of the filter', async () => {
  openOrders({}, 'admin')
  await openTab('订单状态')
  await mark('审批通过')
  await tap('确定')
  await sent('POST order/queryAmount', 2)
  // Page size 0 fetches the matching orders in one reply, under the session of the signed-in
  // account. More than 10 rows prove that the totals cover more than the first page.
  const reply = await server.api.request('http://server/web/order/list/1/0', {
    method: 'POST',
    headers: { 'x-user_session_key': getLocVal('userSessionID') },
    body: JSON.stringify({ ...nothing, orderStatus: ['3'] }),
  })
  const { data } = (await reply.json()) as { data: OrderRow[] }
  expect(data.length).toBeGreaterThan(10)
  await tap('总金额合计')
  // Amounts of different units are not added up: each unit has its own sum, written with the unit
  // behind it.
  for (const unit of new Set(data.map(({ priceUnit }) => priceUnit))) {
    const amounts = data.filter(row => row.priceUnit === unit).map(row => row.priceAndCost)
    await see(formatMoney(sumOf(amounts)) + unit)
  }
})

test('each list keeps its own filter while others are used above it', async () => {
  openOrders()
  await tap('筛选')
  await tap('美元')
  await tap('确定')
  // This body is kept to compare with later. After the other list has set its own filter,
  // switching the scope here must change type to 'Own' and nothing else.
  const query = await asked(2)
  open('BudgetSheetList', 'Order/BudgetSheetList')
  await tap('筛选')
  await tap('已核销')
  await tap('确定')
  expect(await sent('POST preOrder/list/1/10', 2)).toMatchObject({ writeOffStatus: 1 })
  back()
  front().querySelector<HTMLElement>('h1 button')!.click()
  await tapOn('.scope', 1)
  expect(await asked(3)).toEqual({ ...query, type: 'Own' })
})

const order: OrderRow = {
  id: 1,
  no: 'GC1',
  typeKey: '0',
  ownerName: '林静',
  statusKey: '3',
  statusValue: '审批通过',
  fullName: '宁波瑞丰',
  priceAndCost: 1234.5,
  priceUnit: '元',
  orderBizType: '2',
}
/**
 * A sale multiplies salePrice by num, 1.2345 × 2 = 2.469; a purchase takes purchasePrice, 7 × 2 =
 * 14.
 */
const item = { id: 1, pMark: 'PP', salePrice: 1.2345, purchasePrice: 7, num: 2, unitName: null }
test.each<[string, object, object]>([
  [
    'a sale',
    { items: [item] },
    {
      owner: '销售组：林静',
      approved: true,
      amount: '1,234.5元',
      products: [{ mark: 'PP', amount: '销售金额:2.469元', quantity: '数量:2' }],
    },
  ],
  [
    'a purchase',
    { typeKey: '1', statusKey: '2', items: [item] },
    { owner: '采购组：林静', approved: false, products: [{ amount: '采购金额:14元' }] },
  ],
  [
    'an order that lacks almost everything',
    { ownerName: null, priceAndCost: null, priceUnit: null, items: null },
    { owner: '销售组：', amount: '0', products: [] },
  ],
])('%s reads so', (_, fields, look) => {
  // The fields of a case override the base order. toMatchObject ignores keys that a case does not
  // list but does compare array lengths, so products: [] demands an empty list.
  expect(orderLook({ ...order, ...fields })).toMatchObject(look)
})

const customer = { code: 'customerId', id: '5', isEnable: '1' }
// The last column holds the menu entries in order; undefined means that the button for new orders
// is absent. The opportunity has no isEnable at all and still gets its entry, so a missing value
// must not count as '0'.
test.each<[string, object, string[] | undefined]>([
  ['of the whole line', {}, ['销售订单', '采购订单']],
  ['of a customer', { goToOrderList: customer }, ['销售订单']],
  ['of a customer out of use', { goToOrderList: { ...customer, isEnable: '0' } }, undefined],
  [
    'of a supplier',
    { goToOrderList: { ...customer, code: 'supplierId', isEnable: '1' } },
    ['采购订单'],
  ],
  ['of an opportunity', { goToOrderList: { code: 'chanceId', id: '5' } }, ['销售订单']],
  ['of car material', { openOrderType: '1' }, undefined],
  ['without the right', { UserRole: [1610] }, undefined],
])('the list %s offers the new orders that fit', async (_, keys, offered) => {
  openOrders(keys)
  await asked(1)
  if (!offered) return expect(front().querySelector('[aria-label=新建订单]')).toBeNull()
  await tap('新建订单')
  const entries = [...front().querySelectorAll('[role=menuitem]')]
  expect(entries.map(entry => entry.textContent!.trim())).toEqual(offered)
})

test('a new order belongs to the record of its list, whatever list was opened meanwhile', async () => {
  openOrders({ goToOrderList: customer })
  expect(await asked(1)).toEqual({ ...nothing, customerId: '5' })
  expect(front().querySelector('h1 button')).toBeNull()
  // Clearing the storage stands for another list having overwritten it. The list must remember its
  // record from the start and write it back when a new order is begun.
  localStorage.clear()
  await tap('新建订单')
  await tap('销售订单')
  expect(JSON.parse(getLocVal('goToOrderList'))).toEqual(customer)
})

test.each([
  ['1', 'car', 'OrderDetailByCar'],
  ['2', 'engineering', 'OrderDetail'],
] as const)(
  'a row of business line %s opens the detail of its kind',
  async (line, account, page) => {
    openOrders({ openOrderType: line }, account)
    await tapOn('li button')
    // Car and other orders are kept apart on the server, so both are searched. The number is read
    // from the whole document, because the detail is now in front of the list.
    const { id } = [...server.world.carOrders, ...server.world.orders].find(
      ({ no }) => no === document.querySelector('li strong')!.textContent,
    )!
    expect([stack.at(-1)!.name, getLocVal('orderListID')]).toEqual([page, String(id)])
  },
)

test('pre-orders are found by both of their dates and by who applied', async () => {
  const from = { id: '42', code: 'chanceId' }
  start('BudgetSheetList', 'Order/BudgetSheetList', { openBudgetSheetList: from }, 'car')
  const request = 'POST preOrder/list/1/10'
  expect(await sent(request)).toEqual({ type: 'All', chanceId: '42', orderStatus: [] })
  await openTab('创建日期')
  // Two dates share one request: 本月 under the creation date gives createTimeType '2', 本年 under the
  // trial date gives trialTimeType '4'. Each has its own begin and end, empty for a preset.
  await mark('本月')
  await tap('试模结束时间')
  await mark('本年')
  await tap('订单状态')
  await mark('未转化')
  await mark('已转化')
  await tap('确定')
  const query = {
    type: 'All',
    chanceId: '42',
    orderStatus: ['0', '1'],
    createTimeType: '2',
    beginTime: '',
    endTime: '',
    trialTimeType: '4',
    trialBeginTime: '',
    trialEndTime: '',
  }
  expect(await sent(request, 2)).toEqual(query)
  await tap('筛选')
  await see('重置')
  // The second 更多 belongs to the applicant, whose id arrives as applyId; the customers, left
  // alone, go along as an empty list.
  front().querySelectorAll<HTMLElement>('.more')[1].click()
  await tap('选择陈晓')
  await tap('确定')
  await gone('添加')
  await tap('确定')
  expect(await sent(request, 3)).toEqual({ ...query, customerIds: [], applyId: [1001] })
  expect(await sent('POST member/member/select/all')).toMatchObject({ transFlag: true })
})

test('the orders behind a counter of a work report are those that it has counted', async () => {
  const keys = {
    OrderRecordType: '1',
    orderChangeName: '订单记录',
    getReportCreatorId: '1003',
    backBeginDate: '0',
    backEndDate: String(Date.now()),
    incSubstr: 'Y',
  }
  start('AddOrderRecord', 'Order/AddOrderRecord', keys, 'manager')
  await see('订单记录')
  // The stored keys are renamed on the way: getReportCreatorId becomes uid, backBeginDate and
  // backEndDate become the dates, and incSubstr 'Y' becomes isHave 1.
  const query = { type: '1', uid: '1003', beginDate: '0', endDate: keys.backEndDate, isHave: 1 }
  expect(await sent('POST order/reportOrderAmountList/1/10')).toEqual(query)
  await see('QC')
  await tap('筛选')
  await tap('未填写')
  await tap('确定')
  // Here sapChoice is the string '0', while the order list sends the number 0; toEqual tells them
  // apart.
  expect(await sent('POST order/reportOrderAmountList/1/10', 2)).toEqual({
    ...query,
    ownerIds: [],
    cusIds: [],
    sapChoice: '0',
    currencyIds: [],
  })
  expect(front().querySelector('header .holds')!.textContent.trim()).toBe('筛选')
  // Car material among them opens as such, whatever list was used last.
  await see('QC')
  const row = () =>
    [...front().querySelectorAll('li strong')].find(no => /^QC/.test(no.textContent))
  row()!.closest('button')!.click()
  expect(stack.at(-1)!.name).toBe('OrderDetailByCar')

  // Type '2' of the same page asks a different address.
  start('AddOrderRecord', 'Order/AddOrderRecord', { ...keys, OrderRecordType: '2' }, 'manager')
  await sent('POST order/reportAddCusOrderAmountList/1/10')
})

test('the orders that a report has counted can be narrowed to a customer for car material', async () => {
  const keys = { OrderRecordType: '1', getReportCreatorId: '1001', backBeginDate: '0' }
  const until = { backEndDate: String(Date.now()) }
  start('AddOrderRecord', 'Order/AddOrderRecord', { ...keys, ...until }, 'car')
  await see('QC')
  // The customer is taken from a car order of the report's creator, so the filter is set to one
  // that really occurs there.
  const { customerId } = server.world.carOrders.find(one => one.ownerId === 1001 && one.customerId)!
  await tap('筛选')
  await tap('更多>')
  const { fullName } = server.world.customers.find(({ id }) => id === customerId)!
  await tap(`选择${fullName}`)
  await tap('确定')
  await gone('添加')
  await tap('确定')
  const asked = await sent('POST order/reportOrderAmountList/1/10', 2)
  expect(asked).toMatchObject({ cusIds: [customerId] })
})

test('the orders behind a bar are asked for as the dashboard has it', async () => {
  const bar = { timeSearchType: '4', orderType: ['0'], deptId: 0, productCategory: [] }
  const keys = { openPageByHistogramData: bar, openOrderType: '1' }
  start('OrderListByHistogram', 'Order/OrderListByHistogram', keys, 'manager')
  // The body is the bar itself, unchanged. openOrderType must not leak into it, and although it is
  // '1' here, the row opens OrderDetail.
  expect(await sent('POST order/report/reportColumnarList/1/10')).toEqual(bar)
  await tapOn('li button')
  expect(stack.at(-1)!.name).toBe('OrderDetail')
})

test('a list follows what its detail has found: others may have decided meanwhile', async () => {
  openOrders()
  const cards = () => [...front().querySelectorAll<HTMLElement>('li')]
  const waiting = () => cards().findIndex(card => card.textContent!.includes('审批中'))
  await expect.poll(waiting).toBeGreaterThanOrEqual(0)
  const at = waiting()
  const no = /GC\d+/.exec(cards()[at].textContent!)![0]
  // Changed on the server alone, after the list has loaded: the card still reads 审批中 until the
  // detail brings the news.
  server.world.orders.find(order => order.no === no)!.statusKey = '3'

  // The number is 2 in both rounds. The first opening finds the new state and has the list load
  // again; the second finds nothing new, so no third request is due.
  for (const times of [2, 2]) {
    cards()[at].querySelector('button')!.click()
    await gone('我负责的订单')
    await see('审批通过')
    await asked(times)
    back()
    await expect.poll(() => cards()[at]?.textContent).toContain('审批通过')
  }
})

test('a list that loads again after a change is not asked once more by the detail above it', async () => {
  openOrders()
  const card = await found(
    () => [...front().querySelectorAll('li')].find(one => one.textContent!.includes('审批通过')),
    '审批通过',
  )
  const no = /GC\d+/.exec(card.textContent!)![0]
  card.querySelector('button')!.click()
  await see('订单修改申请')
  server.world.orders.find(order => order.no === no)!.statusKey = '6'

  // The delay keeps the list's own reload under way while the detail reloads and finds the same
  // change. Two requests for page 1 are expected in all, the one at the start and this one.
  server.nextCall('order/list', { delay: 100 })
  evaluate('OrderList', 'reloadData()')
  evaluate('OrderDetail', 'reload()')
  await see('变更中')
  back()
  // [^G]* keeps the match inside one card: the next order number begins with G, so the state of a
  // later order cannot satisfy it.
  await expect.poll(() => front().textContent).toMatch(new RegExp(`${no}[^G]*变更中`))
  await asked(2)
})
