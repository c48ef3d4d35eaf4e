// Leave and business trips of everybody, in every state, and what is heard of them.
import { kinds } from '../../src/records/kinds.ts'
import { absenceWords, isDraft, type AbsenceKind } from '../business/absences.ts'
import { reviewerFor } from '../business/reports.ts'
import { find } from '../http.ts'
import type { Absence, Message, Staff } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

/** A draft comes first, then what waits for its decision, and what has been decided about. */
const states = ['0', '1', '3', '2', '3']

/**
 * Leaves and trips are picked with one index, taken modulo the length of this list. `trips` needs
 * at least as many entries, or some trips would lack their place, cost and reason.
 */
const leaves = [
  { typeCode: 0, leaveReason: '陪家人回老家，工作已与同事交接。' },
  { typeCode: 1, leaveReason: '上午去办理房产证，下午正常上班。' },
  { typeCode: 2, leaveReason: '感冒发烧，在家休息。\n急事请打手机。' },
  { typeCode: 3, leaveReason: '上周六参加展会，调休一天。' },
  { typeCode: 4, leaveReason: '参加孩子的家长会。' },
]
const trips = [
  {
    tripPlace: '宁波市北仑区',
    tripCost: '1800',
    tripReason: '拜访客户技术部，确认 PA66 样板的检测结果。',
  },
  {
    tripPlace: '广州、东莞',
    tripCost: '5600.5',
    tripReason: '参加塑料展，顺路拜访两家客户。\n带上新的色板。',
  },
  { tripPlace: '苏州市工业园区', tripCost: '600', tripReason: '陪同客户试模。' },
  { tripPlace: '青岛', tripCost: '3200', tripReason: '与供应商谈第四季度的供货价格。' },
  { tripPlace: '成都', tripCost: '4500', tripReason: '新车型内饰材料评审。' },
]
const refusal = '这几天有重要客户来访，请改期。'

const hour = 3_600_000
/** So many days ago the latest request was made; each earlier one is four days older. */
const ageOf = (i: number) => 1 + i * 4

/**
 * `getDay()` gives 0 for Sunday and 6 for Saturday, and both leave no remainder when divided by 6.
 * A Saturday moves on by two days and a Sunday by one, at the same time of day.
 */
function onWorkingDay(time: number) {
  const date = new Date(time)
  while (date.getDay() % 6 === 0) date.setDate(date.getDate() + 1)
  return date.getTime()
}

/**
 * `i` picks the state and the age together. For `i` = 1 the request waits for its decision, was
 * made 5 days ago, and ends 9 + 24 = 33 hours after it begins; for even `i` it lasts 9 hours.
 * Whatever isn't a draft needs a reviewer, so each applicant must have one.
 */
function commonOf(world: World, me: Staff, i: number, companion?: Staff) {
  const approvalStatus = states[i]
  const createTime = daysAgo(ageOf(i)) + (me.id % 50) * 97_000
  // Six days after the request, less half an hour, and later if that is a weekend. For `i` = 0 the
  // age is 1 - 6 = -5, which is a day still to come.
  const beginDate = onWorkingDay(daysAgo(ageOf(i) - 6) - hour / 2)
  return {
    creator: me.id,
    approvalStatus,
    reviewId: approvalStatus === '0' ? null : reviewerFor(world, me)!.id,
    approvalOpinion: approvalStatus === '2' ? refusal : '',
    // The latest decision is still news.
    isRead: i === 2 ? '0' : '1',
    cc: companion ? String(companion.id) : '',
    createTime,
    beginDate,
    endDate: beginDate + (9 + (i % 2) * 24) * hour,
  }
}

/** What members hear of them: of their own, of those that they decide about, and where they come along. */
function messagesFor(world: World, me: Staff, kind: AbsenceKind, firstId: number) {
  const messages: Message[] = []
  const word = absenceWords[kind]
  for (const absence of world.absences[kind] as Absence[]) {
    const { id: resourceId, creator, reviewId, cc, approvalStatus, createTime } = absence
    if (isDraft(absence)) continue
    // `waits` has three values: true for a request still to be decided, false for one that has
    // been, and undefined for plain news. `status` is false just for the first of them. Ids count
    // on from `firstId` by the messages told so far.
    const tell = (from: number, eventDesc: string, time = createTime, waits?: boolean) =>
      messages.push({
        id: firstId + messages.length,
        category: '206',
        creatorName: find(world.staff, from).name,
        eventDesc,
        time,
        status: !waits,
        waits,
        resourceCode: kinds[kind].code,
        resourceId,
      })
    const waits = approvalStatus === '1'
    if (reviewId === me.id) tell(creator, `提交了${word}，请您审批`, createTime, waits)
    if (cc === String(me.id)) tell(creator, `抄送给您一份${word}`)
    // Drafts have been skipped above and waiting requests are left out here, so what remains is
    // '3' or '2', and `reviewId` is set.
    if (creator === me.id && approvalStatus !== '1') {
      const outcome = approvalStatus === '3' ? '审批通过' : '驳回'
      tell(reviewId!, `${outcome}了您的${word}`, createTime + 3 * hour)
    }
  }
  return messages.sort(newestFirst)
}
const newestFirst = (one: Message, other: Message) => other.time - one.time

/**
 * All requests are made before any messages, because a member's inbox also tells of what others
 * have asked for.
 */
export function addAbsences(world: World) {
  const { absences, inboxes, staff } = world
  const applicants = staff.slice(0, 8)
  applicants.forEach((me, at) => {
    const companion = applicants[(at + 1) % applicants.length]
    states.forEach((_, i) => {
      const n = (at + i) % leaves.length
      absences.Leave.push({
        id: 77_001 + absences.Leave.length,
        ...leaves[n],
        ...commonOf(world, me, i),
      })
      absences.Evection.push({
        id: 78_001 + absences.Evection.length,
        ...trips[n],
        ...commonOf(world, me, i, i % 2 ? companion : undefined),
      })
    })
  })

  for (const me of staff) {
    const inbox = inboxes.get(me.id)!
    // The two kinds start 50 ids apart within a member's thousand. More than 50 messages about
    // leaves would run into the ids of the trips.
    const news = [
      messagesFor(world, me, 'Leave', me.id * 1000 + 800),
      messagesFor(world, me, 'Evection', me.id * 1000 + 850),
    ]
    for (const messages of news) {
      // The list is sorted newest first, so the first match is the latest piece of news. Requests
      // for a decision have true or false in `waits` and are passed over.
      const newest = messages.find(({ waits }) => waits === undefined)
      if (newest) newest.status = false
    }
    inbox.notices = [...inbox.notices, ...news.flat()].sort(newestFirst)
  }
}
