/*
 * Drives the forms for a new and a changed appointment through the whole mounted app, reading and
 * tapping as a user would, and checks what reaches the server in memory. Each test first opens the
 * home tab and waits for its schedule/query, by itself or through write or edit. The clock stands
 * still at 09:40 on 16 March 2026, so expected times can be spelled out with at and days. Requests
 * for the exact position pile up in waiting until a test answers them. start replaces the server,
 * so anything set on it has to come afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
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
  tapTwice,
  type,
} from './screen'

type Answer = (position: { coords: { longitude: number; latitude: number } }) => void
const here = { coords: { longitude: 121.6012, latitude: 31.2503 } }
/** Those who wait for the phone's exact position; the home tab only asks for the permission. */
let waiting: Answer[]

/**
 * Months count from zero, so 2 is March. The result is in local time, like the times the form
 * shows.
 */
const at = (hour: number, minute = 0) => new Date(2026, 2, 16, hour, minute).getTime()
const days = (count: number) => count * 24 * 3600 * 1000
beforeEach(() => {
  // Only Date is faked. Real timers go on running, so delays in the app and the polling in see and
  // sent still come to an end.
  vi.useFakeTimers({ toFake: ['Date'], now: at(9, 40) })
  waiting = []
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({
    getCurrentPosition(found: Answer, _: unknown, { enableHighAccuracy }: PositionOptions) {
      // The callback is kept and not called, so a position arrives when a test says so.
      if (enableHighAccuracy) waiting.push(found)
    },
  } as unknown as Geolocation)
})
afterEach(() => vi.useRealTimers())

/**
 * Looks once, without waiting, and throws if the button isn't there, so the form has to be drawn
 * already.
 */
const valueOf = (label: string) =>
  front().querySelector(`button[aria-label="${label}"]`)!.textContent!.trim()
/**
 * Each turn changes one part of the time that is offered: '05' the minute, '11:' the hour, '2025年'
 * the year. Without turns the offered time is confirmed as it is. Waiting for the picker to go
 * keeps the next tap from landing in it.
 */
async function pick(field: string, ...turns: string[]) {
  await tap(field)
  await see('选择时间')
  for (const turn of turns) await tap(turn)
  await tap('确定')
  await gone('选择时间')
}

/** The home tab, with a new entry above it. */
async function write() {
  start('Home', 'Home')
  await sent('POST schedule/query')
  await tap('新建日程')
  await see('新建日程')
}

test('an appointment is made once, with all that was chosen, and the month shows it', async () => {
  await write()
  expect(valueOf('地点')).toBe('请选择') // where one happens to write isn't where one meets
  await tap('地点')
  await expect.poll(() => waiting).toHaveLength(1)
  waiting[0](here)
  await tap('恒泰酒店')
  await onTop('AddSchedule')
  await type('请输入标题', ' 送样板 ')
  await pick('开始', '05')
  expect(valueOf('开始')).toBe('2026-03-16 09: 05')
  // The end is offered as the chosen beginning, so changing the hour of 09:05 gives 11:05.
  await pick('结束', '11:')
  await tap('提醒')
  await tap('提前1小时')
  await tap('参与人')
  await tap('选择王伟')
  await tap('选择曹艳')
  await tap('确定')
  await onTop('AddSchedule')
  await tap('同步日程至参与人')
  await type('描述', '第一行\n第二行')
  // Three characters, a line break and three more make 7; the break counts.
  await see('7/500')

  server.nextCall('schedule/create', { status: 1, message: '系统维护中' })
  await tap('创建')
  await see('系统维护中')
  // Both clicks fall in the same turn, before any answer can arrive, so the form itself has to
  // swallow the second.
  tapTwice('创建')
  await onTop('Home')
  await see('创建成功')
  await see('09:0511:05 送样板')
  // Two requests are the refused one and one for the double tap. The point is that of the hotel,
  // 121.6008, and not the phone's 121.6012.
  expect(await sent('POST schedule/create', 2)).toEqual({
    title: ' 送样板 ',
    site: '恒泰酒店',
    locationLongitude: 121.6008,
    locationLatitude: 31.2504,
    beginTime: at(9, 5),
    endTime: at(11, 5),
    remindType: '4',
    participant: '1117,1101',
    ifSyncSchedule: '1',
    description: '第一行\n第二行',
  })
})

test('what is wrong is told in the order of the form, and nothing is sent', async () => {
  await write()
  // Each message differs from the one before, so seeing it shows that the check has moved on to
  // the next problem.
  const refused = async (problem: string) => {
    await tap('创建')
    await see(problem)
  }
  await type('请输入标题', '  ')
  await refused('请输入标题')
  await type('请输入标题', ` ${'长'.repeat(51)}`)
  await refused('标题不能超过50个字符')
  await type('请输入标题', '送样板😀')
  await refused('标题此处目前不支持Emoji表情，请重新输入')
  // With its blanks this is 52 characters long and still passes, since blanks at the ends don't
  // count towards the 50.
  await type('请输入标题', ` ${'长'.repeat(50)} `)
  await refused('请选择开始时间')
  await pick('开始')
  await refused('请选择结束时间')
  // Confirmed without a turn, the end equals the beginning.
  await pick('结束')
  await refused('开始时间不能等于结束时间')
  await pick('结束', '08:')
  await refused('开始时间应小于结束时间')
  await pick('结束', '10:')
  await type('描述', '带样板😀')
  await refused('日程描述此处目前不支持Emoji表情，请重新输入')
  // Zero is met at the first look, so this has to stand after the last message has been seen.
  await sent('POST schedule/create', 0)
})

test('an appointment begins on the day that is chosen in the month, and needs no place', async () => {
  start('Home', 'Home')
  await sent('POST schedule/query')
  // The 28th is 12 days after the 16th, hence days(12) below.
  await tap('28')
  await see('当日还没有安排日程')
  await tap('新建日程')
  await type('请输入标题', '私事')
  await pick('开始')
  await pick('结束', '10:')
  await tap('创建')
  expect(await sent('POST schedule/create')).toMatchObject({
    site: '',
    locationLongitude: '',
    locationLatitude: '',
    beginTime: at(9) + days(12),
    endTime: at(10) + days(12),
  })
})

/**
 * The beginning is a millisecond past 14:00, which the form can't show. It must come back
 * unchanged, so a time left alone may not be rebuilt from its text.
 */
const stored = {
  id: 7,
  title: '选样板',
  site: '三楼会议室',
  locationLongitude: 121.5,
  locationLatitude: 31.2,
  beginTime: at(14) + 1,
  endTime: at(15),
  remindType: '2',
  participant: '1101',
  ifSyncSchedule: '1',
  description: '',
}
/** The home tab, with the detail of an entry above it, and its form above that. */
async function edit(entry = {}, trouble?: { drop: true }) {
  start('Home', 'Home', { ScheduleID: '7' })
  await sent('POST schedule/query')
  // The owner and the deletion flag are added here and not in stored, because the body sent back
  // is compared with stored exactly.
  server.world.schedule.push({ ...stored, ...entry, ownerId: 1001, delFlag: '0' })
  open('ScheduleDetails', 'Schedule/ScheduleDetails')
  await tap('更多')
  // Set after the detail has been drawn, so that the trouble meets the form's own request for the
  // entry.
  if (trouble) server.nextCall('schedule/getScheduleById', trouble)
  await tap('编辑')
}

test('a changed appointment keeps what was left alone, and both of two namesakes', async () => {
  await edit()
  await see('2026-03-16 15:00')
  expect(waiting).toEqual([])
  await pick('结束', '30')
  expect(valueOf('结束')).toBe('2026-03-16 15: 30')
  await pick('结束', '16:')
  // Makes 1108 a namesake of participant 1101. The field then reads one name, while both ids have
  // to be sent.
  server.world.staff.find(({ id }) => id === 1108)!.name = '王伟'
  await tap('参与人')
  await tap('选择王伟')
  await tap('确定')
  await onTop('EditSchedule')
  expect(valueOf('参与人')).toBe('王伟')

  await tap('完成')
  await onTop('ScheduleDetails')
  await see('2026-03-16 16:30')
  back()
  await see('14:0016:30选样板')
  expect(await sent('POST schedule/modify')).toEqual({
    ...stored,
    endTime: at(16, 30),
    participant: '1101,1108',
  })
})

test('an appointment whose place is hidden never gets the present one, however often it is edited', async () => {
  await edit({ site: '', locationLongitude: null, locationLatitude: null }, { drop: true })
  await see('网络不给力，请点击重试!')
  // A form that couldn't load its entry offers no way to save, or blanks would overwrite what is
  // stored.
  expect(front().textContent).not.toContain('完成')
  await tap('网络不给力，请点击重试!')
  await type('描述', '改期')
  await tap('完成')
  const { site, locationLongitude, locationLatitude } = await sent('POST schedule/modify')
  expect([site, locationLongitude, locationLatitude]).toEqual(['', '', ''])
  expect(waiting).toEqual([])
})

test('an appointment whose place has no name keeps its point on the map', async () => {
  // Only the name is empty here. Unlike the hidden place above, whose coordinates are null, the
  // point has to survive.
  await edit({ site: '' })
  await tap('完成')
  expect(await sent('POST schedule/modify')).toMatchObject({
    site: '',
    locationLongitude: 121.5,
    locationLatitude: 31.2,
  })
})

test('an appointment that is over is asked about once', async () => {
  await write()
  await type('请输入标题', '送样板')
  // The end follows the beginning into 2025, so 11:00 on that day lies before the present 09:40 in
  // 2026.
  await pick('开始', '2025年')
  await pick('结束', '11:')
  await tap('创建')
  await see('结束时间已过，是否继续？')
  await sent('POST schedule/create', 0)
  await tap('确定')
  await sent('POST schedule/create')
})
