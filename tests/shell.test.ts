/*
 * Drives the tabs, the calendar, the module tiles, the personal card and signing out the way a
 * user would, by taps on a rendered screen. A test starts a window with the stored values it
 * needs, then reads the outcome from the page, the stack of windows, the store and the requests
 * that reached the server. A reply set with nextCall serves one coming request, so it has to be
 * set after earlier requests are through and before the tap that causes the next one. The date
 * stands still, which lets the tests name fixed days.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLocVal, setLocVal } from '@/platform/store'
import { evaluate, type Address } from '@/platform/windows'
import { back, front, gone, see, sent, server, start, tap, windows } from './screen'

beforeEach(() => {
  // Date alone is faked and stands at 15 May 2025, since months count from 0. Timers stay real,
  // otherwise the waiting in see and poll could hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 4, 15, 8) })
})
afterEach(() => {
  vi.useRealTimers()
})

const countsPath = 'message/query/app/1/10/1'
const counts = (pendingMsgCount: number, systemMsgCount = 0) => ({
  status: 0,
  data: [{ pendingMsgCount, systemMsgCount, followedOrderCount: 0, followedVistiCount: 0 }],
})
const badges = () => [...document.querySelectorAll('nav b')].map(badge => badge.textContent)
/**
 * A day runs from local midnight to 23:59:59, which is 86_399 seconds later.
 */
const entriesOf = (day: number) => {
  const beginTime = new Date(2025, 4, day).getTime()
  return { beginTime, endTime: beginTime + 86_399_000 }
}

// The badge adds both counts, so 3 and 2 give 5. Nothing shows for 0, and from 100 on dots replace
// the number.
test.each([
  [counts(0), []],
  [counts(3, 2), ['5']],
  [counts(99), ['99']],
  [counts(100), ['···']],
])('the badge tells how many messages wait: %#', async (reply, shown) => {
  start('OfficeHome', 'OfficeHome')
  await sent(`GET ${countsPath}`)
  server.nextCall(countsPath, reply)
  await tap('办公') // the tab's own button only asks again
  await sent(`GET ${countsPath}`, 2)
  await expect.poll(badges).toEqual(shown)
  expect(windows()).toEqual(['OfficeHome'])
})

test('tabs stay as they were left, the calendar learns what has changed, and the back key opens no other tab', async () => {
  start('Home', 'Home')
  await tap('5月19日')
  // The start has asked for the 15th, the tap for the 19th. Coming back to the tab later asks a
  // third time, still for the 19th.
  expect(await sent('POST schedule/query', 2)).toEqual(entriesOf(19))
  await tap('CRM')
  await see('客户管理')
  server.nextCall(countsPath, { drop: true })
  await tap('首页')
  await see('2025年5月19日')
  expect(await sent('POST schedule/query', 3)).toEqual(entriesOf(19))
  await tap('CRM')
  await see('网络异常，请稍后重试！')
  back()
  expect(windows()).toEqual(['Home', 'CRMIndex'])
})

const tiles = () =>
  [...front().querySelectorAll('li')].map(tile => tile.textContent!.trim()).join(' ')

test.each([
  ['CRMIndex', [1010, 1610], 'pd', '活动记录 客户公海池 客户管理 汽车料订单'],
  ['CRMIndex', [1610], 'jp', '活动记录 仪表盘 工程料订单'],
  ['CRMIndex', ['1010'], '', '活动记录'],
  ['OfficeHome', [1910], 'pd', '日程 知识库 任务 工作报告 通讯录 请假 出差'],
])(
  '%s shows what the rights %j in the pool "%s" allow, as soon as they are there',
  async (name, rights, pool, shown) => {
    start(name, name as Address, { UserRole: '', CRMindexcode: '' })
    // Without rights a few tiles remain. Waiting for them first proves that the others appear in a
    // window that is already open.
    await expect.poll(tiles).toMatch(/^(活动记录|日程 知识库 任务 通讯录 请假 出差)$/)
    setLocVal('UserRole', JSON.stringify(rights))
    setLocVal('CRMindexcode', pool)
    await expect.poll(tiles).toBe(shown)
  },
)

test.each(['manager', 'admin'] as const)('%s finds the modules of all their pools', async who => {
  start('CRMIndex', 'CRMIndex', {}, who)
  for (const tile of ['工程料订单', '汽车料订单', '仪表盘']) await see(tile)
})

test('a tile opens its module as a whole; one without a module says that it is still to come', async () => {
  start('CRMIndex', 'CRMIndex', {
    openBudgetSheetList: 'x',
    goToOrderList: 'x',
    openOrderType: '2',
  })
  await tap('客户管理')
  expect(windows().at(-1)).toBe('CustomerList')
  expect(['openBudgetSheetList', 'goToOrderList', 'openOrderType'].map(getLocVal)).toEqual([
    '',
    '',
    '2',
  ])
  back()
  await tap('办公')
  await tap('知识库')
  await see('知识库该功能即将开放')
})

test('the calendar marks the busy days of its month and lists the chosen one', async () => {
  start('Home', 'Home')
  const busy = () =>
    [...front().querySelectorAll('.busy')].map(day => day.getAttribute('aria-label'))
  await sent('POST schedule/app/getDataDays')
  // The two keys write their dates differently, without noughts and with a time, and both days
  // have to be marked.
  server.nextCall('schedule/app/getDataDays', {
    status: 0,
    data: { '2025-6-3': 1, '2025-06-12 00:00:00': 1 },
  })
  await tap('下个月')
  await see('2025年6月1日')
  expect(await sent('POST schedule/app/getDataDays', 2)).toEqual({
    beginTime: new Date(2025, 5, 1).getTime(),
    endTime: new Date(2025, 6, 1).getTime() - 1000,
  })
  await expect.poll(busy).toEqual(['6月3日', '6月12日'])
  await see('当日还没有安排日程')

  server.nextCall('schedule/query', { drop: true })
  await tap('6月3日')
  await tap('网络不给力，请点击重试!')
  // The fourth query is the retry: the start, the new month and the lost attempt for 3 June came
  // before it.
  await sent('POST schedule/query', 4)
  await see('2025年6月3日')
  // The month that holds today opens on the 15th, whereas June opened on its first day.
  await tap('上个月')
  await see('2025年5月15日')
})

test('an entry that was added elsewhere shows on the chosen day, and opens as read', async () => {
  start('Home', 'Home')
  await tap('5月18日')
  await see('当日还没有安排日程')
  const entry = {
    ...server.world.schedule[0],
    id: 9,
    ownerId: 1001,
    title: '样件确认',
    beginTime: new Date(2025, 4, 18, 9, 5).getTime(),
  }
  server.world.schedule.push(entry)
  evaluate('Home', 'reload(true);')
  await see('09:05')
  // A refusal shows the server's own message, and the entries of the day before must not stay
  // beneath it.
  server.nextCall('schedule/query', { status: 1, message: '系统维护中' })
  await tap('5月19日')
  await see('系统维护中')
  await gone('样件确认')

  await tap('5月18日')
  await tap('样件确认')
  await sent('GET schedule/haveRead/9')
  expect(getLocVal('ScheduleID')).toBe('9')
  expect(windows().at(-1)).toBe('ScheduleDetails')
})

test('the personal tab shows the member and opens their card; a link elsewhere opens that of a colleague', async () => {
  start('MyIndex', 'MyIndex', { userInfo: '' })
  await tap('汽车料华东组')
  await see('chen.xiao@example.com')
  await sent('GET member/member/select/detail/1001')
  await tap('业务')
  await see('该功能即将开放')

  start('PersonalInformation', 'PersonalInformation', {
    PersonalInformationObj: { operId: 1002, operClass: '2' },
  })
  await see('林静')
  // With no member named, the card falls back to the one who is signed in and asks select/now.
  start('PersonalInformation', 'PersonalInformation', { PersonalInformationObj: '' })
  await see('陈晓')
  await sent('GET member/member/select/now')
})

test('a module that is not offered yet says so under its own title', async () => {
  start('OfficeHome', 'OfficeHome')
  await tap('知识库')
  await see('该功能即将开放')
  expect(front().querySelector('h1')!.textContent).toBe('知识库')
})

test('signing out closes the tabs and forgets the session, once the server has agreed', async () => {
  const kept = { userCode: 'car', noLoginTime: '1', selectDropDownID: '2' }
  start('MyIndex', 'MyIndex', kept)
  await tap('首页')
  await expect.poll(badges).not.toEqual([])
  await tap('个人')
  await tap('设置')
  await tap('清除缓存')
  await tap('确定')
  await see('清除成功！')
  expect(getLocVal('selectDropDownID')).toBe('')

  // Neither a lost request nor a refusal may end the session, so userCode is still there after
  // both. The third attempt gets the server's ordinary reply.
  for (const trouble of [{ drop: true }, { status: 1 }]) {
    server.nextCall('member/login/out', trouble)
    await tap('退出登录')
    await tap('确定')
    if (trouble.drop) await see('网络不给力，请稍后重试！')
    await gone('您确定退出登录吗？')
  }
  await sent('PATCH member/login/out', 2)
  expect(getLocVal('userCode')).toBe('car')

  await tap('退出登录')
  await tap('确定')
  await expect.poll(windows).toEqual([])
  // Joining the six values gives an empty string if none of them has been left behind.
  expect(
    ['userCode', 'userId', 'userInfo', 'userName', 'userSessionID', 'noLoginTime']
      .map(getLocVal)
      .join(''),
  ).toBe('')
})
