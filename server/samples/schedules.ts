/*
 * Fills the schedule of every member with a fixed set of occasions on the working days around
 * today. A sum of day, occasion and member decides what takes place, so the entries are spread out
 * without chance. An occasion for two is stored once, under its owner, with the partner named as
 * participant.
 */
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'

interface Occasion {
  title: string
  hour: number
  minutes: number
  site?: string
  /**
   * Longitude comes first; occasions without a place on the map get null for both.
   */
  at?: [longitude: number, latitude: number]
  /** A colleague is invited, and finds it in their schedule if it is shared. */
  isForTwo?: boolean
  isShared?: boolean
  isCancelled?: boolean
}
const occasions: Occasion[] = [
  { title: '部门周例会', hour: 9, minutes: 60, site: '三楼会议室', isForTwo: true },
  {
    title: '拜访客户，确认保险杠用 PP 的试模时间',
    hour: 10,
    minutes: 90,
    site: '苏州市工业园区',
    at: [120.7, 31.3],
  },
  { title: 'PC/ABS 第三季度报价复核', hour: 14, minutes: 60 },
  {
    title: '送 PA66 样板和物性表到客户技术部，并取回上一批的检测报告',
    hour: 15,
    minutes: 120,
    site: '宁波市北仑区',
    at: [121.8, 29.9],
  },
  { title: '电话回访：ABS 到货情况', hour: 16, minutes: 30 },
  {
    title: '新车型内饰材料评审',
    hour: 13,
    minutes: 120,
    site: '上海市嘉定区安亭镇',
    isForTwo: true,
    isShared: true,
  },
  { title: '供应商季度评审', hour: 10, minutes: 120, isForTwo: true, isCancelled: true },
]
const daysAround = 60

/** The working days around today, by their distance from it. */
function workingDays() {
  const now = new Date()
  const days: { distance: number; date: Date }[] = []
  for (let distance = -daysAround; distance <= daysAround; distance++) {
    // The constructor carries days over into other months and gives local midnight, which the
    // hours are added to later.
    const date = new Date(now.getFullYear(), now.getMonth(), now.getDate() + distance)
    const isWeekend = date.getDay() === 0 || date.getDay() === 6
    if (!isWeekend) days.push({ distance, date })
  }
  return days
}

/** Today every second occasion takes place, on other days one in eleven. */
const takesPlace = (distance: number, occasion: number, memberId: number) =>
  distance === 0 ? occasion % 2 === 0 : (distance + daysAround + occasion * 5 + memberId) % 11 === 0

/** Everybody works with the next one who has the same leader. */
function partnerOf(member: Staff, { staff }: World) {
  // Members without a leader form a group too, since undefined equals undefined. The last of a
  // group works with the first, and somebody alone in it would be their own partner.
  const group = staff.filter(({ leaderId }) => leaderId === member.leaderId)
  return group[(group.indexOf(member) + 1) % group.length]
}

export function addSchedules(world: World) {
  const { schedule, staff } = world
  const days = workingDays()
  for (const owner of staff) {
    const partner = partnerOf(owner, world)
    for (const { distance, date } of days) {
      occasions.forEach((occasion, i) => {
        // For member 1001 tomorrow, occasion 1 gives 1 + 60 + 5 + 1001 = 1067, a multiple of 11,
        // so it takes place; occasion 0 gives 1062 and does not.
        if (!takesPlace(distance, i, owner.id)) return
        const { title, hour, minutes, site = '', at, isForTwo, isShared, isCancelled } = occasion
        const beginTime = date.getTime() + hour * 3_600_000
        // Ids go on from the current length, so they stay unique as long as entries are only
        // appended. Cancelled occasions are kept, with delFlag set.
        schedule.push({
          id: 70_001 + schedule.length,
          ownerId: owner.id,
          title,
          site,
          locationLongitude: at?.[0] ?? null,
          locationLatitude: at?.[1] ?? null,
          beginTime,
          endTime: beginTime + minutes * 60_000,
          remindType: '2',
          participant: isForTwo ? String(partner.id) : '',
          ifSyncSchedule: isShared ? '1' : '0',
          description: '',
          delFlag: isCancelled ? '1' : '0',
        })
      })
    }
  }
}
