/*
 * Checks the dashboards: the filter each starts with, the figures it asks for, how its rows lead
 * to lists and what it does with late, lost or incomplete answers. choose opens a tab, taps the
 * choices and confirms; the test then reads the request by its number, so the counts depend on how
 * many filters have been confirmed before. Scripted answers are queued before the step that asks
 * for them. open starts a page afresh, which some tests do twice to meet a second kind of failure.
 */
import { expect, test } from 'vitest'
import type { PersonCount } from '@/records/customerFigures'
import type { Customer } from '../server/kept.ts'
import {
  back,
  endBusiness,
  found,
  front,
  gone,
  onTop,
  see,
  sent,
  server,
  start,
  tap,
  type Account,
} from './screen'

const open = (
  page:
    'Orderinstrument' | 'Customerdevelopment' | 'Developmentstage' | 'CustomerVisitingstatistics',
  account: Account = 'manager',
) => start(page, `Instrument/${page}`, {}, account)

/** Opens the panel of a tab, once the panel before it has gone. */
async function openTab(tab: string) {
  await gone('清除条件')
  await tap(tab)
}
/**
 * Without choices it opens the panel and confirms what is marked there already, which shows
 * whether an earlier mark was kept.
 */
async function choose(tab: string, ...choices: string[]) {
  await openTab(tab)
  for (const choice of choices) await tap(choice)
  await tap('确定')
}
/** Leaves the open panel by a tap beside it. */
const tapBeside = () => front().querySelector<HTMLElement>('.mask')!.click()
const marked = () =>
  [...front().querySelectorAll('.choices [aria-pressed=true]')].map(one => one.textContent!.trim())

test.each<[Account, string]>([
  ['manager', '订单分析 产品采销分析 产品销量分析 客户拜访统计 客户开发统计 开发阶段统计'],
  ['engineering', '客户拜访统计 客户开发统计 开发阶段统计'],
])('%s is offered: %s', async (account, offered) => {
  start('Instrumentlist', 'Instrument/Instrumentlist', {}, account)
  // Both accounts are offered this last entry, so it can serve as the sign that the list is
  // complete.
  await see('开发阶段统计')
  const rows = [...front().querySelectorAll('li')].map(row => row.textContent!.trim())
  // Joined into one string, the rows are compared in their order and number as well.
  expect(rows.join(' ')).toBe(offered)
})

const columnar = 'POST order/report/columnar'
/**
 * What the order page asks for at first: this week, sales orders and department 0, for which none
 * is marked.
 */
const week = { timeSearchType: '1', orderType: ['0'], deptId: 0 }

test('orders are summed up for what was confirmed last, and each bar leads to its orders', async () => {
  open('Orderinstrument')
  expect(await sent(columnar)).toEqual(week)
  expect(await sent('POST order/report/brokenline')).toEqual(week)
  await see('工程料销售金额')

  await choose('订单类型', '采购订单')
  expect(await sent(columnar, 2)).toEqual({ ...week, orderType: ['1'] })
  await see('工程料采购金额')
  await choose('创建日期', '本年')
  await sent(columnar, 3)
  // Queued after the third request has been sent, so that it answers the fourth one, for the
  // department.
  const data = [{ productCategory: '改性ABS', productTotal: 5 }]
  server.nextCall('order/report/columnar', { status: 0, data })
  // The second choice lies inside the first; the request carries the id of the inner one, 21.
  await choose('所属部门', '工程材料事业部', '工程料华东组')
  const query = { timeSearchType: '4', orderType: ['1'], deptId: 21 }
  expect(await sent(columnar, 4)).toEqual(query)

  await tap('改性ABS 5公吨')
  await onTop('OrderListByHistogram')
  // The list keeps the conditions of the chart and adds the class of the tapped bar, wrapped in an
  // array.
  expect(await sent('POST order/report/reportColumnarList/1/10')).toEqual({
    ...query,
    productCategory: ['改性ABS'],
    beginTime: '',
    endTime: '',
  })
})

// The columns are the page, its request, another of its tabs, the marked department and the body
// at the start, and the body once the department is cleared. The orders start with deptId 0 and go
// to 1; the customers start inside /1/10/ and go to /1.
test.each([
  ['Orderinstrument', columnar, '创建日期', [], { deptId: 0 }, { deptId: 1 }],
  [
    'Customerdevelopment',
    'POST customer/statistics/allNum',
    '开发日期',
    ['汽车材料事业部'],
    { deptPath: '/1/10/' },
    { deptPath: '/1' },
  ],
] as const)(
  '%s: the marked department counts, and none is marked for the whole own one',
  async (page, figures, other, first, atStart, whole) => {
    open(page)
    const query = await sent(figures)
    expect(query).toMatchObject(atStart)
    await openTab('所属部门')
    expect(marked()).toEqual(first)
    await tap('工程材料事业部')
    // Leaving by a tap beside the panel discards the mark, so confirming again repeats the first
    // query.
    tapBeside()
    await choose('所属部门')
    expect(await sent(figures, 2)).toEqual(query)

    await choose('所属部门', '清除条件')
    expect(await sent(figures, 3)).toEqual({ ...query, ...whole })
    await openTab('所属部门')
    expect(marked()).toEqual([])
    await tap('工程材料事业部')
    // Changing to another tab discards the mark as well: the 确定 there must not apply the
    // department, and request 4 equals request 3.
    await tap(other)
    await tap('确定')
    expect(await sent(figures, 4)).toEqual({ ...query, ...whole })
    await openTab('所属部门')
    expect(marked()).toEqual([])
  },
)

/**
 * A tab holds its name and its value without a space, as in 创建日期本周.
 */
const counting = () =>
  [...front().querySelectorAll('.tabs > button')].map(tab => tab.textContent!.trim())

// The order page starts with everything, whereas the two customer pages start with a department
// already chosen, a different one for each account.
test.each([
  ['Orderinstrument', 'manager', ['所属部门全部', '创建日期本周', '订单类型销售订单']],
  ['Customerdevelopment', 'manager', ['所属部门汽车材料事业部', '开发日期本周']],
  ['Developmentstage', 'engineering', ['所属部门工程料华东组', '客户类型工厂']],
] as const)('%s tells from the start what it counts', async (page, account, tabs) => {
  open(page, account)
  await expect.poll(counting).toEqual(tabs)
})

test('the tabs follow what is confirmed', async () => {
  open('CustomerVisitingstatistics')
  await choose('所属部门', '工程材料事业部', '工程料华东组')
  await choose('统计类型', '拜访次数')
  await choose('提交日期', '本季')
  await expect.poll(counting).toEqual(['所属部门工程料华东组', '统计类型拜访次数', '提交日期本季'])
  // Clearing differs by tab: the department goes back to the user's whole own one, which is named,
  // while the date becomes 全部.
  await choose('所属部门', '清除条件')
  await choose('提交日期', '清除条件')
  await expect.poll(counting).toEqual(['所属部门华东材料贸易', '统计类型拜访次数', '提交日期全部'])
})

test('figures of a former filter never stand under a newer one', async () => {
  open('Orderinstrument')
  await see('销售数量')
  const rows = (productCategory: string) => [{ productCategory, productTotal: 1 }]
  // This answer takes 400 ms and is overtaken by the one for 本年, which is asked for later but
  // arrives first.
  server.nextCall('order/report/columnar', { status: 0, data: rows('迟到'), delay: 400 })
  await choose('创建日期', '本月')
  await sent(columnar, 2)
  server.nextCall('order/report/columnar', { status: 0, data: rows('最新') })
  await choose('创建日期', '本年')
  await see('最新')
  // Longer than the 400 ms of the late answer, so by now it has come and would stand there if it
  // were not ignored.
  await new Promise(later => setTimeout(later, 500))
  expect(front().textContent).toContain('最新')
  expect(front().textContent).not.toContain('迟到')

  server.nextCall('order/report/columnar', { status: 1, message: '服务器繁忙' })
  await choose('创建日期', '本季')
  // After a refusal the message stands alone: the figures still on screen belong to the former
  // filter.
  await see('服务器繁忙')
  expect(front().textContent).not.toContain('最新')
  await tap('点击重试')
  await see('销售数量')
})

test('there are figures when the departments are refused, and another try when they are lost', async () => {
  open('Orderinstrument')
  server.nextCall('member/dept/select/all/order', { drop: true })
  // A lost request holds the page back until it is tried again.
  await tap('网络不给力，请点击重试!')
  await see('销售数量')

  open('Orderinstrument')
  // A refusal, unlike a loss, does not stop the figures; its message stands inside the department
  // panel.
  server.nextCall('member/dept/select/all/order', { status: 1, message: '服务器繁忙' })
  await see('销售数量')
  await openTab('所属部门')
  expect(front().querySelector('.nothing')!.textContent).toBe('服务器繁忙')
})

test('five classes stand there until all are asked for', async () => {
  open('Orderinstrument')
  // Seven classes, 类0 to 类6: 类4 is the fifth and last to show at first, and 类5 is the first hidden
  // one.
  const data = Array.from({ length: 7 }, (_, i) => ({ productCategory: `类${i}`, productTotal: i }))
  server.nextCall('order/report/columnar', { status: 0, data })
  await see('类4')
  await gone('类5')
  await tap('显示更多>')
  await see('类6')
  await tap('收起>')
  await gone('类6')
})

test('negative quantities have no bar', async () => {
  open('Orderinstrument')
  // The largest value is -2 here; a share taken of it would be 2.5 for -5 and 1 for -2, and both
  // must be 0.
  const data = [-5, -2].map(productTotal => ({ productCategory: '退货', productTotal }))
  server.nextCall('order/report/columnar', { status: 0, data })
  await see('-2公吨')
  const bars = [...front().querySelectorAll<HTMLElement>('.row .bar')]
  expect(bars.map(bar => bar.style.getPropertyValue('--share'))).toEqual(['0', '0'])
})

test.each([6, 11])(
  'the names of %i months stand beside each other, inside the chart',
  async many => {
    open('Orderinstrument')
    const months = Array.from({ length: many }, (_, i) => `2026-${String(i + 1).padStart(2, '0')}`)
    const data = months.map(dateFormat => ({ dateFormat, rmbAmount: 1 }))
    server.nextCall('order/report/brokenline', { status: 0, data })
    await see('2026-01')
    // Names anchored in the middle have their centre at x, so half a width has to fit on either
    // side.
    const places = [...front().querySelectorAll('.plot [text-anchor=middle]')].map(name =>
      Number(name.getAttribute('x')),
    )
    // In a chart of 662 the centres may lie between 46 and 616, which is a span of 570. Six names
    // need five gaps of more than 92 and fit; eleven would have gaps of at most 57, so some of the
    // names have to be left out.
    const width = 92
    expect(places[0]).toBeGreaterThanOrEqual(width / 2)
    expect(places.at(-1)).toBeLessThanOrEqual(662 - width / 2)
    const gaps = places.slice(1).map((place, i) => place - places[i])
    expect(Math.min(...gaps)).toBeGreaterThan(width)
  },
)

/**
 * Compares the whole name, since some names are the beginning of others, as 开发客户数 is of 开发客户数(工厂).
 */
const rowOf = (name: string) =>
  [...front().querySelectorAll<HTMLElement>('.row')].find(
    row => row.querySelector('.name')?.textContent === name,
  )!
async function tapRow(name: string) {
  // The row is awaited first, because rowOf finds nothing until the figures have arrived.
  await expect.poll(() => rowOf(name)).toBeDefined()
  rowOf(name).click()
}
/** Whoever leads a ranking, as the manager sees it. */
async function topPerson(path: string, query: object) {
  // Asks the server itself in a session of the manager, so the expected person comes from the same
  // ranking that the page shows for this query.
  const manager = server.world.staff.find(({ account }) => account === 'manager')!
  const reply = await server.api.request(`http://server/web/${path}`, {
    method: 'POST',
    headers: { 'x-user_session_key': server.openSession(manager) },
    body: JSON.stringify(query),
  })
  return ((await reply.json()) as { data: PersonCount[] }).data[0]
}

/** Customers are counted for the first department inside, until another one is confirmed. */
const first = '/1/10/'

test('a stage leads to its customers', async () => {
  open('Developmentstage')
  const developStage = 'POST customer/statistics/developStage'
  expect(await sent(developStage)).toEqual({ custType: 1, deptPath: first })
  await choose('客户类型', '贸易商')
  await choose('所属部门', '清除条件')
  // The third request, after two confirmed filters: the cleared department does not undo the
  // customer type.
  expect(await sent(developStage, 3)).toEqual({ custType: 0, deptPath: '/1' })

  await tap('报价洽谈')
  await see('进展至【报价洽谈】阶段客户')
  expect(await sent('POST customer/developStageList/10/1')).toEqual({
    custType: 0,
    deptPath: '/1',
    developStage: '3',
  })
})

test('customers that were won lead to their lists, all of them, by type and by salesperson', async () => {
  open('Customerdevelopment')
  const query = { deptPath: first, timeSearchType: '1' }
  expect(await sent('POST customer/statistics/allNum')).toEqual(query)
  expect(await sent('POST customer/statistics/ranking/10/1')).toEqual(query)
  await choose('所属部门', '清除条件')
  await choose('开发日期', '本年')

  const list = 'POST customer/developList/10/1'
  const whole = { deptPath: '/1', timeSearchType: '4' }
  const { ownerId, realName } = await topPerson('customer/statistics/ranking/10/1', whole)
  for (const [row, more] of [
    ['开发客户数(贸易商)', { custType: 0 }],
    ['开发客户数(工厂)', { custType: 1 }],
    [realName, { salesMan: ownerId }],
  ] as const) {
    // The three rows lead to the same request, so the earlier ones are dropped and sent can find
    // only the one of this row.
    server.received.length = 0
    await tapRow(row)
    expect(await sent(list)).toEqual({ ...whole, ...more })
    back()
    await onTop('Customerdevelopment')
  }
})

test('visits are counted by customer or one by one, and an apply folds what was unfolded', async () => {
  open('CustomerVisitingstatistics')
  const query = { deptPath: first, timeSearchType: '1' }
  expect(await sent('POST customer/statistics/visitToBeDevelops')).toEqual(query)
  expect(await sent('POST customer/statistics/countRank/10/1')).toEqual(query)
  await see('计划拜访待开发客户数')
  // A planned count leads nowhere, so its row is a plain element and not a button.
  expect(rowOf('计划拜访待开发客户数').tagName).toBe('DIV')

  await choose('所属部门', '清除条件')
  await choose('统计类型', '拜访次数')
  // The row for factories is folded away under the new type as well, and has to be unfolded before
  // it can be tapped.
  await gone('拜访待开发客户次数(工厂)')
  // The ranking below may have one, too.
  const more = await found(() => front().querySelector<HTMLElement>('.card .more'), '更多>')
  more.click()
  await tapRow('拜访待开发客户次数(工厂)')
  // The tapped row adds three conditions to those of the page: searchType, custType 1 for
  // factories and developStatus 0 for customers not yet won.
  expect(await sent('POST customer/visitCustomList/10/1')).toEqual({
    deptPath: '/1',
    timeSearchType: '1',
    searchType: 3,
    custType: 1,
    developStatus: 0,
  })
  back()
  await onTop('CustomerVisitingstatistics')
  await choose('提交日期', '清除条件')
  expect(await sent('POST customer/statistics/timesRank/10/1', 2)).toEqual({
    deptPath: '/1',
    timeSearchType: '',
  })
  // Unfolded above, the row is hidden again because a new filter was applied.
  await gone('拜访待开发客户次数(工厂)')
})

test('a figure that lacks a name or a number takes nothing else with it', async () => {
  open('Orderinstrument')
  // An empty entry, one without a name and one without a number: the second still shows its 4, and
  // the third counts as 0.
  const classes = [null, { productCategory: null, productTotal: 4 }, { productCategory: '改性ABS' }]
  server.nextCall('order/report/columnar', { status: 0, data: classes })
  server.nextCall('order/report/brokenline', { status: 0, data: [{ dateFormat: null }, null] })
  await see('4公吨')
  await see('0公吨')
  await see('元  0')

  open('CustomerVisitingstatistics')
  // A number sent as a string counts, giving 3家, and a field that is absent shows as 0家.
  server.nextCall('customer/statistics/visitToBeDevelops', { status: 0, data: { fNum: '3' } })
  server.nextCall('customer/statistics/countRank', {
    status: 0,
    data: [{ nums: 2 }, { ownerId: 1 }],
  })
  await see('实际拜访待开发客户数3家')
  await see('计划拜访待开发客户数0家')
  await see('2家')
})

test('a ranking goes on for whoever has unfolded it, and ends with a word', async () => {
  open('Customerdevelopment')
  // A full page of ten, so the ranking may go on after it; from 11 it gives 同事11 to 同事20.
  const page = (from: number) =>
    Array.from({ length: 10 }, (_, i) => ({
      ownerId: from + i,
      realName: `同事${from + i}`,
      nums: 1,
    }))
  server.nextCall('customer/statistics/ranking', { status: 0, data: page(1) })
  await see('同事5')
  // While the ranking is folded it does not offer the next page, even though one may follow.
  expect(front().textContent).not.toContain('拖动加载')
  await tap('更多>')
  server.nextCall('customer/statistics/ranking', { status: 0, data: page(11) })
  await tap('拖动加载')
  await see('同事20')
  await tap('收起>')
  // Folding hides what lies beyond the first five, with two pages loaded.
  await gone('同事6')
})

test('figures follow a change of the records behind them', async () => {
  open('Customerdevelopment', 'engineering')
  const isOwn = ({ ownerId, approvalStatus, locked }: Customer) =>
    ownerId === 1002 && approvalStatus === '4' && locked === '0'
  // Created just now, one of the user's own customers falls within this year, so the total cannot
  // be 0.
  server.world.customers.find(isOwn)!.createTime = Date.now()
  await choose('开发日期', '本年')
  const total = () => rowOf('开发客户数')?.textContent
  await expect.poll(total).toMatch(/[1-9]家/)
  // The row text is the name, the number and 家 in one: from 开发客户数12家 the slice leaves 12家, and
  // parseInt stops at the unit.
  const before = parseInt(total()!.slice('开发客户数'.length))
  await tapRow('开发客户数')
  await onTop('CustomerList')
  // Looks for a customer of the user whose name is on the page in front, so it finds one only
  // while the list is showing and must be called before the detail opens.
  const own = () =>
    server.world.customers.find(one => isOwn(one) && front().textContent!.includes(one.fullName))!
  await expect.poll(own).toBeDefined()
  endBusiness(own())
  await tap(own().fullName)
  await onTop('CustomerDetail')
  await tap('更多')
  await tap('删除')
  await tap('确定')
  await onTop('CustomerList')
  back()
  // The dashboard stayed open below the list; going back has to show one customer fewer without a
  // new filter.
  await expect.poll(total).toBe(`开发客户数${before - 1}家`)
})
