// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { AbsenceRecord } from '../../src/records/absence.ts'
import type { MessageCounts } from '../../src/records/message.ts'
import { settings } from '../../server/settings'
import { createSite } from '../../server/site'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/**
 * The end is 3,600,000 ms, one hour, after the beginning.
 */
const span = { beginDate: 1_800_000_000_000, endDate: 1_800_003_600_000 }
/** The twins: how each is saved, changed, read and listed. */
const leave = {
  desk: 'leave',
  save: 'POST leave/saveLeave',
  submit: 'POST leave/su/updateLeave',
  read: 'GET leave/getLeave',
  list: 'GET leave/listLeave/100/1',
  markRead: 'POST leave/haveLeave',
  remove: 'DELETE leave/deleteLeave',
  content: { ...span, type: 0, leaveReason: '回家', fellowWorkers: '1002' },
}
/**
 * Here the list is a POST and marking as read a GET, the reverse of leave. Keeping method and path
 * together lets one test run both.
 */
const trip = {
  desk: 'trip',
  save: 'POST busi/trip/create',
  submit: 'POST busi/trip/modify',
  read: 'GET busi/trip/getBusiTripById',
  list: 'POST busi/trip/query/100/1',
  markRead: 'GET busi/trip/updateReadFlag',
  remove: 'DELETE busi/trip/delete',
  content: {
    ...span,
    tripPlace: '宁波',
    tripCost: '80.5',
    tripReason: '拜访',
    fellowWorkers: '1002',
  },
}

/**
 * Decides through the form of the site, not through the app's interface. A redirect (303) means
 * the decision was taken and gives an empty string; otherwise the text of the page comes back, so
 * that a test can look for the reason.
 */
async function decide(account: string, desk: string, id: number, decision: string, opinion = '') {
  // The site is built anew for each decision, because server is replaced before every test.
  const answer = await createSite(server).request('/workflow', {
    method: 'POST',
    headers: {
      authorization: `Basic ${btoa(`${account}:${settings.demoPassword}`)}`,
      'sec-fetch-site': 'same-origin',
    },
    body: new URLSearchParams({ desk, id: String(id), decision, opinion }),
  })
  return answer.status === 303 ? '' : answer.text()
}

test.each([leave, trip])('$desk goes from the applicant to their leader and back', async one => {
  const listOf = async (account: string) =>
    (await ask<AbsenceRecord[]>(account, one.list)).data.map(({ id }) => id)
  // Joins the approval status and the reader's own flag: '31' is status 3, read. Any answer with a
  // status other than 0 counts as hidden. The id is set further down, so this can't be called
  // before the request has been saved.
  const state = async (account: string) => {
    const { status, data } = await ask<AbsenceRecord>(account, `${one.read}/${id}`)
    return status ? 'hidden' : data.approvalStatus + data.isRead
  }
  const newsFor = (account: string) =>
    server.world.inboxes
      .get(memberOf(account).id)!
      .notices.filter(({ resourceId }) => resourceId === id).length

  expect(await ask('car', one.save, one.content)).toMatchObject({ status: 0 })
  // Takes the first row as the request just saved, so the list has to put the newest first.
  const [id] = await listOf('car')
  for (const other of ['engineering', 'manager', 'admin']) {
    expect(await listOf(other)).not.toContain(id)
  }
  // Engineering is the fellow worker 1002 named in the content, and still doesn't see the request
  // before it is submitted.
  expect(await state('engineering')).toBe('hidden')

  const submitted = { ...one.content, id: String(id), approvalStatus: 1 }
  expect(await ask('engineering', one.submit, submitted)).toMatchObject({ status: 1 })
  expect(await ask('car', one.submit, submitted)).toMatchObject({ status: 0 })
  // Submitting twice is refused with a status of its own, and once submitted the request can't be
  // deleted by its applicant either.
  expect(await ask('car', one.submit, submitted)).toMatchObject({ status: 9999 })
  expect(await ask('car', `${one.remove}/${id}`)).toMatchObject({ status: 1 })
  // One notice each for the leader and the fellow worker: neither the attempt by engineering nor
  // the repeated one has added any.
  expect([newsFor('manager'), newsFor('engineering'), newsFor('wang.wei')]).toEqual([1, 1, 0])
  expect(await listOf('engineering')).toContain(id)
  expect(await state('wang.wei')).toBe('hidden')

  expect(await decide('car', one.desk, id, 'approve')).toContain('由其他人审批')
  // An opinion of blanks counts as none when refusing, whereas approving needs no opinion. The
  // refusal after the approval does carry one, so it fails because of the state alone.
  expect(await decide('manager', one.desk, id, 'refuse', ' ')).toContain('请输入审批意见')
  expect(await decide('manager', one.desk, id, 'approve')).toBe('')
  expect(await decide('manager', one.desk, id, 'refuse', '改期')).toContain('当前状态：已通过')

  // Whoever else reads it takes no news from the applicant.
  const isNews = async () =>
    (await ask<AbsenceRecord[]>('car', one.list)).data.find(row => row.id === id)!.isRead
  await ask('engineering', `${one.markRead}/${id}`)
  // The flag is kept per reader. Engineering has read it, while the applicant's own row still says
  // '0' until they mark it themselves.
  expect([await state('engineering'), await isNews(), newsFor('car')]).toEqual(['31', '0', 1])
  await ask('car', `${one.markRead}/${id}`)
  expect(await isNews()).toBe('1')

  expect(await ask('manager', `${one.remove}/${id}`)).toMatchObject({ status: 1 })
  expect(await ask('car', `${one.remove}/${id}`)).toMatchObject({ status: 0 })
  expect(await listOf('car')).not.toContain(id)
})

test('a request counts until it is decided about, whether or not it has been looked at', async () => {
  const { Leave, Evection } = server.world.absences
  // Counts straight from the kept records, afresh at each call, so that the server's figure is
  // compared with the state of the moment. The manager is 1003.
  const waiting = () =>
    [...Leave, ...Evection].filter(
      ({ approvalStatus, reviewId }) => approvalStatus === '1' && reviewId === 1003,
    )
  async function counted() {
    const { data } = await ask<MessageCounts[]>('manager', 'GET message/query/app/1/10/1')
    return data[0].systemMsgCategoryCount!.find(({ code }) => code === '206')!.count
  }
  // What the leader hears of their own requests is read.
  await ask('manager', 'POST message/updateBatchApp', { messageType: '206' })
  expect(waiting().length).toBeGreaterThan(9)
  expect(await counted()).toBe(waiting().length)
  // This path saves and submits in one step, so the manager's count has to grow at once.
  await ask('car', 'POST leave/su/saveLeave', leave.content)
  expect(await counted()).toBe(waiting().length)
  // The number is taken before the decision, since waiting would already give the smaller one
  // afterwards.
  const { length } = waiting()
  // The last record in Leave has to be one that waits for the manager, or the count wouldn't fall
  // by one.
  await decide('manager', 'leave', Leave.at(-1)!.id, 'approve')
  expect([waiting().length, await counted()]).toEqual([length - 1, length - 1])
})

test.each([
  [leave, { type: '' }],
  [leave, { type: 5 }],
  [leave, { leaveReason: ' ' }],
  [leave, { endDate: span.beginDate }],
  [trip, { tripCost: '-1' }],
  [trip, { tripPlace: '' }],
])('nothing is kept of $0.desk with $1', async (one, wrong) => {
  // The wrong field is spread last and replaces the good one, so each row fails for a single
  // reason. An end equal to the beginning is among them.
  expect(await ask('car', one.save, { ...one.content, ...wrong })).toMatchObject({ status: 400 })
})
