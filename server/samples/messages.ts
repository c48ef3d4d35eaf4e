/*
 * Works out an inbox for every member of staff from the records in the world and stores it in
 * world.inboxes. addMessages gathers all subjects once, narrows them to what a member may hear of,
 * and makes notices, reminders and approvals of them. What waits for the member's own decision
 * comes from mattersFor, while visit reports and invitations are read straight from the world.
 * Nothing here follows later changes, so the records have to be complete first. A false status
 * marks a message as unread or still waiting.
 */
import { kinds, type KindName } from '../../src/records/kinds.ts'
import type { ApprovalItem } from '../../src/records/message.ts'
import { reportsTo, sees } from '../business/access.ts'
import { isInvited } from '../business/schedules.ts'
import { subjectOf } from '../business/visitReports.ts'
import { find } from '../http.ts'
import type { Message, ScheduleEntry, Staff, Submitted } from '../kept.ts'
import type { World } from '../world.ts'
import { remindersFor } from './reminders.ts'
import { mattersFor, subjectsIn, type Matter, type Subject } from './subjects.ts'

const hour = 3_600_000

/** A category, the kind of the record, and the text with "$" for its name. */
type Topic = [category: string, kind: KindName, text: string]

/**
 * The position of a topic counts: it shifts the choice of the colleague who is named when a
 * subject has no doer.
 */
const noticeTopics: Topic[] = [
  ['201', 'Customer', '审批通过了客户$'],
  ['201', 'PoolCustomer', '将客户$退回了公海'],
  ['202', 'Chance', '推进了销售机会$的阶段'],
  ['202', 'TrialMold', '同意了试模申请$'],
  ['203', 'CarOrder', '审批通过了汽车料订单$'],
  ['203', 'Orders', '审批通过了工程料订单$'],
  ['203', 'PreOrder', '转化了预订单$'],
  ['204', 'Product', '更新了产品$的物性表'],
  ['204', 'Supplier', '审批通过了供应商$'],
]

/** The steps of the office workflow. */
const approvals = [
  { bizType: 'E02', kind: 'Product', what: '新产品审批' },
  { bizType: '0405', kind: 'Orders', what: '订单创建审批' },
  { bizType: '0406', kind: 'Orders', what: '订单变更审批' },
  { bizType: '0407', kind: 'Orders', what: '订单作废审批' },
] as const

/** What members hear of: their own subjects and those of their people. The office hears of all that it may see. */
function subjectsFor(me: Staff, world: World, subjects: Subject[]) {
  // A subject without "within" is open to the whole office; for the others, sees decides.
  if (me.isAdmin || me.busiFlag) {
    return subjects.filter(({ within }) => !within || sees(world, me, ...within))
  }
  // The member is let in by identity, whatever reportsTo says of somebody and themselves.
  const people = world.staff.filter(member => member === me || reportsTo(member, me))
  const ids = new Set(people.map(({ id }) => id))
  return subjects.filter(({ ownerId }) => ids.has(ownerId))
}

const pendingMessage = ({ staff }: World, matter: Matter, id: number): Message => ({
  id,
  category: matter.category,
  creatorName: find(staff, matter.ownerId).name,
  eventDesc: `提交了${matter.word}“${matter.name}”，请您审批`,
  time: matter.time,
  status: !matter.isWaiting,
  resourceCode: kinds[matter.kind].code,
  resourceId: matter.id,
})

export function addMessages(world: World) {
  const subjects = subjectsIn(world)
  for (const me of world.staff) {
    const known = subjectsFor(me, world, subjects)
    const matters = mattersFor(me, world)
    // Each source has its own range within the member's thousand, so that ids don't meet. For
    // member 1001, matters start at 1_001_000, notices at 1_001_201, reports at 1_001_601 and
    // invitations at 1_001_900. Nine topics of twelve notices make 108 at most, which ends well
    // before the reports.
    const ofReports = reportMessages(me, world, me.id * 1000 + 600)
    const pending = matters.map((matter, i) => pendingMessage(world, matter, me.id * 1000 + i))
    const notices = noticesFor(me, world, known, me.id * 1000 + 200)
    world.inboxes.set(me.id, {
      pending: newestFirst([...pending, ...ofReports.pending]),
      notices: newestFirst([...notices, ...ofReports.notices, ...invitationsFor(me, world)]),
      reminders: remindersFor(
        world,
        me,
        known.filter(({ kind }) => kind === 'Customer'),
      ),
      submitted: approvalsOf(
        world,
        known.filter(({ ownerId }) => ownerId === me.id),
      ),
      toApprove: approvalsOf(world, matters),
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
    // Without a submit time the report has not been sent, and nobody hears of it. The check also
    // narrows time to a number.
    if (!time) return []
    const isWaiting = states === '1'
    const word = `客户拜访报告${subjectOf(world, report)}`
    return [{ ...report, kind: 'CustomVisit', word, time, isWaiting }]
  })

/**
 * Sorts the given array itself, so pass one that may be reordered.
 */
const newestFirst = (messages: Message[]) => messages.sort((one, other) => other.time - one.time)

/** What members review, what became of their own reports, and what was copied to them; the newest notice is unread. */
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
    // The reviewer keeps this message after the review as well; only its status changes. The
    // author hears of the report once it is no longer waiting, under the reviewer's name.
    if (reviewId === me.id) tell(pending, '104', creator, `提交了${word}，请您批阅`)
    if (creator === me.id && !isWaiting) tell(notices, '207', reviewId!, `批阅了您的${word}`)
    if (cc === String(me.id)) tell(notices, '207', creator, `抄送给您一份${word}`)
  })
  // Replaces the status set by tell, which fits only pending messages. It relies on newestFirst
  // handing back the same array: the objects changed here are those returned below.
  newestFirst(notices).forEach((notice, i) => (notice.status = i > 0))
  return { pending, notices }
}

/** What colleagues have invited a member to, two days ahead; the newest invitation is unread. */
function invitationsFor(me: Staff, { schedule, staff }: World) {
  const sentAt = ({ beginTime }: ScheduleEntry) => beginTime - 48 * hour
  // The time of sending is reckoned back from the start, so an event in three days has not been
  // announced yet, while one that starts tomorrow was announced yesterday.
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

/** Up to twelve notices on each topic that concerns a member; the newest is unread. */
function noticesFor(me: Staff, { staff }: World, subjects: Subject[], lastId: number) {
  // An empty deptType takes colleagues from the whole staff, any other only from the member's own
  // centre. At least one is needed wherever a subject has no doer.
  const colleagues = staff.filter(
    ({ id, deptCenterId }) =>
      id !== me.id && (me.deptType === '' || deptCenterId === me.deptCenterId),
  )
  const notices: Message[] = []
  noticeTopics.forEach(([category, topic, text], t) => {
    // Nobody is told of what they have done themselves.
    const known = subjects.filter(({ kind, doer }) => kind === topic && doer !== me.id)
    known.sort((one, other) => other.time - one.time)
    known.slice(0, 12).forEach(({ id, name, time, doer }, i) => {
      // Steps of five spread the names over the colleagues: with seven of them, the third notice
      // of the third topic takes (2 * 5 + 2) % 7, the one at index 5.
      const colleague = colleagues[(i * 5 + t) % colleagues.length]
      notices.push({
        id: lastId + notices.length + 1,
        category,
        creatorName: doer ? find(staff, doer).name : colleague.name,
        eventDesc: text.replace('$', `“${name}”`),
        time,
        status: i > 0,
        resourceCode: kinds[topic].code,
        resourceId: id,
      })
    })
  })
  return notices
}

/** Up to twelve approvals of each step; the last of them has no time. */
function approvalsOf({ staff }: World, subjects: Subject[]): ApprovalItem[] {
  // The three order steps draw on the same subjects, so one order can appear under each of them.
  // The twelve are the first in the order of the subjects, not the newest.
  const items = approvals.flatMap(({ bizType, kind, what }) =>
    subjects
      .filter(one => one.kind === kind)
      .slice(0, 12)
      .map(({ id, ownerId, name, time }, i) => ({
        bizType,
        sourceId: id,
        createTime: i === 11 ? null : time,
        info: `${find(staff, ownerId).name}：${what} ${name}`,
      })),
  )
  // A missing time counts as 0 and so sinks to the end.
  return items.sort((one, other) => (other.createTime ?? 0) - (one.createTime ?? 0))
}
