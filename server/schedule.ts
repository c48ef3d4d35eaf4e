// The schedules of the staff.
import { reminders, type ScheduleRecord } from '../src/records/schedule.ts'
import type { Staff } from './people.ts'
import { body, ok, type Family } from './server.ts'

export interface ScheduleEntry extends ScheduleRecord {
  ownerId: number
}

const occasions = [
  { title: '部门周例会', hour: 9, minutes: 60, site: '三楼会议室' },
  { title: '拜访客户，确认保险杠用 PP 的试模时间', hour: 10, minutes: 90, site: '苏州市工业园区' },
  { title: 'PC/ABS 第三季度报价复核', hour: 14, minutes: 60, site: '' },
  {
    title: '送 PA66 样板和物性表到客户技术部，并取回上一批的检测报告',
    hour: 15,
    minutes: 120,
    site: '宁波市北仑区',
  },
  { title: '电话回访：ABS 到货情况', hour: 16, minutes: 30, site: '' },
  { title: '新车型内饰材料评审', hour: 13, minutes: 120, site: '上海市嘉定区安亭镇' },
]
const daysAround = 60

/**
 * Fills the days around today for every owner. Arithmetic instead of chance picks the entries, so
 * the same owner and distance from today give the same occasions.
 */
export function createSchedule(staff: Staff[]) {
  const schedule: ScheduleEntry[] = []
  const now = new Date()
  for (const owner of staff) {
    // The first other member of the department; undefined for someone alone in it, whose entries
    // then have no participant.
    const colleague = staff.find(one => one.deptId === owner.deptId && one !== owner)
    for (let day = -daysAround; day <= daysAround; day++) {
      // Date carries a day below 1 or past the month's end into the neighbouring month.
      const date = new Date(now.getFullYear(), now.getMonth(), now.getDate() + day)
      if (date.getDay() % 6 === 0) continue // nobody works at the weekend
      occasions.forEach(({ title, hour, minutes, site }, i) => {
        // Today gets the occasions with an even index: 0, 2 and 4. On other days one is kept when
        // the sum is divisible by 11: for owner 1001 and day 1 that is index 1, as 1 + 60 + 5 +
        // 1001 = 1067 = 11 × 97. Steps of 5 let at most one of the six through.
        if (day ? (day + daysAround + i * 5 + owner.id) % 11 : i % 2) return
        const beginTime = date.getTime() + hour * 3_600_000
        const joint = site && colleague
        schedule.push({
          id: 70_001 + schedule.length,
          ownerId: owner.id,
          title,
          site,
          locationLongitude: null,
          locationLatitude: null,
          beginTime,
          endTime: beginTime + minutes * 60_000,
          remindType: '2',
          remindName: reminders[2],
          participant: joint ? String(colleague.id) : '',
          participantName: joint ? colleague.name : '',
          ifSyncSchedule: '0',
          description: '',
          delFlag: '0',
          delFlagName: '',
        })
      })
    }
  }
  return { schedule }
}

/**
 * Participants see an entry when its ifSyncSchedule is '1'. The samples carry '0', so they appear
 * to their owners alone. Ids are compared whole, so 100 isn't found in 1001.
 */
const isIn = ({ ownerId, ifSyncSchedule, participant }: ScheduleEntry, { id }: Staff) =>
  ownerId === id || (ifSyncSchedule === '1' && participant.split(',').includes(String(id)))

/**
 * The Swedish locale writes year, month and day with leading zeros, here in the server's time
 * zone.
 */
const dayOf = (time: number) => new Date(time).toLocaleDateString('sv')

export const scheduleApi: Family = (api, world) => {
  /** What begins in a span of time in a member's schedule, in its order. */
  const within = (me: Staff, { beginTime = 0, endTime = 0 }: Partial<ScheduleRecord>) =>
    world.schedule
      .filter(
        entry =>
          entry.delFlag !== '1' &&
          isIn(entry, me) &&
          entry.beginTime >= beginTime &&
          entry.beginTime <= endTime,
      )
      .sort((one, other) => one.beginTime - other.beginTime)

  api.post('/schedule/query', async c => ok(c, within(c.var.me, await body(c))))
  // Several entries on a day collapse into one key; days without any are absent.
  api.post('/schedule/app/getDataDays', async c =>
    ok(
      c,
      Object.fromEntries(
        within(c.var.me, await body(c)).map(({ beginTime }) => [dayOf(beginTime), true]),
      ),
    ),
  )
  api.get('/schedule/haveRead/:id', c => ok(c))
}
