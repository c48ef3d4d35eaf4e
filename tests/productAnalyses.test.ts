/*
 * Covers two analysis screens, one comparing purchases with sales and one comparing the sales of
 * suppliers. Conditions are chosen in panels that fold under tabs, and confirming sends a query
 * once suppliers, period and, for sales, classes are all there. The tests follow the difference
 * between what is ticked and what counts, meaning what the last query was made with. Some set the
 * clock, which is why real time is restored after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { back, front, gone, see, sent, server, start, tap, tapTwice, type } from './screen'

const openPurchases = () => start('Productmentc', 'Instrument/Productmentc', {}, 'manager')
const openSales = () => start('Productmentx', 'Instrument/Productmentx', {}, 'manager')
const purchases = 'POST orderStatis/analysisPS'
const sales = 'POST orderStatis/analysisSupplierChart'

/** The first suppliers that can be chosen. */
const suppliers = () => server.world.suppliers.filter(({ fullName }) => /^上海/.test(fullName))
const tick = (name: string) => tap(`选择${name}`)
/**
 * Reads the names from the labels of the ticked boxes, in the order of the list and not of
 * ticking.
 */
const ticked = () =>
  [...front().querySelectorAll('[aria-checked=true]')].map(box =>
    box.getAttribute('aria-label')!.replace('选择', ''),
  )
async function openTab(tab: string) {
  // An open panel shows this key, so its absence means that the former panel has folded and the
  // tab can be tapped.
  await gone('清除条件')
  await tap(tab)
}
/**
 * Confirms the date on which the chooser opens, which is today.
 */
async function chooseToday(field: string) {
  await tap(field)
  await see('选择日期')
  await tap('确定')
  await gone('选择日期')
}
const rows = () => [...front().querySelectorAll('figure .row')].map(row => row.textContent)

// Runs after a failed test too, so a changed clock can't reach the next one.
afterEach(() => {
  vi.useRealTimers()
})

test('figures load again when they are seen on a new day', async () => {
  // Only `Date` is replaced. The timers stay real, because polling would stand still without them.
  vi.useFakeTimers({ toFake: ['Date'] })
  openPurchases()
  await tap('创建日期')
  await tap('本周')
  await tap('供应商名称')
  await tick(suppliers()[0].fullName)
  await tap('确定')
  await sent(purchases)
  // One day in milliseconds. The event below is what makes the screen compare the dates.
  vi.setSystemTime(Date.now() + 86_400_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await sent(purchases, 2)
})

test('suppliers stay chosen through searches, and go with the period that was chosen before', async () => {
  openPurchases()
  const [one, other] = suppliers()
  await see('暂无数据~')
  await openTab('创建日期')
  await tap('本年')
  await tap('确定')
  await see('请选择供应商')
  await tap('供应商名称')
  await tick(other.fullName)
  await type('请输入关键字', '没有这家')
  await tap('搜索')
  await see('暂无相关数据')
  await type('请输入关键字', '')
  await tick(one.fullName)
  expect(ticked()).toEqual([one.fullName, other.fullName])

  const data = [
    { productCategory: '改性聚丙烯', purchaseStr: '9999.5', salesStr: 26000 },
    { productCategory: '特种高性能塑料', purchaseStr: 12345600, salesStr: 0 },
  ]
  server.nextCall('orderStatis/analysisPS', { status: 0, data })
  tapTwice('确定')
  // The suppliers are sent in the order of ticking, `other` before `one`, while the panel lists
  // them the other way round.
  const query = { suppIds: [other.id, one.id], timeSearchType: '4', beginTime: '', endTime: '' }
  expect(await sent(purchases)).toEqual(query)
  await see('改性聚丙烯')
  await see(`${other.fullName}、${one.fullName}`) // whose figures these are, and of which time
  await gone('清除条件')
  await see('本年')
  // Amounts from 10,000 are shown in 万: 26000 becomes 2.60万 and 12345600 becomes 1,234.56万, while
  // 9999.5 stays as it is. The seven characters of the second class are cut to six and dots.
  expect(rows()).toEqual(['改性聚丙烯9999.52.60万', '特种高性能塑...1,234.56\n万0'])

  // A supplier that is taken away counts again when the panel is left.
  await openTab('供应商名称')
  // The label holds the first nine characters of the name.
  await tap(`删除${one.fullName.slice(0, 9)}...`)
  await see('确定删除该供应商吗？')
  await tap('确定')
  await expect.poll(ticked).toEqual([other.fullName])
  back()
  await openTab('创建日期')
  await tap('本月')
  await tap('确定')
  // Both suppliers are in the query again, as the removal was never confirmed. Being the second
  // query, it also shows that the double tap above sent just one.
  expect(await sent(purchases, 2)).toEqual({ ...query, timeSearchType: '2' })
})

test.each([
  ['purchases may be planned ahead', openPurchases, undefined],
  ['sales lie in the past', openSales, '开始时间必须小于今天'],
])('a period of one day: %s', async (_, open, problem) => {
  open()
  await openTab('供应商名称')
  await tick(suppliers()[0].fullName)
  await tap('创建日期')
  await chooseToday('开始时间')
  await tap('确定')
  await see('请选择结束时间')
  await chooseToday('结束时间')
  // The Swedish locale writes dates as year-month-day, the form in which the query carries them.
  const day = new Date().toLocaleDateString('sv')
  // The clock goes back a day after both dates are chosen, so the chosen day is now tomorrow: fine
  // for purchases, refused for sales.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 86_400_000 })
  await tap('确定')
  if (problem) return see(problem)
  const period = { timeSearchType: '5', beginTime: day, endTime: day }
  expect(await sent(purchases)).toMatchObject(period)
})

test('sales compare up to three suppliers by class, the first class at the bottom', async () => {
  openSales()
  const [first, second, third, fourth] = suppliers().map(({ fullName }) => fullName)
  await openTab('产品分类')
  await tap('确定')
  await see('请选择产品分类')
  await tick('聚甲醛')
  await tick('改性ABS')
  await tap('供应商名称')
  await tap('确定')
  await see('请选择供应商')
  // The fourth tick is refused. Ticking the second again takes it out and makes room, which leaves
  // the first, third and fourth.
  for (const name of [first, second, third, fourth]) await tick(name)
  await see('最多只能选择3个供应商')
  await tick(second)
  await tick(fourth)
  await tap('确定')
  await see('请选择时间')
  await tap('创建日期')
  await tap('本年')
  await tap('确定')
  const ids = [first, third, fourth].map(
    name => suppliers().find(({ fullName }) => fullName === name)!.id,
  )
  expect(await sent(sales)).toEqual({
    suppIds: ids,
    productCatories: ['聚甲醛', '改性ABS'],
    timeSearchType: '4',
    beginTime: '',
    endTime: '',
  })
  await see('工程料销量对比分析图')
  // The query names '聚甲醛' first, but the chart draws from the bottom up, so its row comes last.
  expect(rows()).toEqual([expect.stringMatching(/^改性ABS/), expect.stringMatching(/^聚甲醛/)])

  // The year may be another one by the time that the app is taken up again.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(Date.now() + 86_400_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await sent(sales, 2)
})

test('what is ticked stays so behind a folded panel, but only what counts once there are figures to leave', async () => {
  openSales()
  const [one, other] = suppliers().map(({ fullName }) => fullName)
  await openTab('供应商名称')
  await tick(one)
  // Before any figures exist, leaving the panel keeps the ticks, and so does tapping its own tab
  // further down.
  back()
  await openTab('供应商名称')
  await expect.poll(ticked).toEqual([one])
  await tick(one)
  await tick(other)
  await tap('供应商名称')
  await openTab('供应商名称')
  await expect.poll(ticked).toEqual([other])

  // Whoever searches for a class and finds none hasn't chosen any.
  await tap('产品分类')
  await type('请输入关键字', '没有这类')
  await tap('搜索')
  await see('暂无相关数据')
  await tap('创建日期')
  await tap('本周')
  await tap('确定')
  // The period is complete, so the missing class is what holds the query back.
  await see('请选择产品分类')
  await tap('产品分类')
  await type('请输入关键字', '')
  await tap('搜索')
  await tick('改性ABS')
  await tap('确定')
  expect(await sent(sales)).toMatchObject({ productCatories: ['改性ABS'], timeSearchType: '1' })

  // From now on, whoever leaves keeps nothing but what counts.
  await openTab('创建日期')
  await tap('清除条件')
  await tap('供应商名称')
  await tick(one)
  back()
  await openTab('供应商名称')
  // Back to the supplier of the last query: the tick on `one` is dropped, and the cleared period
  // returns as well, as the next query shows.
  await expect.poll(ticked).toEqual([other])
  await tap('确定')
  expect(await sent(sales, 2)).toMatchObject({ timeSearchType: '1' })
})

test('lost suppliers are looked up again in their panel, and refused figures in their card', async () => {
  openPurchases()
  // Queued before the list of suppliers has come, so the panel opens with the failure.
  server.nextCall('supplier/list/all/fullname', { drop: true })
  await openTab('供应商名称')
  await tap('网络不给力，请点击重试!')
  await tick(suppliers()[0].fullName)
  await tap('创建日期')
  await tap('本年')
  server.nextCall('orderStatis/analysisPS', { status: 1, message: '统计服务维护中' })
  await tap('确定')
  await see('统计服务维护中')
  const query = await sent(purchases)
  const data = [{ productCategory: '聚甲醛', purchaseStr: 1, salesStr: 0 }]
  server.nextCall('orderStatis/analysisPS', { status: 0, data })
  await tap('点击重试')
  // The retry in the card repeats the refused query unchanged, with no panel opened again.
  expect(await sent(purchases, 2)).toEqual(query)
  await see('工程料采购与销售对比分析图')
})
