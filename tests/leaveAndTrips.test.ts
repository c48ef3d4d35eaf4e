/*
 * Plays requests for leave and business trips through the screens, from the form and its checks to
 * the leader's decision and the notice about it. Each test starts at a list or an inbox, works
 * with taps and then compares what the server received. Some tests change the server's records
 * directly, to stand for another phone or an earlier wrong entry. The clock is fixed, because
 * wheels, titles and the question about past dates depend on it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Address } from '@/platform/windows'
import { decideAbsence } from '../server/business/absences.ts'
import type { Leave, Trip } from '../server/kept.ts'
import {
  back,
  become,
  front,
  gone,
  onTop,
  open,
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

// Only Date is replaced, at 11 March 2026, 10:20 (months count from 0). Timers stay real, since
// the delayed answers and the waiting in these tests need them.
beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 11, 10, 20) }))
afterEach(() => vi.useRealTimers())

const list = (kind: 'Leave' | 'Evection', account?: Account) =>
  start(`${kind}List`, `${kind}/${kind}List` as Address, {}, account)
/**
 * Takes the first row with the text and doesn't wait, so the row must already be on the screen.
 */
const rowOf = (text: string) =>
  [...front().querySelectorAll<HTMLElement>('li')].find(row => row.textContent!.includes(text))!
async function openRow(text: string) {
  await see(text)
  rowOf(text).querySelector('button')!.click()
}
/**
 * Returns the server's own record and not a copy: what a test assigns to it is what the form will
 * load. The state 0 is a draft, 1 is submitted, 2 refused and 3 approved.
 */
const ofCar = <Kind extends 'Leave' | 'Evection'>(kind: Kind, state: string) =>
  server.world.absences[kind].find(
    ({ creator, approvalStatus }) => creator === 1001 && approvalStatus === state,
  ) as Kind extends 'Leave' ? Leave : Trip

/** Ends a wheel where it opens, unless it is turned first. */
async function pick(field: string, ...turns: string[]) {
  await tap(field)
  await see('选择时间')
  for (const turn of turns) await tap(turn)
  await tap('确定')
  // Waits until the wheel has closed, or the next pick would take it for its own.
  await gone('选择时间')
}
const at = (day: number, hour: number) => new Date(2026, 2, day, hour).getTime()

// The order of taps differs, so that each button is once the first. The first tap decides the
// request: leave is submitted, the trip is saved as a draft with approvalStatus 0.
test.each([
  {
    kind: 'Leave' as const,
    add: '新建请假申请',
    reason: '请假事由',
    fill: () => tap('病假'),
    taps: ['提交', '保存'],
    request: 'POST leave/su/saveLeave',
    other: 'POST leave/saveLeave',
    body: { type: 2, leaveReason: ' 看病 ' },
  },
  {
    kind: 'Evection' as const,
    add: '新建出差申请',
    reason: '出差事由',
    async fill() {
      // The place is sent without its blanks, while the reason keeps them and the budget goes as
      // it was typed.
      await type('出差地点', ' 宁波 ')
      await type('费用预算（元）', '0800.5')
    },
    taps: ['保存', '提交'],
    request: 'POST busi/trip/create',
    other: 'POST busi/trip/modify',
    body: { tripPlace: '宁波', tripCost: '0800.5', tripReason: ' 看病 ', approvalStatus: 0 },
  },
])('$kind is asked for once, however fast the two buttons are tapped', async one => {
  list(one.kind)
  await tap(one.add)
  await one.fill()
  await type(one.reason, ' 看病 ')
  // The wheel opens at the present hour, so turning only the day gives the 20th at 10:00. The end
  // opens on the day chosen here, and turning its hour gives the 20th at 18:00.
  await pick('开始时间', '20日')
  await pick('结束时间', '18:') // on the day of the beginning
  // On the 21st the chosen end is past, which brings up the question. After the refusal the clock
  // goes back, so that the taps below are not stopped by it.
  vi.setSystemTime(new Date(2026, 2, 21))
  await tap('提交')
  await see('结束时间已过，是否继续？')
  await tap('取消')
  await gone('结束时间已过，是否继续？')
  vi.setSystemTime(new Date(2026, 2, 11, 10, 20))
  // Eight taps without waiting in between, so all of them come before the first answer. One
  // request may result.
  for (const button of [...one.taps, ...one.taps]) tapTwice(button)
  await onTop(`${one.kind}List`)
  expect(await sent(one.request)).toEqual({
    ...one.body,
    beginDate: at(20, 10),
    endDate: at(20, 18),
    fellowWorkers: '',
    fellowWorkersName: '',
  })
  await sent(one.other, 0)
  // The title takes its kind from the first two characters of the field: 请假事由 gives 陈晓的请假申请 03-11.
  await see('陈晓的' + one.reason.slice(0, 2) + '申请 03-11')
})

const nine = at(12, 9)
/**
 * One character more than the 500 that are allowed.
 */
const long = '长'.repeat(501)
// The wrong values sit in the stored draft, so the form must check what it loaded as well as what
// is typed. Leave complains of the emoji before the length; a trip with the same text hears of the
// length.
test.each([
  ['Leave', '开始时间应小于结束时间', { beginDate: nine, endDate: nine - 1000 * 3600 }],
  ['Leave', '开始时间不能等于结束时间', { beginDate: nine, endDate: nine }],
  ['Leave', '请输入请假事由', { leaveReason: ' \n' }],
  ['Leave', '此处目前不支持Emoji表情，请重新输入', { leaveReason: `${long}😀` }],
  ['Leave', '请假事由不能超过500字', { leaveReason: long }],
  ['Evection', '请输入出差地点', { tripPlace: '' }],
  ['Evection', '出差地点不能超过32个字符', { tripPlace: '远'.repeat(33) }],
  ['Evection', '结束时间不能小于开始时间', { beginDate: nine, endDate: nine - 1000 * 3600 }],
  ['Evection', '费用预算为10位整数，3位小数', { tripCost: '12345678901' }],
  ['Evection', '费用预算为10位整数，3位小数', { tripCost: '1.2345' }],
  ['Evection', '费用预算为10位整数，3位小数', { tripCost: '.5' }],
  ['Evection', '出差事由不能超过500字', { tripReason: `${long}😀` }],
] as const)('%s is not sent: %s', async (kind, problem, wrong) => {
  list(kind)
  Object.assign(ofCar(kind, '0'), wrong)
  await openRow('#草稿#')
  await tap('提交')
  await see(problem)
  await sent(kind === 'Leave' ? 'POST leave/su/updateLeave' : 'POST busi/trip/modify', 0)
})

test('a draft keeps what was typed while colleagues are chosen, and its day and minutes when its hour changes', async () => {
  list('Evection')
  // The numbers are taken out before the draft is submitted. The begin is 9:17, so turning the
  // hour to 11 must give 11:17, two hours later.
  const { id, beginDate, endDate } = Object.assign(ofCar('Evection', '0'), {
    beginDate: nine + 17 * 60_000,
    endDate: nine + 8 * 3_600_000,
    cc: '1101',
  })
  await openRow('#草稿#')
  await type('出差事由', '改期')
  await tap('开始时间')
  await tap('11:')
  await tap('确定')
  await gone('选择时间')
  await tap('同行人')
  await tap('选择李芳')
  await tap('确定')
  await see('李芳、王伟')

  // The server accepts the trip but its answer is lost. The second attempt is told that it has
  // been submitted already, and that leads to the list like a success.
  server.nextCall('busi/trip/modify', { drop: 'answer' })
  await tap('提交')
  await see('网络不给力，请稍后重试！')
  expect(await sent('POST busi/trip/modify')).toMatchObject({
    id: String(id),
    beginDate: beginDate + 2 * 3_600_000,
    endDate,
    tripReason: '改期',
    fellowWorkers: '1102,1101',
    fellowWorkersName: '李芳、王伟',
    approvalStatus: 1,
  })
  await tap('提交')
  await see('该申请已提交')
  await onTop('EvectionList')
  await gone('#草稿#')
})

test('a draft that was submitted on another phone leads back to the list', async () => {
  list('Leave')
  await see('#草稿#')
  // Changed after the list was read, so the row still looks like a draft when it is opened.
  ofCar('Leave', '0').approvalStatus = '1'
  await openRow('#草稿#')
  await see('该请假申请已提交')
  await gone('#草稿#')
  expect(windows()).toEqual(['LeaveList'])
})

test('leave opens once its decision is marked as read, a trip in any case', async () => {
  const dots = () => document.querySelectorAll('[aria-label=未读]').length
  const openUnread = () =>
    document.querySelector('[aria-label=未读]')!.closest<HTMLElement>('button')!.click()

  list('Leave')
  await see('已通过')
  server.nextCall('leave/haveLeave', { status: 1, message: '申请已撤回', delay: 100 })
  openUnread()
  await see('数据加载中')
  await see('申请已撤回')
  server.nextCall('leave/haveLeave', { drop: true })
  openUnread()
  await see('网络不给力，请稍后重试！')
  expect([windows(), dots()]).toEqual([['LeaveList'], 1])
  openUnread()
  // Checked without waiting: right after the tap the answer is still out, so the detail must not
  // be open yet.
  expect(windows()).toEqual(['LeaveList'])
  await onTop('LeaveDetail')
  await see('病假')
  expect(dots()).toBe(0)

  list('Evection')
  await see('已通过')
  server.nextCall('busi/trip/updateReadFlag', { drop: true })
  openUnread()
  await onTop('EvectionDetail')
  await see('苏州市工业园区')
  // Marking the trip as read failed, so its dot stays although the detail has opened.
  expect(dots()).toBe(1)
})

test('only the applicant deletes a request, and never while it waits', async () => {
  list('Evection')
  await openRow('未审批')
  await see('审批状态')
  await gone('删除')

  list('Evection', 'manager')
  await openRow('陈晓的出差申请')
  await see('审批状态')
  await gone('删除')

  list('Evection')
  // Despite its name this counts all trips of the user, whatever their state. One is deleted from
  // its row and one from its detail, which takes five to three.
  const drafts = () => server.world.absences.Evection.filter(({ creator }) => creator === 1001)
  expect(drafts()).toHaveLength(5)
  await see('#草稿#')
  rowOf('#草稿#').querySelector<HTMLElement>('[aria-label=删除]')!.click()
  await see('删除该出差申请，相关信息都将被彻底删除，请确认是否删除')
  await tap('确定')
  await gone('#草稿#')
  await openRow('陈晓的出差申请 02-26')
  await tap('删除')
  await tap('确定')
  await onTop('EvectionList')
  await gone('陈晓的出差申请 02-26')
  expect(drafts()).toHaveLength(3)
})

test.each([
  [true, '周建国审批通过了您的请假申请', '审批意见:只批到1月2日'],
  [false, '周建国驳回了您的请假申请', '驳回原因:只批到1月2日'],
])(
  'the applicant reads in the inbox what the leader has decided: %s',
  async (agreed, notice, opinion) => {
    start('informList', 'News/informList', { openInformListType: '206' }, 'manager')
    const { id } = ofCar('Leave', '1')
    await openRow('陈晓提交了请假申请，请您审批')
    await see('请假详情')

    back()
    const leader = server.world.staff.find(({ account }) => account === 'manager')!
    // Decides on the server's data directly, as if the leader had done it elsewhere; the inbox of
    // the applicant is opened only afterwards.
    decideAbsence(server.world, leader, 'Leave', id, agreed, '只批到1月2日')

    become('car', { openInformListType: '206' })
    open('notices', 'News/informList')
    await openRow(notice)
    await see(opinion)
    expect(ofCar('Leave', agreed ? '3' : '2').isRead).toBe('1')
  },
)
