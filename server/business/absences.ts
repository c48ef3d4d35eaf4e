// Leave and business trips: who knows of them, and how they are decided about. That is done outside of the app.
import { find, refuse, refuseForm } from '../http.ts'
import type { Absence, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { seesSubmitted } from './access.ts'
import { inform, settle } from './inbox.ts'
import { namesOf, reviewerFor } from './reports.ts'

export const absenceWords = { Leave: '请假申请', Evection: '出差申请' }
export type AbsenceKind = keyof typeof absenceWords

export const absenceStates: Record<string, string> = {
  0: '草稿',
  1: '未审批',
  2: '已驳回',
  3: '已通过',
}

export const isDraft = ({ approvalStatus }: Absence) => approvalStatus === '0'

const newestFirst = (one: Absence, other: Absence) => other.createTime - one.createTime

/** What a member's list shows, the newest first: their own, and what others have submitted that they may see. */
export const absencesFor = <Row extends Absence>(world: World, me: Staff, rows: Row[]) =>
  rows
    .filter(row => row.creator === me.id || (!isDraft(row) && seesSubmitted(world, me, row)))
    .sort(newestFirst)

/** What a member reads of leave as well as of a trip. */
export function commonFacts(world: World, me: Staff, absence: Absence) {
  const { creator, reviewId, cc, isRead } = absence
  const fellowWorkersName = namesOf(world, cc)
  return {
    fellowWorkers: cc,
    fellowWorkersName,
    cc: fellowWorkersName,
    creatorName: namesOf(world, String(creator)),
    approver: namesOf(world, String(reviewId)),
    // A decision is news to the applicant alone.
    isRead: creator === me.id ? isRead : '1',
  }
}

/** Lays a request before whoever leads the applicant, and tells those who come along. */
export function submitAbsence(world: World, me: Staff, kind: AbsenceKind, absence: Absence) {
  const approver = reviewerFor(world, me) ?? refuse('没有审批人，无法提交')
  Object.assign(absence, {
    approvalStatus: '1',
    reviewId: approver.id,
    createTime: Date.now(),
  })
  const news = { category: '206', kind, id: absence.id }
  const word = absenceWords[kind]
  const eventDesc = `提交了${word}，请您审批`
  inform(world, me, approver.id, 'notices', { ...news, eventDesc, waits: true })
  for (const id of absence.cc.split(',').filter(Boolean)) {
    inform(world, me, Number(id), 'notices', { ...news, eventDesc: `抄送给您一份${word}` })
  }
}

/** What waits for a member's decision, the newest first. */
export const absencesToApprove = <Row extends Absence>(me: Staff, rows: Row[]) =>
  rows
    .filter(({ approvalStatus, reviewId }) => approvalStatus === '1' && reviewId === me.id)
    .sort(newestFirst)

export function decideAbsence(
  world: World,
  me: Staff,
  kind: AbsenceKind,
  id: unknown,
  approves: boolean,
  opinion: string,
) {
  const word = absenceWords[kind]
  const absence = find<Absence>(world.absences[kind], id, `该${word}不存在`)
  const { approvalStatus, creator, reviewId } = absence
  if (reviewId !== me.id) refuse(`该${word}由其他人审批`)
  if (approvalStatus !== '1') {
    refuse(`该${word}已不在审批中，当前状态：${absenceStates[approvalStatus]}`)
  }
  if (!approves && !opinion) refuseForm('请输入审批意见！')

  Object.assign(absence, {
    approvalStatus: approves ? '3' : '2',
    approvalOpinion: opinion,
    isRead: '0',
  })
  settle(world, kind, absence.id)
  inform(world, me, creator, 'notices', {
    category: '206',
    kind,
    id: absence.id,
    eventDesc: `${approves ? '审批通过' : '驳回'}了您的${word}`,
  })
}
