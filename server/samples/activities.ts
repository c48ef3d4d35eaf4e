import type { ActivityKind } from '../../src/records/activity.ts'
import { find } from '../http.ts'
import type { Note, OwnedKind } from '../kept.ts'
import { linkTo, withoutAttachment } from '../routes/activities.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { keepPicture } from './pictures.ts'

const remarks = [
  '与采购确认了下半年的用量，希望价格再谈一次',
  '送去两包样板，下周试模',
  '客户反馈上一批颜色略有偏差，已请技术部跟进',
  '已发报价单，等待对方内部审批',
  '拜访了技术部，新项目计划用低气味材料',
  '确认收货地址和开票资料',
  '客户询问交期，已答复两周内到货',
]
const types: ActivityKind[] = [4, 2, 3, 1]

export function addActivities(world: World) {
  const { customers, notes, opportunities, staff } = world
  const pellets = keepPicture(world, '样板.jpg', 'pellets')
  /** What quick records and visits bring along. */
  const extras: Partial<Record<ActivityKind, Partial<Note>>> = {
    1: { attachType: 1, attach: `${pellets.path}|`, orgName: `${pellets.name}|` },
    3: {
      locationLongitude: 121.6,
      locationLatitude: 31.25,
      locationAddress: '上海市浦东新区金桥路',
    },
  }

  function write(
    kind: OwnedKind,
    of: number,
    creatorId: number,
    createTime: number,
    operContent: string,
    recordType: ActivityKind = 0,
  ) {
    notes.push({
      id: 0, // follows below
      kind,
      of,
      creator: creatorId,
      creatorName: find(staff, creatorId).name,
      createTime,
      recordType,
      operContent,
      ...withoutAttachment,
      ...extras[recordType],
    })
  }

  customers.forEach(({ id, ownerId, createTime }, i) => {
    write('Customer', id, ownerId, createTime, '新建了客户')
    for (let n = 0; n < 4; n++) {
      const minutes = (i * 37 + n * 101) % 480
      const time = daysAgo((i % 12) + n * 2 + 1) + minutes * 60_000
      const remark = remarks[(i * 3 + n) % remarks.length]
      if (time > createTime) write('Customer', id, ownerId, time, remark, types[(i + n) % 4])
    }
  })
  for (const { id, title, customerId, ownerId, createTime } of opportunities) {
    const link = linkTo('Chance', id, title)
    write('Customer', customerId, ownerId, createTime, `新建了销售机会 ${link}`)
    write('Chance', id, ownerId, createTime, '新建了销售机会')
  }

  notes.sort((one, other) => other.createTime - one.createTime)
  notes.forEach((note, i) => {
    note.id = 60_000 - i
  })
}
