import { reminders } from '../../src/records/schedule.ts'
import type { World } from '../world.ts'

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

/** The working days around today, by their distance from it. */
function workingDays() {
  const now = new Date()
  const days: { distance: number; date: Date }[] = []
  for (let distance = -daysAround; distance <= daysAround; distance++) {
    const date = new Date(now.getFullYear(), now.getMonth(), now.getDate() + distance)
    const isWeekend = date.getDay() === 0 || date.getDay() === 6
    if (!isWeekend) days.push({ distance, date })
  }
  return days
}

/** Today every second occasion takes place, on other days one in eleven. */
const takesPlace = (distance: number, occasion: number, memberId: number) =>
  distance === 0 ? occasion % 2 === 0 : (distance + daysAround + occasion * 5 + memberId) % 11 === 0

export function addSchedules({ schedule, staff }: World) {
  const days = workingDays()
  for (const owner of staff) {
    const colleague = staff.find(one => one.deptId === owner.deptId && one !== owner)
    for (const { distance, date } of days) {
      occasions.forEach(({ title, hour, minutes, site }, i) => {
        if (!takesPlace(distance, i, owner.id)) return
        const beginTime = date.getTime() + hour * 3_600_000
        const companion = site ? colleague : undefined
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
          participant: companion ? String(companion.id) : '',
          participantName: companion?.name ?? '',
          ifSyncSchedule: '0',
          description: '',
          delFlag: '0',
          delFlagName: '',
        })
      })
    }
  }
}
