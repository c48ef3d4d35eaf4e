// Leave and business trips, as they are asked for and read.
import {
  isTripCost,
  leaveTypes,
  type LeaveRecord,
  type TripRecord,
} from '../../src/records/absence.ts'
import {
  absencesFor,
  absenceStates,
  absenceWords,
  commonFacts,
  isDraft,
  submitAbsence,
  type AbsenceKind,
} from '../business/absences.ts'
import { submittedSeenBy } from '../business/access.ts'
import {
  body,
  find,
  ok,
  okPage,
  outOfReach,
  refuse,
  refuseForm,
  remove,
  type Routes,
  type Sent,
} from '../http.ts'
import type { Absence, Leave, Staff, Trip } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * The facts from commonFacts come after the stored fields and replace those of the same name. The
 * words for type and state are looked up at each reading; only their codes are stored.
 */
const leaveRecord = (world: World, me: Staff, leave: Leave): LeaveRecord => ({
  ...leave,
  ...commonFacts(world, me, leave),
  type: leaveTypes[leave.typeCode],
  approvalName: absenceStates[leave.approvalStatus],
})
const tripRecord = (world: World, me: Staff, trip: Trip): TripRecord => ({
  ...trip,
  ...commonFacts(world, me, trip),
  applyDate: trip.createTime,
  approverStatusName: absenceStates[trip.approvalStatus],
})

const common = { id: Number, beginDate: Number, endDate: Number, fellowWorkers: String }
const sentLeave = { ...common, type: String, leaveReason: String }
const sentTrip = {
  ...common,
  tripPlace: String,
  tripCost: String,
  tripReason: String,
  approvalStatus: String,
}

/**
 * Drafts pass through here as well, so even an unfinished request needs both times. A missing time
 * counts as 0 and is refused, and so is an end equal to the beginning.
 */
function commonContent({ beginDate = 0, endDate = 0, fellowWorkers = '' }: Sent<typeof common>) {
  if (!beginDate || !endDate) refuseForm('请选择开始时间和结束时间')
  if (beginDate >= endDate) refuseForm('开始时间应小于结束时间')
  return { beginDate, endDate, cc: fellowWorkers }
}

/** A text that has to be there. */
function textFrom(text = '', name: string, longest: number) {
  if (!text.trim()) refuseForm(`请输入${name}`)
  // Spaces around the text don't count towards the limit, yet the text is kept with them, so what
  // is stored can be longer than the limit.
  if (text.trim().length > longest) refuseForm(`${name}不能超过${longest}字`)
  return text
}

function leaveContent({ type, leaveReason, ...sent }: Sent<typeof sentLeave>) {
  // A type that is no number turns into NaN, finds no entry and is refused like an unknown one.
  if (!type || !leaveTypes[Number(type)]) refuseForm('请选择请假类型')
  return {
    ...commonContent(sent),
    typeCode: Number(type),
    leaveReason: textFrom(leaveReason, '请假事由', 500),
  }
}

function tripContent({ tripPlace, tripCost = '', tripReason, ...sent }: Sent<typeof sentTrip>) {
  if (!isTripCost(tripCost)) refuseForm('费用预算为10位整数，3位小数')
  return {
    ...commonContent(sent),
    tripPlace: textFrom(tripPlace, '出差地点', 32),
    tripCost,
    tripReason: textFrom(tripReason, '出差事由', 500),
  }
}

export const absenceRoutes: Routes = (api, world) => {
  const { Leave: leaves, Evection: trips } = world.absences

  // Looks for the request first and then at its owner, so an unknown id and someone else's request
  // are refused with different words.
  const ownAbsence = <Row extends Absence>(me: Staff, rows: Row[], id: unknown) => {
    const absence = find(rows, id, '该申请不存在', outOfReach)
    if (absence.creator !== me.id) refuse('只能操作自己的申请')
    return absence
  }
  // For changes only: once submitted, a request can't be edited, not even by its applicant.
  function draftOf<Row extends Absence>(me: Staff, rows: Row[], id: unknown) {
    const absence = ownAbsence(me, rows, id)
    if (!isDraft(absence)) refuse('该申请已提交', outOfReach)
    return absence
  }
  // A new request is a draft, and counts as read because nobody has answered it yet. The id is
  // used up even if the content is refused afterwards, which leaves a gap in the numbers.
  const newAbsence = (me: Staff) => ({
    id: world.newId(),
    creator: me.id,
    reviewId: null,
    approvalStatus: '0',
    approvalOpinion: '',
    isRead: '1',
    createTime: Date.now(),
  })

  /** Lays a request before whoever decides, if the applicant wants that. Answers what the applicant is told. */
  function submitIf(isWanted: boolean, me: Staff, kind: AbsenceKind, absence: Absence) {
    if (isWanted) submitAbsence(world, me, kind, absence)
    return isWanted ? '提交成功' : '保存成功'
  }
  /** Whoever reads their own request knows what has become of it. */
  function readBy<Row extends Absence>(me: Staff, rows: Row[], id: unknown) {
    // Finds the request for anyone who may see it, but only the applicant's own reading sets
    // isRead; a colleague who opens it leaves the mark alone.
    const absence = submittedSeenBy(world, me, rows, id, isDraft)
    if (absence.creator === me.id) absence.isRead = '1'
    return absence
  }

  // Spread into api.on, which takes the method and the path as its first two arguments.
  type Way = [method: string, path: string]
  /** What leave and trips are asked alike, each in its own words. */
  function serve<Row extends Absence>(
    kind: AbsenceKind,
    rows: Row[],
    recordOf: (world: World, me: Staff, row: Row) => unknown,
    ways: { list: Way; detail: Way; markRead: Way; remove: Way },
  ) {
    api.on(...ways.list, c => {
      const { me } = c.var
      return okPage(
        c,
        absencesFor(world, me, rows).map(row => recordOf(world, me, row)),
      )
    })
    api.on(...ways.detail, c => {
      const { me } = c.var
      return ok(c, recordOf(world, me, readBy(me, rows, c.req.param('id'))))
    })
    api.on(...ways.markRead, c => {
      readBy(c.var.me, rows, c.req.param('id'))
      return ok(c)
    })
    api.on(...ways.remove, c => {
      const absence = ownAbsence(c.var.me, rows, c.req.param('id'))
      // Only status 1 stands in the way; a draft can be deleted, and so can a request that is no
      // longer under approval.
      if (absence.approvalStatus === '1') refuse(`该${absenceWords[kind]}正在审批，不能删除`)
      // The rows are the very list kept in world.absences, so the request is gone for all other
      // handlers too.
      remove(rows, absence)
      return ok(c, null, '删除成功')
    })
  }
  serve('Leave', leaves, leaveRecord, {
    list: ['GET', '/leave/listLeave/:size/:page'],
    detail: ['GET', '/leave/getLeave/:id'],
    markRead: ['POST', '/leave/haveLeave/:id'],
    remove: ['DELETE', '/leave/deleteLeave/:id'],
  })
  serve('Evection', trips, tripRecord, {
    list: ['POST', '/busi/trip/query/:size/:page'],
    detail: ['GET', '/busi/trip/getBusiTripById/:id'],
    markRead: ['GET', '/busi/trip/updateReadFlag/:id'],
    remove: ['DELETE', '/busi/trip/delete/:id'],
  })

  // The same two handlers under two paths: /leave only saves, /leave/su saves and submits.
  for (const [way, submits] of [
    ['/leave', false],
    ['/leave/su', true],
  ] as const) {
    api.post(`${way}/saveLeave`, async c => {
      const { me } = c.var
      const leave: Leave = { ...newAbsence(me), ...leaveContent(await body(c, sentLeave)) }
      // Submitted before it is added to the list: if submitting throws, no half-finished request
      // stays behind.
      const message = submitIf(submits, me, 'Leave', leave)
      leaves.push(leave)
      return ok(c, null, message)
    })
    api.post(`${way}/updateLeave`, async c => {
      const { me } = c.var
      const sent = await body(c, sentLeave)
      // Both arguments are worked out before anything is assigned, so a refused id or content
      // leaves the draft untouched. The new content is in place by the time it is submitted.
      const leave = Object.assign(draftOf(me, leaves, sent.id), leaveContent(sent))
      return ok(c, null, submitIf(submits, me, 'Leave', leave))
    })
  }

  api.post('/busi/trip/create', async c => {
    const { me } = c.var
    const sent = await body(c, sentTrip)
    const trip: Trip = { ...newAbsence(me), ...tripContent(sent) }
    // For trips the wish to submit comes in the body, not in the path. tripContent leaves the sent
    // approvalStatus out, so a phone can't set the state of a trip itself.
    const message = submitIf(sent.approvalStatus === '1', me, 'Evection', trip)
    trips.push(trip)
    return ok(c, null, message)
  })
  api.post('/busi/trip/modify', async c => {
    const { me } = c.var
    const sent = await body(c, sentTrip)
    // As with leave, the stored draft is changed in place and needs no adding to the list.
    const trip = Object.assign(draftOf(me, trips, sent.id), tripContent(sent))
    return ok(c, null, submitIf(sent.approvalStatus === '1', me, 'Evection', trip))
  })
}
