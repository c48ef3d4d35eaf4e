/*
 * Fills `world.notes` with the history of customers, suppliers, opportunities and orders. Each of
 * them gets an entry for its creation, and many get up to four later remarks: `follow` works out
 * their times, texts and types, and `write` appends them. Ids and replies are given at the end,
 * since both depend on the order by time. Staff, partners, opportunities and orders must be in the
 * world beforehand.
 */
import type { ActivityKind, ActivityReply } from '../../src/records/activity.ts'
import { linkTo, withoutAttachment } from '../business/activities.ts'
import { find } from '../http.ts'
import type { Note, Owned, OwnedKind } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { keepPicture } from './pictures.ts'

const customerRemarks = [
  '与采购确认了下半年的用量，希望价格再谈一次',
  '送去两包样板，下周试模',
  '客户反馈上一批颜色略有偏差，已请技术部跟进',
  '已发报价单，等待对方内部审批',
  '拜访了技术部，新项目计划用低气味材料',
  '确认收货地址和开票资料',
  '客户询问交期，已答复两周内到货',
]
const supplierRemarks = [
  '询问了下月的交期和库存',
  '新牌号的物性表已收到，转给技术部',
  '对方确认涨价推迟到季度末',
  '看了工厂的造粒线，产能有富余',
  '催促补寄上一批的质检报告',
]
const orderRemarks = [
  '客户要求分两批发货，已与仓库确认',
  '货款已到账，可以安排出库',
  '客户催问到货时间，已请物流跟进',
]
const types: ActivityKind[] = [4, 2, 3, 1]

const replies = [
  '收到，报价我来跟',
  '样板请留一份给技术部',
  '辛苦了，下周一起去拜访',
  '交期已经和工厂确认过',
  '价格可以再让一点，先听听对方的目标价',
]
/** What colleagues have answered to an entry: nothing, or up to all of these. */
const repliesTo = ({ createTime }: Note, i: number, { staff }: World) =>
  replies.slice(0, i % 2 ? 0 : (i / 2) % 6).map((replyContent, n): ActivityReply => {
    // An odd `i` gets no replies and an even one (`i` / 2) % 6 of them: 6 gives three, 12 gives
    // none. They follow the entry at 10, 20 and 30 seconds, from colleagues who are neighbours in
    // the staff list.
    const replyName = staff[(i + n) % staff.length].name
    return { replyName, replyContent, replyTime: createTime + (n + 1) * 10_000 }
  })

export function addActivities(world: World) {
  const { customers, notes, opportunities, staff, suppliers } = world
  const front = keepPicture(world, '样板正面.jpg', 'pellets')
  const back = keepPicture(world, '样板背面.jpg', 'pellets')
  /** What quick records and visits bring along. */
  const extras: Partial<Record<ActivityKind, Partial<Note>>> = {
    1: {
      attachType: 1,
      attach: `${front.path}|${back.path}|`,
      orgName: `${front.name}|${back.name}|`,
    },
    3: {
      locationLongitude: 121.6,
      locationLatitude: 31.25,
      locationAddress: '上海市浦东新区金桥路',
    },
  }

  /** Never later than now, each a second before the next. */
  const past = (time: number) => Math.min(time, Date.now() - notes.length * 1000)

  // Entries of type 0 have nothing in `extras`, and spreading undefined adds nothing. For the
  // others the extras come after `withoutAttachment`, so that they replace its empty fields.
  function write(
    kind: OwnedKind,
    of: number,
    creatorId: number,
    time: number,
    operContent: string,
    recordType: ActivityKind = 0,
  ) {
    notes.push({
      id: 0, // follows below
      kind,
      of,
      creator: creatorId,
      creatorName: find(staff, creatorId).name,
      createTime: past(time),
      recordType,
      operContent,
      ...withoutAttachment,
      ...extras[recordType],
    })
  }

  function follow(
    kind: OwnedKind,
    { id, ownerId, createTime }: Owned & { createTime: number },
    i: number,
    remarks: string[],
  ) {
    for (let n = 0; n < 4; n++) {
      // For `i` = 5 and `n` = 2 this is (185 + 202) % 480 = 387 minutes, added to a day 5 + 4 = 9
      // days ago.
      const minutes = (i * 37 + n * 101) % 480
      const time = past(daysAgo((i % 12) + n * 2) + minutes * 60_000)
      const remark = remarks[(i * 3 + n) % remarks.length]
      // Partners 12 apart share their days, and 12 is a multiple of the four types. Without the
      // middle term they would share their types as well.
      const type = types[(i + Math.floor(i / 12) + n) % 4]
      // Nothing may happen to a partner or an order before it exists, so recent ones end up with
      // fewer than four remarks.
      if (time > createTime) write(kind, id, ownerId, time, remark, type)
    }
  }
  customers.forEach((customer, i) => {
    write('Customer', customer.id, customer.ownerId, customer.createTime, '新建了客户')
    follow('Customer', customer, i, customerRemarks)
  })
  suppliers.forEach((supplier, i) => {
    write('Supplier', supplier.id, supplier.ownerId, supplier.createTime, '新建了供应商')
    follow('Supplier', supplier, i, supplierRemarks)
  })
  opportunities.forEach((chance, i) => {
    const { id, title, customerId, ownerId, createTime } = chance
    const link = linkTo('Chance', id, title)
    // The customer's history gets a link to the opportunity, and the opportunity's own history a
    // plain entry.
    write('Customer', customerId, ownerId, createTime, `新建了销售机会 ${link}`)
    write('Chance', id, ownerId, createTime, '新建了销售机会')
    // Every fourth one is left alone.
    if (i % 4) follow('Chance', chance, i, customerRemarks)
  })
  for (const kind of ['CarOrder', 'Orders'] as const) {
    world.owned[kind].forEach((order, i) => {
      const { id, no, ownerId, createTime, customerId } = order
      write(kind, id, ownerId, createTime, '新建了订单')
      if (customerId) {
        write('Customer', customerId, ownerId, createTime, `新建了订单 ${linkTo(kind, id, no)}`)
      }
      if (i % 3 === 0) follow(kind, order, i, orderRemarks)
    })
  }

  // Must come before the numbering: the newest entry gets 60000 and older ones count down from
  // there, so ids and times run the same way.
  notes.sort((one, other) => other.createTime - one.createTime)
  notes.forEach((note, i) => {
    note.id = 60_000 - i
    if (note.recordType !== 0) note.reply = repliesTo(note, i, world)
  })
}
