/*
 * Drives the customer list through its tabs and compares the body of each request with the
 * conditions that should be in force. Conditions are chosen in a panel and count once 确定 is
 * tapped, while a new scope is sent at once. asked picks a request by how often page 1 has been
 * asked for, so the numbers in a test follow the order of its steps. The later tests cover failing
 * and shifting pages, and what is handed to the pages opened from the list.
 */
import { expect, test, vi } from 'vitest'
import { formatDateTime } from '@/core/format'
import { received } from '@/core/handOff'
import { getLocVal } from '@/platform/store'
import { evaluate, stack } from '@/platform/windows'
import { back, front, gone, see, sent, server, start, tap, type, type Account } from './screen'

const open = (account: Account = 'manager') =>
  start('CustomerList', 'Customer/CustomerList', {}, account)
/** The conditions of the newest request, once page 1 has been asked for this many times. */
const asked = (times: number) => sent('POST customer/list/1/15', times)
/**
 * The body after a 确定 with nothing chosen. The very first request is shorter and holds just ptype,
 * timeType and poolIds.
 */
const nothing = {
  ptype: '0',
  ownerIdArray: [],
  custTypeArray: [],
  beginDate: '',
  timeType: '',
  endDate: '',
  poolIds: [],
}
const names = () => [...front().querySelectorAll('li strong')].map(name => name.textContent)
/** The tabs that hold a condition, or are open. */
const blue = () => [...front().querySelectorAll('.tabs .holds')].map(tab => tab.textContent!.trim())

test('one 确定 applies what the sections hold, and the scope and the pools keep it', async () => {
  open()
  // The first page is lost on purpose: its conditions are still recorded, and the filters have to
  // work without any rows.
  server.nextCall('customer/list', { drop: true })
  expect(await asked(1)).toEqual({ ptype: '0', timeType: '', poolIds: [] })

  await tap('客户类型')
  await tap('工厂')
  await tap('确定')
  expect(await asked(2)).toEqual({ ...nothing, custTypeArray: [1] })
  await tap('创建日期')
  await tap('本年')
  await tap('确定')
  // The type confirmed in the panel before is still sent: a 确定 in one section keeps what the
  // others hold.
  expect(await asked(3)).toEqual({ ...nothing, custTypeArray: [1], timeType: '4' })
  expect(blue()).toEqual(['客户类型', '创建日期'])

  await tap('筛选')
  await tap('工程材料公海')
  await tap('确定')
  expect(await asked(4)).toEqual({ ...nothing, custTypeArray: [1], timeType: '4', poolIds: [502] })
  await tap('全部客户')
  await tap('7天未跟进的客户')
  // The scope needs no 确定, and the type, the date and the pool all survive the change.
  expect(await asked(5)).toEqual({
    ...nothing,
    ptype: '4',
    custTypeArray: [1],
    timeType: '4',
    poolIds: [502],
  })

  await tap('创建日期')
  // Clears the open section alone: timeType is empty in the next request, while type 1 and pool
  // 502 stay.
  await tap('清除条件')
  await tap('确定')
  expect(await asked(6)).toEqual({ ...nothing, ptype: '4', custTypeArray: [1], poolIds: [502] })
  expect(blue()).toEqual(['客户类型', '筛选'])

  await tap('搜索')
  // The search page gets the scope but none of the panel conditions.
  expect(received('CustomerListFiltrate')).toEqual({ ptype: '4' })
})

/** Opens the date wheel, and leaves it by the back key or with a date. */
const pickDate = (leave: () => unknown) => async () => {
  await tap('开始时间')
  await see('选择日期')
  await leave()
  // The wheel has a 确定 of its own, so it must be gone before the next tap is meant for the panel.
  await gone('选择日期')
}

// The steps run one after another in the open date panel, and the third column holds what then
// differs from an empty filter. Tapping 本周 twice takes it back, so nothing is sent and no tab is
// blue. A confirmed date replaces the preset by timeType '5' with today as beginDate; a later
// preset, 本月, gives '2' and empties that date again.
test.each<[string, (() => unknown)[], object, string[]]>([
  ['a preset that is tapped twice', [() => tap('本周'), () => tap('本周')], {}, []],
  [
    'a preset whose dates were only looked at',
    [() => tap('本周'), pickDate(back)],
    { timeType: '1' },
    ['创建日期'],
  ],
  [
    'a date',
    [() => tap('本周'), pickDate(() => tap('确定'))],
    { timeType: '5', beginDate: formatDateTime(new Date(), true) },
    ['创建日期'],
  ],
  [
    'a preset after a date',
    [pickDate(() => tap('确定')), () => tap('本月')],
    { timeType: '2' },
    ['创建日期'],
  ],
])('%s', async (_, steps, condition, tabs) => {
  open()
  await asked(1)
  await tap('创建日期')
  for (const step of steps) await step()
  await tap('确定')
  expect(await asked(2)).toEqual({ ...nothing, ...condition })
  expect(blue()).toEqual(tabs)
})

test('a panel that is left without 确定 changes nothing, and its tab is free again', async () => {
  open()
  await asked(1)
  // Three ways out: the back key, the tab itself and a tap beside the panel. An open tab is blue
  // too, so the check after leaving shows that 工厂 was dropped.
  for (const leave of [
    back,
    () => tap('客户类型'),
    () => front().querySelector<HTMLElement>('.mask')!.click(),
  ]) {
    await tap('客户类型')
    await tap('工厂')
    expect(blue()).toEqual(['客户类型'])
    await leave()
    await gone('清除条件')
    expect(blue()).toEqual([])
  }
  await tap('客户类型')
  await tap('确定')
  // The panel was opened a fourth time and confirmed untouched; a 工厂 left over from the rounds
  // before would show up here.
  expect(await asked(2)).toEqual(nothing)
})

test('colleagues are added to the owners over several searches, each once', async () => {
  open()
  await tap('客户所有人')
  await tap('更多>')
  await tap('选择陈晓')
  await type('搜索', '林静')
  // requestSubmit raises the submit event of the form, as the enter key would.
  front().querySelector('form')!.requestSubmit()
  // The new results no longer contain 陈晓, yet the choice made before the search has to last.
  await gone('选择陈晓')
  await tap('选择林静')
  await tap('确定')
  await gone('添加')

  await tap('更多>')
  await tap('选择陈晓')
  // A lost search must not lose the choices either. 陈晓 has been tapped in both rounds and may
  // still be sent just once.
  server.nextCall('member/member/select/all', { drop: true })
  front().querySelector('form')!.requestSubmit()
  await see('网络不给力，请稍后重试！')
  await tap('确定')
  await gone('添加')
  await tap('确定')
  expect(await asked(2)).toEqual({ ...nothing, ownerIdArray: ['1001', '1002'] })

  await tap('客户所有人')
  // In the panel a tap on a chosen colleague removes them, which leaves 1002.
  await tap('陈晓')
  await tap('确定')
  expect(await asked(3)).toEqual({ ...nothing, ownerIdArray: ['1002'] })
})

test('whoever has one pool sees it and has nothing to choose', async () => {
  open('car')
  await asked(1)
  // The pools are lost the first time; leaving the panel and opening it again has to ask for them
  // anew.
  server.nextCall('custpool/list/filteruser', { drop: true })
  await tap('筛选')
  await see('所属公海列表失败，请重试')
  back()
  await tap('筛选')
  await see('汽车材料公海')
  expect(front().querySelector('[role=dialog] [aria-pressed=true]')!.textContent).toContain(
    '汽车材料公海',
  )
  expect(front().textContent).not.toContain('重置')
})

test('a page that fails is asked for again, and the rows stand meanwhile', async () => {
  open()
  await asked(1)
  server.nextCall('customer/list', { status: 1, message: '服务器繁忙' })
  await tap('拖动加载')
  await see('服务器繁忙')
  server.nextCall('customer/list', { drop: true })
  await tap('拖动加载')
  await tap('网络不给力，请点击重试!')
  // Page 2 has been refused, lost and then delivered, which makes three requests; the 30 rows
  // below are two pages of 15.
  await sent('POST customer/list/2/15', 3)
  await see('拖动加载')
  expect(front().querySelectorAll('li')).toHaveLength(30)

  server.nextCall('customer/list', { status: 1, message: '服务器繁忙' })
  await tap('全部客户')
  await tap('我参与的客户')
  await see('服务器繁忙')
  expect(names()).toEqual([]) // those of another scope would pass for these
  evaluate('CustomerList', 'reloadData()')
  // The first load, the refused change of scope and this reload are the three requests for page 1,
  // the last still with the new ptype.
  expect(await asked(3)).toMatchObject({ ptype: '3' })
})

test('a customer who has moved to another page meanwhile stands once, and one that is lost takes nobody away', async () => {
  const customers = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, i) => ({ id: from + i, fullName: `客户${from + i}` }))
  const shown = (from: number, to: number) =>
    expect.poll(names).toEqual(customers(from, to).map(({ fullName }) => fullName))
  open()
  // The null in the answer has to be skipped, which leaves the 14 customers 12 to 25.
  server.nextCall('customer/list/1/15', { status: 0, data: [null, ...customers(12, 25)] })
  await shown(12, 25)
  // Only Date is faked, a minute ahead; the timers stay real, so polling and delayed answers go
  // on.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  const [, ...after] = customers(26, 30) // the 26th has moved up
  // By now page 1 is 13 to 26 and page 2 is 25 and 27 to 30. Number 26 would be missed if page 2
  // alone were asked for, 25 comes twice and must stand once, and 12, which is in neither answer,
  // keeps its row.
  server.nextCall('customer/list/1/15', { status: 0, data: customers(13, 26) })
  server.nextCall('customer/list/2/15', { status: 0, data: [...customers(25, 25), ...after] })
  await tap('拖动加载')
  await shown(12, 30)
  vi.useRealTimers()

  // A reload fetches both pages that were open: 11 to 25 and 25 to 30 merge into 11 to 30.
  server.nextCall('customer/list/1/15', { status: 0, data: customers(11, 25) })
  server.nextCall('customer/list/2/15', { status: 0, data: customers(25, 30) })
  evaluate('CustomerList', 'reloadData()')
  await shown(11, 30)
})

test('a new customer starts with its business type', async () => {
  open('car')
  await tap('新建客户')
  await tap('手工输入')
  await see('选择业务类型')
  await tap('工厂')
  expect(stack.at(-1)!.name).toBe('AddCustomer')
  expect(received('AddCustomerType')).toEqual({ name: '工厂', code: '1' })
})

test.each([
  ['business staff', { userInfo: { busiFlag: true } }],
  ['somebody without the right', { UserRole: [1010] }],
])('%s cannot create customers', async (_, keys) => {
  start('CustomerList', 'Customer/CustomerList', keys)
  // The rows are awaited first, because on an empty page the missing button would prove nothing.
  await see('有限公司')
  expect(front().querySelector('[aria-label=新建客户]')).toBeNull()
})

test('a row opens its customer', async () => {
  open()
  await see('有限公司')
  const row = front().querySelector<HTMLElement>('li button')!
  // Read before the click, since front then returns the opened window. CusID is kept as a string,
  // the id in cusData as a number.
  const name = row.querySelector('strong')!.textContent!
  row.click()
  const { id } = server.world.customers.find(({ fullName }) => fullName === name)!
  expect([stack.at(-1)!.name, getLocVal('CusID'), received('cusData').id]).toEqual([
    'CustomerDetail',
    String(id),
    id,
  ])
})
