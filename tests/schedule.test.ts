/*
 * Follows calendar entries through the month on the home window, the schedule, the search and the
 * list of participants. The clock stands at 15 May 2025, and entries are put straight into
 * server.world, so a test can change or delete one as another user would. The windows have to
 * notice this when they are opened, returned to or made visible again. Windows that show a single
 * entry find it through ScheduleID, which is set before they open.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLocVal } from '@/platform/store'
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
  type,
} from './screen'

beforeEach(() => {
  // Only Date is faked: real timers must go on, or the polling and the delays would never end.
  // Months count from 0, so 4 is May.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 4, 15, 8) })
})
afterEach(() => {
  vi.useRealTimers()
})

const at = (day: number, hour: number) => new Date(2025, 4, day, hour).getTime()
/** An entry of the salesperson for car material. */
function addEntry(changes = {}) {
  const entry = {
    id: 9,
    ownerId: 1001,
    title: '样件评审',
    site: '',
    locationLongitude: null,
    locationLatitude: null,
    beginTime: at(18, 9),
    endTime: at(18, 10),
    remindType: '4',
    participant: '1002',
    ifSyncSchedule: '0',
    description: '',
    delFlag: '0',
    ...changes,
  }
  // The entry itself is returned, not a copy, so later changes to it are changes on the server.
  server.world.schedule.push(entry)
  return entry
}
const isBusy = (day: string) =>
  front().querySelector(`[aria-label="${day}"]`)!.classList.contains('busy')

test('an entry over several days tells when it begins and ends, on each of them', async () => {
  start('Home', 'Home')
  addEntry({ beginTime: at(17, 14), endTime: at(19, 10) })
  // The begin and end stand side by side without a gap, each with its date unless it falls on the
  // day shown. On 17 May the begin is just 14:00 and the end 05-19 10:00, on 18 May both have
  // dates, and on 19 May only the begin has one.
  for (const [day, times] of [
    ['5月17日', '14:0005-19 10:00'],
    ['5月18日', '05-17 14:0005-19 10:00'],
    ['5月19日', '05-17 14:0010:00'],
  ]) {
    await tap(day)
    await see(times)
  }
})

test('a deleted entry leaves both months and the search at once', async () => {
  start('Home', 'Home')
  addEntry()
  await tap('5月18日')
  await see('样件评审')
  open('Schedule', 'Schedule/Schedule')
  await tap('5月18日')
  await expect.poll(() => isBusy('5月18日')).toBe(true)
  await tap('搜索日程')
  await see('2025-05-18 周日')
  await tap('样件评审')
  await see('提前1小时')

  // A deletion that fails must leave the entry open, so that it can be tried again.
  server.nextCall('schedule/delete/9', { drop: true })
  await tap('更多')
  await tap('删除')
  await see('您确定删除该日程吗？')
  await tap('确定')
  await see('删除日程失败，请重试！')
  await tap('更多')
  await tap('删除')
  await tap('确定')
  await onTop('ScheduleSearch')
  await gone('样件评审')
  // Goes back through the windows in the reverse order of their opening. Both showed the entry
  // before it was deleted and must have dropped it from the list and from the marks of the month.
  for (const window of ['Schedule', 'Home']) {
    back()
    await onTop(window)
    await gone('样件评审')
    await expect.poll(() => isBusy('5月18日')).toBe(false)
  }
})

test('a day that is taken up again shows what others have made of it', async () => {
  start('Home', 'Home')
  const entry = addEntry({ beginTime: at(15, 9), endTime: at(15, 10) })
  await see('样件评审')
  // Deleted on the server alone, so the window learns of it only when visibilitychange makes it
  // ask again.
  entry.delFlag = '1'
  vi.setSystemTime(at(15, 12))
  document.dispatchEvent(new Event('visibilitychange'))
  await gone('样件评审')
})

test('a month that is seen again the next morning shows the new day, unless the user has chosen another one', async () => {
  const chosen = () => front().querySelector('[aria-pressed=true]')?.getAttribute('aria-label')
  const wake = (day: number) => {
    vi.setSystemTime(at(day, 7))
    document.dispatchEvent(new Event('visibilitychange'))
  }
  start('Home', 'Home')
  addEntry({ beginTime: at(16, 9), endTime: at(16, 10) })
  await see('2025年5月15日')
  wake(16)
  await see('样件评审')
  expect(chosen()).toBe('5月16日')

  await tap('5月20日')
  await gone('样件评审')
  wake(17)
  // Today moves on to the 17th, while the day that the user tapped stays chosen.
  await expect.poll(() => front().querySelector('.now')?.textContent).toBe('17')
  expect(chosen()).toBe('5月20日')
})

test('another try after a lost search looks for what stands in the field by then', async () => {
  start('Home', 'Home')
  addEntry()
  await tap('搜索日程')
  await see('样件评审')
  server.nextCall('schedule/app/query', { drop: true })
  await type('请输入关键字', '周会')
  await tap('搜索')
  await see('网络不给力，请点击重试!')
  await type('请输入关键字', '样件')
  await tap('网络不给力，请点击重试!')
  await see('样件评审')
  // The third request is the retry, after the opening one and the lost one, and it must carry the
  // text typed since.
  expect(await sent('POST schedule/app/query', 3)).toEqual({ title: '样件' })
})

/**
 * Namesakes can only be told apart by the department under their names.
 */
const departments = () => [...front().querySelectorAll('li small')].map(one => one.textContent)

test('the owner sees and changes who takes part, namesakes included', async () => {
  start('Home', 'Home', { ScheduleID: '9' })
  const { staff } = server.world
  // Relies on 1101 standing before 1102 among the staff, since filter keeps their order.
  const [wang, li] = staff.filter(({ id }) => id === 1101 || id === 1102)
  li.name = wang.name
  const entry = addEntry({ participant: '1101,1102' })
  open('ScheduleDetails', 'Schedule/ScheduleDetails')
  await tap('王伟,王伟')
  await see('汽车料华南组')
  expect(departments()).toEqual(['汽车料华东组', '汽车料华南组'])

  await tap('添加参与人')
  await onTop('MutiChooseWorkmate')
  await tap('选择林静')
  await tap('确定')
  await onTop('ParticipantList')
  await see('林静')
  await tap('删除林静')
  await see('您确定删除该参与人吗？')
  await tap('取消')
  await gone('您确定删除该参与人吗？')
  server.nextCall('schedule/modifyParticipant', { drop: true })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  // The added person must survive the lost save, so that the second tap sends all three.
  expect(departments()).toHaveLength(3)
  await tap('保存')
  await see('王伟,王伟,林静')
  expect(entry.participant).toBe('1101,1102,1002')

  await tap('王伟,王伟,林静')
  await tap('添加参与人')
  await tap('选择林静')
  await tap('确定')
  await onTop('ParticipantList')
  // 林静 takes part already and is therefore preselected, so the tap takes her out and two remain.
  expect(departments()).toHaveLength(2)
})

test('a list of participants that has not arrived cannot be saved', async () => {
  start('Home', 'Home', { ScheduleID: '9' })
  const entry = addEntry()
  server.nextCall('schedule/findParticipantInfo/9', { drop: true })
  open('ParticipantList', 'Schedule/ParticipantList')
  await see('网络不给力，请点击重试!')
  // Saving a list that was never loaded would wipe out the participants, so the button is missing
  // until the retry succeeds.
  expect(front().textContent).not.toContain('保存')
  await tap('网络不给力，请点击重试!')
  await tap('删除林静')
  await tap('确定')
  await see('暂无参与人')
  back()
  await see('是否返回上一页面')
  await tap('取消')
  await tap('保存')
  await onTop('Home')
  expect(entry.participant).toBe('')
})

test('an invited colleague opens the entry from the notice, and reads there that it has been deleted', async () => {
  start('Home', 'Home', { ScheduleID: '9' })
  const place = { locationLongitude: 120.7, locationLatitude: 31.3 }
  const entry = addEntry({ participant: '', ...place })
  open('ParticipantList', 'Schedule/ParticipantList')
  await tap('添加参与人')
  await tap('选择林静')
  await tap('确定')
  await onTop('ParticipantList')
  await tap('保存')
  await onTop('Home')

  become('engineering', { openInformListType: '205' })
  open('informList', 'News/informList')
  await tap('陈晓邀请您参加日程“样件评审”')
  await onTop('ScheduleDetails')
  await tap('查看地图')
  await onTop('SignInDetails')
  expect([getLocVal('LocationLat'), getLocVal('LocationLong')]).toEqual(['31.3', '120.7'])
  back()

  expect(front().querySelector('[aria-label="更多"]')).toBeNull()
  await tap('林静')
  await see('工程料华东组')
  expect(front().textContent).not.toMatch('添加参与人')
  expect(front().querySelector('[aria-label="删除林静"]')).toBeNull()
  back()
  // The entry is deleted while its details are still open, so opening the notice again has to
  // fetch it anew and not show what was loaded before.
  entry.delFlag = '1'
  back()
  await tap('陈晓邀请您参加日程“样件评审”')
  await see('该日程已被删除')
  expect(front().querySelector('[aria-label="更多"]')).toBeNull()
})
