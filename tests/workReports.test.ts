/*
 * Drives the windows for stored work reports: the list, the detail with its review and recall, the
 * records behind the counters, and the former forms. A test opens a window with start first and
 * only then looks into server.world, whose reports it may change directly so that later answers
 * carry the change. Where two people take part, become switches the account and open adds a window
 * for it. server.nextCall sets a single answer, and sent gives back a request's body for
 * comparison.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  become,
  back,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type,
  type Account,
} from './screen'

beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 11, 18) })) // a Wednesday
afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

const reports = () => server.world.workReports
/**
 * Finds the server's own object, not a copy, so changing it changes what the server sends. Status
 * 0 is a draft, 1 waits for review, 2 has been reviewed.
 */
const ofCar = (applyStatus: string, type = '1') =>
  reports().find(
    one => one.creator === 1001 && one.applyStatus === applyStatus && one.type === type,
  )!
const list = (account?: Account, keys = {}) =>
  start('WorkReport', 'WorkReport/WorkReport', keys, account)
const detail = (id: number, account?: Account, keys = {}) =>
  start(
    'WorkReportDetail',
    'WorkReport/WorkReportDetail',
    { WorkReportDetailItem: { id }, ...keys },
    account,
  )
const rowOf = (text: string) =>
  [...front().querySelectorAll<HTMLElement>('li')].find(row => row.textContent!.includes(text))!

test('the list begins with all reports, and shows those of a scope', async () => {
  list()
  expect(await sent('POST report/query/10/1')).toEqual({ listType: '4' })
  await see('全部报告')
  await see('陈晓 的周报 【')
  expect(rowOf('陈晓 的周报').textContent).toMatch(/的周报 【\d\d-\d\d】至【\d\d-\d\d】/)
  await tap('全部报告')
  await tap('抄送给我的')
  expect(await sent('POST report/query/10/1', 2)).toEqual({ listType: '3' })
  await see('林静 的日报')
  await gone('陈晓 的')
})

test('a report is listed under the days that the server names', async () => {
  list()
  // Both timestamps lie on today, 11 March, so the expected days can only come from beginTimeStr
  // and endTimeStr. A day keeps its string whole, while a week cuts 2026-03-02 down to 03-02.
  const time = Date.now()
  const row = { creatorName: '陈晓', applyStatus: '2', beginDate: time, endDate: time }
  const ofServer = { beginTimeStr: '【2026-03-02】', endTimeStr: '【2026-03-08】' }
  const kinds = [
    { id: 1, type: '1', typeName: '日报' },
    { id: 2, type: '2', typeName: '周报' },
  ]
  const data = kinds.map(kind => ({ ...row, ...ofServer, ...kind }))
  server.nextCall('report/query', { status: 0, data })
  await see('陈晓 的日报【2026-03-02】')
  await see('陈晓 的周报 【03-02】至【03-08】')
})

test.each(['Asia/Bangkok', 'Asia/Tokyo', 'America/New_York'])(
  'a week from Shanghai has its own days in %s, and the records behind it are those that were counted',
  async zone => {
    // The stored times are made in Shanghai before the zone changes. Midnight there on 2 March is
    // 11:00 on 1 March in New York, yet the window has to show the 2nd. The order request gets the
    // stored times back unconverted, as strings.
    vi.stubEnv('TZ', 'Asia/Shanghai')
    const days = {
      beginDate: new Date(2026, 2, 2).getTime(),
      endDate: new Date(2026, 2, 8, 23, 59, 59).getTime(),
    }
    vi.stubEnv('TZ', zone)
    list('manager')
    const { id } = Object.assign(ofCar('2', '2'), { ...days, dynamicTime: days.endDate })
    become('manager', { WorkReportDetailItem: { id } })
    open('WorkReportDetail', 'WorkReport/WorkReportDetail')
    await see('周报日期 2026/03/02至2026/03/08')
    await tap('订单金额')
    expect(await sent('POST order/reportOrderAmountList/1/10')).toMatchObject({
      beginDate: String(days.beginDate),
      endDate: String(days.endDate),
    })
  },
)

// With 1912 in UserRole a draft opens in the form for its type, without it in the detail window.
// None of these cases offers a button to delete or to write.
test.each([
  ['a day', '的日报', [1912], 'SubDraft'],
  ['a week', '的周报', [1912], 'SubweekDraft'],
  ['a day that may not be changed', '的日报', [], 'WorkReportDetail'],
])('the draft about %s opens where it belongs', async (_, text, UserRole, window) => {
  list('car', { UserRole })
  await see(`#草稿#陈晓 ${text}`)
  expect(front().querySelector('[aria-label=删除], [aria-label=写报告]')).toBeNull()
  rowOf(`#草稿#陈晓 ${text}`).querySelector('button')!.click()
  await onTop(window)
})

test('a draft is deleted once its author has agreed', async () => {
  list()
  await see('#草稿#')
  // Taken before the deletion, since ofCar looks for a draft that is still there.
  const { id } = ofCar('0')
  rowOf('#草稿#陈晓 的日报').querySelector<HTMLElement>('[aria-label=删除]')!.click()
  await see('删除该工作报告，相关信息都将被彻底删除，请确认是否删除')
  await tap('确定')
  await see('删除成功')
  await sent('POST report/query/10/1', 2)
  await gone('#草稿#陈晓 的日报')
  expect(reports().some(one => one.id === id)).toBe(false)
})

test('a leader reviews what waits, and the author reads the opinion', async () => {
  start('backlogList', 'News/backlogList', { openBacklogListType: '104' }, 'manager')
  const { id } = ofCar('1')
  // Counted anew from the leader's inbox at each call, whereas before keeps the number from ahead
  // of the review.
  const waiting = () =>
    server.world.inboxes
      .get(1003)!
      .pending.filter(({ status, category }) => !status && category === '104').length
  const before = waiting()
  await see(`待办(${before})`)
  rowOf('陈晓').querySelector('button')!.click()
  await see('陈晓的日报')
  expect(front().querySelector('[aria-label=更多]')).toBeNull()

  await type('审批意见', '好，继续')
  // The first review is refused. The window has to stay open with the opinion in it, because the
  // second tap sends the same text without typing it again.
  server.nextCall('report/review', { status: 1, message: '该工作报告已撤回' })
  await tap('审批')
  await see('该工作报告已撤回')
  await tap('审批')
  expect(await sent('POST report/review', 2)).toMatchObject({
    id: String(id),
    reviewOpinion: '好，继续',
  })
  await onTop('backlogList')
  await see(`待办(${before - 1})`)

  become('car', { openInformListType: '207' })
  open('informList', 'News/informList')
  await see('批阅了您的工作报告')
  await sent('GET message/query/app/104/15/1', 2) // when it opened, and once after the review
  rowOf('批阅了您的工作报告').querySelector('button')!.click()
  await see('我的日报')
  await see('审批意见好，继续')
})

test('an author recalls what nobody has reviewed yet', async () => {
  list()
  await see('未阅')
  const { id } = ofCar('1')
  rowOf('陈晓 的日报【2026-03-09】').querySelector('button')!.click()
  await see('我的日报')
  await gone('审批')
  await tap('更多')
  await tap('撤回')
  await see('请确认是否撤回该工作报告')
  await tap('确定')
  await sent(`GET report/recall/${id}`)
  await onTop('WorkReport')
  await see('#草稿#陈晓 的日报【2026-03-09】')
})

test.each<[string, Account, object]>([
  ['a reader', 'engineering', {}],
  ['a reviewer without the right', 'manager', { UserRole: [1923] }],
  ['an author without the right', 'car', { UserRole: [1918] }],
])('%s neither reviews nor recalls a report', async (_, account, keys) => {
  list()
  detail(ofCar('1').id, account, keys)
  // The content is awaited first, as an empty window would pass the check for missing buttons too.
  await see('今日总结')
  expect(front().querySelector('[aria-label=更多], form')).toBeNull()
})

test('a report shows what was typed as text, and what is missing as such', async () => {
  list()
  const { id } = ofCar('2')
  // Tags that a user typed must appear as text, while the stored forms of space and line break are
  // turned back. Empty fields read 无, except lastPlan, which has a sentence of its own.
  const kept = {
    summary: '<b>两&nbsp;家</b><br>签约',
    nextPlan: '',
    lastPlan: '',
    reviewOpinion: '',
  }
  server.nextCall('report/getReportById', {
    status: 0,
    data: { ...ofCar('2'), ...kept, typeName: '日报' },
  })
  become('car', { WorkReportDetailItem: { id } })
  open('WorkReportDetail', 'WorkReport/WorkReportDetail')
  await see('今日总结<b>两 家</b>\n签约')
  await see('明日计划无')
  await see('审批意见无')
  await see('（没有提交上次报告或者上次报告中下次计划未填写）')
})

test('a report that is gone says so', async () => {
  detail(1)
  await see('该数据不存在')
})

/**
 * Tab, label of the counter and title of the window that it opens. The order matters: the requests
 * are later compared in the sequence of these rows.
 */
const counters = [
  ['业绩', '订单金额', '订单记录'],
  ['行为', '电话', '电话拜访记录'],
  ['行为', '拜访签到', '拜访签到记录'],
  ['行为', '拜访报告', '拜访报告记录'],
  ['新增', '新增客户数', '新增客户记录'],
  ['新增', '新增客户订单金额', '新增客户订单记录'],
]
test('every counter of a stored report opens its records, even if there are none', async () => {
  list('manager')
  const { id, beginDate } = ofCar('2', '2')
  // Three days after the week began. The records must end at this time, not at the end of the
  // week, or they would not match the number shown.
  const countedAt = beginDate + 3 * 86_400_000
  ofCar('2', '2').dynamicTime = countedAt
  become('manager', { WorkReportDetailItem: { id } })
  open('WorkReportDetail', 'WorkReport/WorkReportDetail')
  await see('陈晓的周报')
  for (const [tab, label, title] of counters) {
    await tap(tab)
    await see(label)
    // The label is followed by its number, hence startsWith; includes would also take 新增客户订单金额 for
    // 订单金额.
    const counter = [...front().querySelectorAll('button')].find(one =>
      one.textContent!.startsWith(label),
    )
    counter!.click()
    await see(title)
    back()
  }
  // All are the author's, up to the time when the report was counted.
  const [startTime, endTime] = [String(beginDate), String(countedAt)]
  const counted = { isContain: 0, startTime, endTime, creator: '1001' }
  // Three of the six counters share this path and differ in recordType; the visits and the two
  // order amounts have paths of their own, checked below.
  const calls = server.received.filter(({ path }) => path === 'DynamicNote/getDynamic')
  expect(calls.map(({ body }) => JSON.parse(body))).toMatchObject([
    { ...counted, recordType: '2', operClass: '' },
    { ...counted, recordType: '3', operClass: '' },
    { ...counted, recordType: '0', operClass: '0' },
  ])
  const visits = await sent('POST DynamicNote/getConsumerVisitOrOrderRecord')
  expect(visits).toMatchObject({ ...counted, operClass: 'a' })
  for (const orders of ['reportOrderAmountList', 'reportAddCusOrderAmountList']) {
    const period = { uid: '1001', beginDate: startTime, endDate: endTime }
    expect(await sent(`POST order/${orders}/1/10`)).toMatchObject(period)
  }
})

test.each([
  ['业绩', '订单金额'],
  ['行为', '电话'],
  ['行为', '拜访报告'],
  ['新增', '新增客户数'],
])('whoever gets a copy of a report is told that %s, %s is not for them', async (tab, label) => {
  list('engineering')
  const report = ofCar('2')
  Object.assign(report, { beginDate: Date.now() - 90 * 86_400_000, dynamicTime: Date.now() })
  become('engineering', { WorkReportDetailItem: { id: report.id } })
  open('WorkReportDetail', 'WorkReport/WorkReportDetail')
  await tap(tab)
  await tap(label)
  await see('您无权查看该数据')
})

test('a new customer behind a counter leads to its seller and to its detail', async () => {
  const keys = {
    NewVisitReport: '新增客户记录',
    NewVisitReportType: 'old',
    operClass: '0',
    recordType: '0',
    backBeginDate: '0',
    backEndDate: String(Date.now()),
  }
  // The anchor becomes something to tap, while the bold tag stays visible as plain text, as the
  // label tapped below shows.
  const text = '<a class="checkThis" id="1">宏远</a><b>新客户</b>'
  start('NewVisitReport', 'VisitReport/NewVisitReport', keys)
  const [customer] = server.world.customers.filter(({ ownerId }) => ownerId === 1001)
  server.nextCall('DynamicNote/getDynamic', {
    status: 0,
    data: [
      { id: 2, creator: 1002, operId: customer.id, createTime: 2, operContent: null },
      { id: 1, creator: 1002, operId: customer.id, createTime: 1, operContent: text },
    ],
  })
  await tap('宏远<b>新客户</b>')
  await onTop('PersonalInformation')
  await see('林静')
  back()
  await tap('查看客户')
  await onTop('CustomerDetail')
  await see(customer.fullName)
})

async function pickReviewer() {
  await tap('批阅人')
  await onTop('ChooseWorkmate')
  await tap('周建国华东材料贸易')
}

test('the former form counts one by one, and names the reviewer that the user has picked', async () => {
  start('AddMonthReport', 'WorkReport/AddMonthReport')
  // The same day goes out in two spellings: a bare date for the records and the last report, full
  // times for customers and orders.
  const day = { beginDate: '2026/03/11', endDate: '2026/03/11' }
  const times = { beginDate: '2026/03/11 00:00:00', endDate: '2026/03/11 23:59:59' }
  expect(await sent('POST DynamicNote/GetRecordCount')).toEqual({ creator: 1001, ...day })
  expect(await sent('POST customer/custnum')).toEqual(times)
  expect(await sent('POST order/getAmount')).toEqual(times)
  expect(await sent('POST report/getLastTimeReport')).toEqual({
    type: '1',
    beginDate: day.beginDate,
  })

  // The form names one problem at a time: first the summary, then the reviewer, then the length of
  // the plan, so each message needs the earlier ones settled.
  await tap('提交')
  await see('今日总结不能为空')
  await type('今日总结', '两家 客户\n签约')
  await tap('提交')
  await see('请选择批阅人')
  await pickReviewer()
  await type('明日计划', '改'.repeat(1001))
  await tap('提交')
  await see('明日计划不能超过1000个字符，现有1001个')
  await type('明日计划', '')
  await tap('提交')
  expect(await sent('POST report/create')).toMatchObject({
    type: '1',
    beginDate: day.beginDate,
    endData: '',
    reviewId: 1003,
    summary: '两家&nbsp;客户<br>签约',
    applyStatus: 1,
  })
  await see('提交成功')
  // The new report is the first in the server's list. The form sent the date as text and the
  // status as a number; kept are the timestamp of local midnight and a string.
  expect(reports()[0]).toMatchObject({
    applyStatus: '1',
    beginDate: new Date(2026, 2, 11).getTime(),
  })
})

test('the former form of a stored week sends the whole week', async () => {
  list()
  const { id, summary } = ofCar('0', '2')
  // 4 March is a Wednesday, in the week from Monday the 2nd to Sunday the 8th. The form has to
  // send that whole week, as strings, and not begin at the day handed over.
  const WorkReportDetailItem = { id, type: '2', summary, beginDate: new Date(2026, 2, 4).getTime() }
  start('EditWork', 'WorkReport/EditWork', { WorkReportDetailItem })
  await pickReviewer()
  await tap('提交')
  expect(await sent('POST report/modify')).toMatchObject({
    id,
    beginDate: String(new Date(2026, 2, 2).getTime()),
    endDate: String(new Date(2026, 2, 8, 23, 59, 59).getTime()),
    summary,
    cc: '',
    applyStatus: '1',
  })
  await see('提交成功')
})
