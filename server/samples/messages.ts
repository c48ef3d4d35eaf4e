import { kinds, type KindName } from '../../src/records/kinds.ts'
import type { ApprovalItem } from '../../src/records/message.ts'
import { reportsTo } from '../access.ts'
import { find } from '../http.ts'
import type {
  Customer,
  Message,
  Order,
  ScheduleEntry,
  Staff,
  Submitted,
  Supplier,
  TrialMold,
} from '../kept.ts'
import { isInvited } from '../routes/schedules.ts'
import { subjectOf } from '../routes/visitReports.ts'
import type { World } from '../world.ts'

const hour = 3_600_000

/** A category, the kind of the record, and the text with "$" for its name. */
type Topic = [category: string, kind: KindName, text: string]

const pendingTopics: Topic[] = [
  ['101', 'Customer', '提交了客户$，请您审批'],
  ['102', 'CarOrder', '提交了汽车料订单$，请您审批'],
  ['102', 'Orders', '提交了工程料订单$，请您审批'],
  ['102', 'PreOrder', '提交了预订单$，请您审批'],
  ['103', 'Product', '提交了产品$，请您审批'],
  ['103', 'TrialMold', '提交了试模申请$，请您审批'],
]
const noticeTopics: Topic[] = [
  ['201', 'Customer', '审批通过了客户$'],
  ['201', 'PoolCustomer', '将客户$退回了公海'],
  ['202', 'Chance', '推进了销售机会$的阶段'],
  ['202', 'TrialMold', '填写了试模申请$的结果'],
  ['203', 'CarOrder', '审批通过了汽车料订单$'],
  ['203', 'Orders', '审批通过了工程料订单$'],
  ['203', 'PreOrder', '转化了预订单$'],
  ['204', 'Product', '更新了产品$的物性表'],
  ['204', 'Supplier', '审批通过了供应商$'],
  ['206', 'Leave', '抄送给您一份请假申请'],
  ['206', 'Evection', '抄送给您一份出差申请'],
]

/** The steps of the office workflow. */
const approvals = [
  { bizType: 'E02', kind: 'Product', what: '新产品审批' },
  { bizType: '0405', kind: 'Orders', what: '订单创建审批' },
  { bizType: '0406', kind: 'Orders', what: '订单变更审批' },
  { bizType: '0407', kind: 'Orders', what: '订单作废审批' },
] as const

interface Subject {
  id: number
  ownerId: number
  name: string
  /** Of an order: "1" while it waits for its approval, "3" after that. */
  state?: string
}
type Subjects = Partial<Record<KindName, Subject[]>>

const trialMold = ({ id, proposer, moldName }: TrialMold) => ({
  id,
  ownerId: proposer,
  name: moldName,
})

/** What messages can be about. Of the kinds that are missing here the server keeps no records yet. */
function subjectsIn(world: World): Subjects {
  const partner = ({ id, ownerId, fullName }: Customer | Supplier) => ({
    id,
    ownerId,
    name: fullName,
  })
  const order = ({ id, ownerId, no, statusKey }: Order) => ({
    id,
    ownerId,
    name: no,
    state: statusKey,
  })
  return {
    Customer: world.customers.filter(({ pooled }) => !pooled).map(partner),
    PoolCustomer: world.customers
      .filter(({ pooled, rejTotalCount }) => pooled && rejTotalCount)
      .map(partner),
    Supplier: world.suppliers.map(partner),
    Chance: world.opportunities.map(({ id, ownerId, title }) => ({ id, ownerId, name: title })),
    TrialMold: world.trialMolds.map(trialMold),
    CarOrder: world.carOrders.map(order),
    Orders: world.orders.map(order),
    PreOrder: world.preOrders.map(({ id, ownerId, orderNo, isOrdered }) => ({
      id,
      ownerId,
      name: orderNo,
      state: isOrdered ? '3' : '1',
    })),
    Product: world.products.map(({ id, ownerId, mark }) => ({ id, ownerId, name: mark })),
  }
}

/** The subjects that a member hears of: his own and those of his people. The office hears of all. */
function subjectsFor(me: Staff, world: World, subjects: Subjects) {
  if (me.isAdmin || me.busiFlag) return subjects
  const people = world.staff.filter(member => member === me || reportsTo(member, me))
  const ids = new Set(people.map(({ id }) => id))
  const own = Object.entries(subjects).map(([kind, rows]) => {
    return [kind, rows.filter(({ ownerId }) => ids.has(ownerId))]
  })
  return Object.fromEntries(own) as Subjects
}

/** What a member decides about: one product that waits for him, and those that he is through with. */
function productsToReview(world: World, me: Staff): Subject[] {
  const own = world.products.filter(({ auditor }) => auditor === me.id)
  const waiting = own.filter(({ audited }) => audited === '0').slice(0, 1)
  const decided = own.filter(({ approvalInfos }) => approvalInfos.length > 0)
  return [...waiting, ...decided].map(({ id, ownerId, mark }) => ({ id, ownerId, name: mark }))
}

/** The orders of each kind that have been approved, behind so many that still wait. */
function approvedOrders({ CarOrder = [], Orders = [], PreOrder = [] }: Subjects, waiting = 0) {
  const choose = (orders: Subject[]) => [
    ...orders.filter(({ state }) => state === '1').slice(0, waiting),
    ...orders.filter(({ state }) => state === '3'),
  ]
  return { CarOrder: choose(CarOrder), Orders: choose(Orders), PreOrder: choose(PreOrder) }
}

export function addMessages(world: World) {
  const subjects = subjectsIn(world)
  for (const me of world.staff) {
    const own = subjectsFor(me, world, subjects)
    const applications = world.trialMolds.filter(({ approver }) => approver === me.id)
    const toDecide = {
      ...own,
      ...approvedOrders(own, 1),
      Product: productsToReview(world, me),
      TrialMold: applications.map(trialMold),
    }
    const known = { ...own, ...approvedOrders(own) }
    const ofReports = reportMessages(me, world, me.id * 1000 + 600)
    const pending = messagesFor(me, world, toDecide, pendingTopics, me.id * 1000)
    const notices = messagesFor(me, world, known, noticeTopics, me.id * 1000 + 200)
    world.inboxes.set(me.id, {
      pending: newestFirst([...pending, ...ofReports.pending]),
      notices: newestFirst([...notices, ...ofReports.notices, ...invitationsFor(me, world)]),
      reminders: remindersFor(me, own.Customer ?? []),
      submitted: approvalsOf(own, () => me.name),
      toApprove: approvalsOf(toDecide, i => world.staff[i % world.staff.length].name),
    })
  }
}

/** What messages tell of a report that has been submitted. */
interface SentReport extends Submitted {
  kind: KindName
  word: string
  time: number
  isWaiting: boolean
}

const sentReports = (world: World) =>
  world.visitReports.flatMap((report): SentReport[] => {
    const { submitTime: time, states } = report
    if (!time) return []
    const isWaiting = states === '1'
    const word = `客户拜访报告${subjectOf(world, report)}`
    return [{ ...report, kind: 'CustomVisit', word, time, isWaiting }]
  })

const newestFirst = (messages: Message[]) => messages.sort((one, other) => other.time - one.time)

/** What a member reviews, what became of his own reports, and what was copied to him; the newest notice is unread. */
function reportMessages(me: Staff, world: World, lastId: number) {
  const pending: Message[] = []
  const notices: Message[] = []
  sentReports(world).forEach(({ id, kind, word, creator, reviewId, cc, time, isWaiting }, i) => {
    const tell = (list: Message[], category: string, from: number, eventDesc: string) =>
      list.push({
        id: lastId + i + 1,
        category,
        creatorName: find(world.staff, from).name,
        eventDesc,
        time,
        status: !isWaiting,
        resourceCode: kinds[kind].code,
        resourceId: id,
      })
    if (reviewId === me.id) tell(pending, '104', creator, `提交了${word}，请您批阅`)
    if (creator === me.id && !isWaiting) tell(notices, '207', reviewId!, `批阅了您的${word}`)
    if (cc === String(me.id)) tell(notices, '207', creator, `抄送给您一份${word}`)
  })
  newestFirst(notices).forEach((notice, i) => (notice.status = i > 0))
  return { pending, notices }
}

/** What colleagues have invited a member to, two days ahead; the newest invitation is unread. */
function invitationsFor(me: Staff, { schedule, staff }: World) {
  const sentAt = ({ beginTime }: ScheduleEntry) => beginTime - 48 * hour
  const entries = schedule.filter(entry => isInvited(me, entry) && sentAt(entry) < Date.now())
  entries.sort((one, other) => sentAt(other) - sentAt(one))
  return entries.map((entry, i): Message => {
    return {
      id: me.id * 1000 + 900 + i,
      category: '205',
      creatorName: find(staff, entry.ownerId).name,
      eventDesc: `邀请您参加日程“${entry.title}”`,
      time: sentAt(entry),
      status: i > 0,
      resourceCode: kinds.Schedule.code,
      resourceId: entry.id,
    }
  })
}

/** Twelve messages on each topic that concerns a member; the newest is unread. */
function messagesFor(
  me: Staff,
  { staff }: World,
  subjects: Subjects,
  topics: Topic[],
  lastId: number,
) {
  const colleagues = staff.filter(
    ({ id, deptCenterId }) =>
      id !== me.id && (me.deptType === '' || deptCenterId === me.deptCenterId),
  )
  const messages: Message[] = []
  const isHeard = ([, kind]: Topic) => !subjects[kind] || subjects[kind].length > 0
  topics.filter(isHeard).forEach(([category, kind, text], t) => {
    for (let i = 0; i < 12; i++) {
      const subject = subjects[kind]?.[i % subjects[kind].length]
      messages.push({
        id: lastId + messages.length + 1,
        category,
        creatorName: colleagues[(i * 5 + t) % colleagues.length].name,
        eventDesc: text.replace('$', subject ? `“${subject.name}”` : ''),
        time: Date.now() - (i * 19 + t * 3 + 1) * hour,
        status: i > 0,
        resourceCode: kinds[kind].code,
        resourceId: subject?.id ?? i + 1,
      })
    }
  })
  return messages
}

/** Eight reminders to visit customers or to ask for their orders; the first three are unread. */
function remindersFor(me: Staff, customers: Subject[]) {
  const reminders: Message[] = []
  for (let i = 0; i < 8 && customers.length > 0; i++) {
    const first = (i * 3) % customers.length
    const named = customers.slice(first, first + 2 + (i % 4))
    const missed = i % 2 ? '15天未拜访' : '30天未下单'
    reminders.push({
      id: me.id * 1000 + 500 + i,
      category: i % 2 ? 'visit' : 'order',
      creatorName: '',
      customers: named.map(({ id }) => id),
      time: Date.now() - (i * 24 + 2) * hour,
      status: i > 2,
      eventDesc: `您有${named.length}个客户超过${missed}，请及时跟进`,
      resourceCode: kinds.Customer.code,
      resourceId: '',
    })
  }
  return reminders
}

/** Up to twelve approvals of each step; the last of them has no time. */
function approvalsOf(subjects: Subjects, submitter: (i: number) => string): ApprovalItem[] {
  const items = approvals.flatMap(({ bizType, kind, what }, step) =>
    (subjects[kind] ?? []).slice(0, 12).map(({ id, name }, i) => ({
      bizType,
      sourceId: id,
      createTime: i === 11 ? null : Date.now() - (i * 31 + step * 7) * hour,
      info: `${submitter(i)}：${what} ${name}`,
    })),
  )
  return items.sort((one, other) => (other.createTime ?? 0) - (one.createTime ?? 0))
}
