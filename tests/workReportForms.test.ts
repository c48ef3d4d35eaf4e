/*
 * Opens the forms for new and drafted work reports and checks what they show and what they post to
 * the test server. A test opens a page with write, lines up special answers with count or
 * server.nextCall before the step that uses them, acts through tap and type, and reads the request
 * back with sent.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Address } from '@/platform/windows'
import type { WorkReport } from '../server/kept.ts'
import {
  back,
  front,
  gone,
  see,
  sent,
  server,
  start,
  tap,
  tapTwice,
  type,
  windows,
  type Account,
} from './screen'

// Only Date is faked: timers stay real, so polls and pause still run. Months count from 0, so 2 is
// March.
beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 15, 10) })) // a Sunday
afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

/**
 * Whole days of March 2026 in the time zone in force at the call, from midnight to 23:59:59;
 * daysFrom(9, 15) runs from Monday to Sunday.
 */
const daysFrom = (first: number, last = first) => ({
  beginDate: new Date(2026, 2, first).getTime(),
  endDate: new Date(2026, 2, last, 23, 59, 59).getTime(),
})
const valueOf = (label: string) =>
  front().querySelector<HTMLTextAreaElement>(`textarea[aria-label="${label}"]`)!.value

const write = (page: string, keys = {}, account: Account = 'car') =>
  start(page, `WorkReport/${page}` as Address, keys, account)
/** What the server answers next when it is asked for the counters. */
const count = (n: number, delay = 0) =>
  server.nextCall('report/getDynamicData', {
    status: 0,
    delay,
    data: {
      orderAmount: `${n}000`,
      callRecord: n,
      lastPlan: `计划${n}`,
      leader: n,
      leaderName: `批阅${n}`,
    },
  })
const pause = (time: number) => new Promise(later => setTimeout(later, time))

test.each([
  ['AddDayReport', '今日总结', { type: '1', ...daysFrom(15) }],
  ['AddWorkReport', '本周总结', { type: '2', ...daysFrom(9, 15) }],
])('%s sends a report about its days, once', async (page, summary, period) => {
  write(page)
  expect(await sent('POST report/getDynamicData')).toEqual({ ...period, ifContainSubor: 'N' })
  await type(summary, '拜访 两家\n签约')
  tapTwice('保存并提交')
  await expect.poll(windows).toEqual([])
  // Spaces and line breaks go out as HTML, and applyStatus is 1 for a submitted report, 0 for one
  // that is merely saved.
  expect(await sent('POST report/create')).toMatchObject({
    ...period,
    summary: '拜访&nbsp;两家<br>签约',
    nextPlan: '',
    applyStatus: 1,
  })
})

test('a report never gets what was counted for other days or people', async () => {
  write('AddDayReport')
  count(1, 100)
  await sent('POST report/getDynamicData')
  count(2)
  await tap('包含下属')
  await see('批阅2')
  // Outlasts the 100 ms by which the first answer is late; without the wait the check for 批阅1
  // would pass before that answer came in.
  await pause(150)
  await see('计划2')
  expect(front().textContent).not.toContain('批阅1')

  // This tap takes the subordinates out again, and its request fails: the old counters must go, as
  // they belong to the other choice.
  server.nextCall('report/getDynamicData', { drop: true })
  await tap('包含下属')
  await see('网络不给力，请点击重试!')
  await gone('批阅2')
  await type('今日总结', '拜访')
  server.nextCall('report/create', { status: 1, message: '报告维护中' })
  await tap('保存')
  await see('报告维护中')
  // A report can be saved without counters; their fields are sent empty, not with the numbers from
  // before.
  expect(await sent('POST report/create')).toMatchObject({
    ifContainSubor: 'N',
    callRecord: '',
    lastPlan: '',
    reviewId: '',
    applyStatus: 0,
  })

  server.nextCall('report/getDynamicData', { status: 1, message: '统计维护中' })
  await tap('网络不给力，请点击重试!')
  count(3)
  await tap('统计维护中 请点击重试!')
  await see('批阅3')
  await tap('保存')
  expect(await sent('POST report/create', 2)).toMatchObject({
    summary: '拜访',
    callRecord: 3,
    lastPlan: '计划3',
    reviewId: 3,
  })
})

test('a number opens the records behind it, unless there are none', async () => {
  write('AddWorkReport', {}, 'manager')
  await tap('包含下属')
  await sent('POST report/getDynamicData', 2)
  await tap('行为')
  const calls = () => Number(/电话(\d+)/.exec(front().textContent)![1])
  await expect.poll(calls).toBeGreaterThan(0)
  const counted = calls()
  await tap('电话')
  await see('电话拜访记录')
  await expect.poll(() => front().querySelectorAll('details')).toHaveLength(counted)
  back()

  // The same switch now leaves subordinates out, hence isHave 0 below, and with no calls counted
  // the 电话 button is disabled.
  count(0)
  await tap('包含下属')
  await see('批阅0')
  const closed = [...front().querySelectorAll('button:disabled')]
  expect(closed.map(({ textContent }) => textContent)).toEqual(['电话0'])
  await tap('业绩')
  await tap('订单金额')
  await see('订单记录')
  const { beginDate, endDate } = daysFrom(9, 15)
  expect(await sent('POST order/reportOrderAmountList/1/10')).toMatchObject({
    uid: '1003',
    beginDate: String(beginDate),
    endDate: String(endDate),
    isHave: 0,
  })
})

async function pickDay(field: string, day: string) {
  await tap(field)
  await see('选择日期')
  await tap(day)
  await tap('确定')
  await gone('选择日期')
}

test('a week begins on its Monday, and never in days to come', async () => {
  write('AddWorkReport')
  await see('2026/03/09')
  // The 16th is tomorrow: the choice is refused, the week from the 9th stays, and the counters are
  // not asked for again.
  await pickDay('周报日期', '16日')
  await see('选择的开始日期不能大于今天的日期')
  await see('2026/03/09')
  await sent('POST report/getDynamicData', 1)
  // 4 March is a Wednesday, so its week runs from Monday the 2nd to Sunday the 8th.
  await pickDay('周报日期', '4日')
  await see('2026/03/02')
  await see('2026/03/08')
  expect(await sent('POST report/getDynamicData', 2)).toMatchObject(daysFrom(2, 8))
})

const draft = {
  id: 7,
  type: '1',
  applyStatus: '0',
  creator: 1001,
  createTime: 1,
  ...daysFrom(12),
  ifContainSubor: 'Y',
  summary: '旧的&nbsp;总结',
  nextPlan: '旧的计划',
  cc: '1002',
} as WorkReport

test('a draft follows the server where the user has not typed yet', async () => {
  write('SubDraft', { WorkReportDetailItem: { ...draft, typeName: '日报', ccName: '梁主管' } })
  // The server holds a newer draft than the one handed over, and its answer is 50 ms late. The
  // summary typed meanwhile is kept, while the untouched plan and the cc come from the server.
  server.world.workReports.push({ ...draft, summary: '新的', nextPlan: '新的<br>计划', cc: '1003' })
  server.nextCall('report/getReportById/7', { delay: 50 })
  await see('我的日报')
  expect(valueOf('今日总结')).toBe('旧的 总结')
  await type('今日总结', '我的总结')
  await expect.poll(() => valueOf('明日计划')).toBe('新的\n计划')
  await tap('保存')
  await expect.poll(windows).toEqual([])
  expect(await sent('POST report/modify')).toMatchObject({
    id: 7,
    type: '1',
    ...daysFrom(12),
    ifContainSubor: 'Y',
    summary: '我的总结',
    nextPlan: '新的<br>计划',
    cc: '1003',
    applyStatus: 0,
  })
  await sent('POST report/getDynamicData', 1)
})

test.each([
  ['Asia/Bangkok', 'SubDraft', '1', 12, 12],
  ['Asia/Bangkok', 'SubweekDraft', '2', 9, 15],
  ['America/Los_Angeles', 'SubDraft', '1', 12, 12],
])('a draft from Shanghai keeps its days in %s: %s', async (zone, page, type, first, last) => {
  // The timestamps are made in Shanghai and read in another zone. Midnight there on 12 March is
  // still the 11th elsewhere, 23:00 in Bangkok and 09:00 in Los Angeles, so a plain local reading
  // would be a day early. The form must keep the calendar days.
  vi.stubEnv('TZ', 'Asia/Shanghai')
  const begun = { ...draft, ...daysFrom(first, last), type }
  vi.stubEnv('TZ', zone)
  write(page, { WorkReportDetailItem: begun })
  server.world.workReports.push(begun)
  expect(await sent('POST report/getDynamicData')).toMatchObject(daysFrom(first, last))
  await tap('保存')
  expect(await sent('POST report/modify')).toMatchObject(daysFrom(first, last))
})

// Blank space alone counts as empty, and 1001 characters are one too many.
test.each([
  ['AddDayReport', '今日总结不能为空', ' \n', ''],
  ['AddDayReport', '今日总结此处目前不支持Emoji表情，请重新输入', '签约😀', ''],
  ['AddWorkReport', '下周计划此处目前不支持Emoji表情，请重新输入', '签约', '拜访😀'],
  ['AddWorkReport', '下周计划字符长度为0到1000', '签约', '长'.repeat(1001)],
])('%s is not sent: %s', async (page, problem, summary, plan) => {
  write(page)
  const fields = page === 'AddDayReport' ? ['今日总结', '明日计划'] : ['本周总结', '下周计划']
  await type(fields[0], summary)
  await type(fields[1], plan)
  await tap('保存并提交')
  await see(problem)
  expect(fields.map(valueOf)).toEqual([summary, plan])
  await sent('POST report/create', 0)
})

test('a new report asks before it is left, a draft does not', async () => {
  write('AddDayReport')
  await type('今日总结', '签约')
  back()
  await see('是否返回上一页面')
  await tap('取消')
  expect(valueOf('今日总结')).toBe('签约')
  back()
  await tap('确定')
  await expect.poll(windows).toEqual([])

  write('SubDraft', { WorkReportDetailItem: { id: 7 } })
  await see('新建日报')
  back()
  // Checked without polling: the draft has to close at once, with no question in between.
  expect(windows()).toEqual([])
})
