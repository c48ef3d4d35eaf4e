/*
 * Supplies the leave side of the Absence contract: server calls, readings of a row, and the form
 * with its checks. The form speaks of type and reason where the record has typeCode and
 * leaveReason; fieldsOf translates one way and request the other. Both problem and request take
 * their times from commonOf, so the times compared are the ones sent.
 */
import { received } from '@/core/handOff'
import { path } from '@/core/request'
import { blank, firstProblem, hasEmoji, noEmoji } from '@/parts/form/forms'
import { leaveTypes, type LeaveRecord } from '@/records/absence'
import { commonOf, isDecided, type Absence } from './absence'

export const leave: Absence<LeaveRecord> = {
  kind: 'Leave',
  word: '请假',
  addPage: 'Leave/AddLeave',
  editPage: 'Leave/EditLeave',

  size: 15,
  // The 15 in the address repeats size, so the two have to change together.
  list: page => ['GET', `/leave/listLeave/15/${page}`],
  read: id => ['GET', path`leave/getLeave/${id}`],
  remove: id => ['DELETE', path`/leave/deleteLeave/${id}`],
  removed: '删除成功！',
  markRead: id => ['POST', path`leave/haveLeave/${id}`, {}],
  waitsForMark: true,

  // The record doesn't tell the applicant's id.
  isMine: ({ creatorName }) => creatorName === received('userName'),
  stateOf: ({ approvalName }) => approvalName,
  appliedAt: ({ createTime }) => createTime,
  tellsApprover: isDecided,
  factsBefore: ({ type }) => [['请假类型', type]],
  factsAfter: ({ leaveReason }) => [['请假事由', leaveReason]],

  rowBefore: {
    label: '请假类型',
    field: 'type',
    star: true,
    kind: 'choice',
    choices: leaveTypes.map((desc, code) => ({ code, desc })),
  },
  rowsAfter: [],
  // The choices are numbered by their index, so the first type has the code 0; ?? keeps that 0
  // where || would turn it into an empty choice.
  fieldsOf: row => ({ type: row?.typeCode ?? '', reason: row?.leaveReason ?? '' }),
  problem(form) {
    const { type, reason } = form
    const { beginDate, endDate } = commonOf(form)
    return firstProblem([
      [blank(type), '请选择请假类型'],
      [blank(form.beginDate), '请选择请假开始时间'],
      [blank(form.endDate), '请选择请假结束时间'],
      [beginDate > endDate, '开始时间应小于结束时间'],
      [beginDate === endDate, '开始时间不能等于结束时间'],
      [blank(reason), '请输入请假事由'],
      [hasEmoji(reason.trim()), noEmoji],
      [reason.trim().length > 500, '请假事由不能超过500字'],
    ])
  },
  // The address depends on two things: id chooses updateLeave over saveLeave, and submitting puts
  // su/ in front. Submitting a stored draft therefore posts to leave/su/updateLeave, while saving
  // a new one posts to leave/saveLeave.
  request: (form, isSubmit, id) => [
    'POST',
    `leave/${isSubmit ? 'su/' : ''}${id ? 'updateLeave' : 'saveLeave'}`,
    { id, ...commonOf(form), type: form.type, leaveReason: form.reason },
  ],
  sending: '',
}
