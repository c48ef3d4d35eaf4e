/*
 * Supplies the business trip side of the Absence contract, with a place and a budget that leave
 * has no use for. A row becomes form fields through fieldsOf, problem checks them, and request
 * turns them back into the record's tripPlace, tripCost and tripReason. Draft and submission share
 * one address and differ in approvalStatus alone.
 */
import { path } from '@/core/request'
import { isMe } from '@/core/rights'
import { blank, firstProblem, hasEmoji, noEmoji } from '@/parts/form/forms'
import { isTripCost, type TripRecord } from '@/records/absence'
import { commonOf, isWaiting, type Absence } from './absence'

export const trip: Absence<TripRecord> = {
  kind: 'Evection',
  word: '出差',
  addPage: 'Evection/AddEvection',
  editPage: 'Evection/EitdEvection',

  size: 10,
  // The 10 in the address repeats size; change both or neither.
  list: page => ['POST', `busi/trip/query/10/${page}`, {}],
  read: id => ['GET', path`busi/trip/getBusiTripById/${id}`],
  remove: id => ['DELETE', path`busi/trip/delete/${id}`],
  markRead: id => ['GET', path`busi/trip/updateReadFlag/${id}`],
  waitsForMark: false,

  isMine: ({ creator }) => isMe(creator),
  stateOf: ({ approverStatusName }) => approverStatusName,
  listStates: { 0: '草稿', 1: '未审批' },
  appliedAt: ({ applyDate }) => applyDate,
  // Looser than the rule for leave: a draft, with status 0, passes here as well, and only status 1
  // does not.
  tellsApprover: row => !isWaiting(row),
  factsBefore: ({ tripPlace }) => [['出差地点', tripPlace]],
  factsAfter: ({ tripCost, tripReason }) => [
    ['费用预算（元）', tripCost],
    ['出差事由', tripReason],
  ],

  rowBefore: { label: '出差地点', field: 'place', star: true },
  rowsAfter: [{ label: '费用预算（元）', field: 'cost', star: true, inputmode: 'decimal' }],
  fieldsOf: row => ({
    place: row?.tripPlace ?? '',
    cost: row?.tripCost ?? '',
    reason: row?.tripReason ?? '',
  }),
  problem(form) {
    // AbsenceForm marks place and cost as optional, and all the conditions below are worked out
    // before firstProblem is called, so without these defaults trim would throw on a missing
    // value.
    const { place = '', cost = '', reason } = form
    const { beginDate, endDate } = commonOf(form)
    return firstProblem([
      [blank(place), '请输入出差地点'],
      [place.trim().length > 32, '出差地点不能超过32个字符'],
      [hasEmoji(place), `出差地点${noEmoji}`],
      [blank(form.beginDate), '请选择开始时间'],
      [blank(form.endDate), '请选择结束时间'],
      [endDate < beginDate, '结束时间不能小于开始时间'],
      [endDate === beginDate, '开始时间不能等于结束时间'],
      [blank(cost), '请输入费用预算'],
      [!isTripCost(cost.trim()), '费用预算为10位整数，3位小数'],
      [blank(reason), '请输入出差事由'],
      [reason.trim().length > 500, '出差事由不能超过500字'],
      [hasEmoji(reason), `出差事由${noEmoji}`],
    ])
  },
  // The reason is taken out to be sent as tripReason and put back only because commonOf expects a
  // whole AbsenceForm; commonOf itself passes on just the times and the fellow workers. Place and
  // cost must be present by now, since trim throws on undefined. The statuses 1 and 0 are those
  // that isWaiting and isDraft look for.
  request: ({ place, cost, reason, ...form }, isSubmit, id) => [
    'POST',
    `busi/trip/${id ? 'modify' : 'create'}`,
    {
      id,
      ...commonOf({ ...form, reason }),
      tripPlace: place!.trim(),
      tripCost: cost!.trim(),
      tripReason: reason,
      approvalStatus: isSubmit ? 1 : 0,
    },
  ],
  sending: '提交中...',
}
