// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { ScheduleRecord } from '../../src/records/schedule.ts'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/**
 * Months count from 0, so 4 is May, and the hour is in local time.
 */
const at = (day: number, hour: number) => new Date(2031, 4, day, hour).getTime()
/**
 * This runs from 22:00 on 5 May to midnight at the start of 7 May, so it touches the 5th and the
 * 6th but not the 7th. It invites engineering (1002) and the manager (1003), and '1' in
 * ifSyncSchedule shares it with them.
 */
const entry = {
  title: '样件评审',
  site: '',
  locationLongitude: '',
  locationLatitude: '',
  beginTime: at(5, 22),
  endTime: at(7, 0),
  remindType: '4',
  participant: '1002,1003',
  ifSyncSchedule: '1',
  description: '',
}
async function create(changes = {}) {
  expect(await ask('car', 'POST schedule/create', { ...entry, ...changes })).toMatchObject({
    status: 0,
  })
  // The id is read from the last kept entry, which relies on the server appending new ones.
  return server.world.schedule.at(-1)!.id
}
const noticesOf = (account: string, id: number) =>
  server.world.inboxes.get(memberOf(account).id)!.notices.filter(one => one.resourceId === id)

test('an entry stands in the schedules of its owner and, if it is shared, of those who are invited', async () => {
  const month = { beginTime: at(1, 0), endTime: at(31, 23) }
  const daysOf = async (account: string) =>
    Object.keys((await ask<object>(account, 'POST schedule/app/getDataDays', month)).data)
  const found = async (account: string) => {
    const { data } = await ask<Record<string, ScheduleRecord[]>>(
      account,
      'POST schedule/app/query',
      { title: '样件评审' },
    )
    // The reply groups entries under keys, so the groups are flattened before counting. An entry
    // that spans two days must still be found once.
    return Object.values(data).flat().length
  }
  const id = await create()
  expect(await daysOf('car')).toEqual(['2031-05-05', '2031-05-06'])
  expect(await daysOf('engineering')).toEqual(['2031-05-05', '2031-05-06'])
  expect(await daysOf('admin')).toEqual([])
  expect([await found('car'), await found('manager'), await found('admin')]).toEqual([1, 1, 0])

  // Unsharing takes the entry out of the participants' calendars, yet they can still open it by
  // its id, as the next request shows.
  await ask('car', 'POST schedule/modify', { ...entry, id, ifSyncSchedule: '0' })
  expect(await daysOf('engineering')).toEqual([])
  const { data } = await ask<ScheduleRecord>('engineering', `GET schedule/getScheduleById/${id}`)
  expect(data).toMatchObject({ remindName: '提前1小时', participantName: '林静,周建国' })
})

test('only the owner changes an entry, and whoever joins is invited once', async () => {
  const id = await create({ participant: '1002' })
  // 1004 is named twice on purpose: the list of participants and the notices must each show that
  // person once.
  const people = { id, participant: '1002,1004,1004' }
  const attempts = [
    ['POST schedule/modify', { ...entry, id }],
    ['POST schedule/modifyParticipant', people],
    [`DELETE schedule/delete/${id}`],
  ] as const
  // Engineering is invited and may read the entry, but each way of changing it must fail. The
  // owner makes the same change of participants successfully afterwards.
  for (const [request, body] of attempts) {
    expect(await ask('engineering', request, body)).toMatchObject({ status: 1 })
  }
  expect(await ask('admin', `GET schedule/getScheduleById/${id}`)).toMatchObject({ status: 1 })

  expect(await ask('car', 'POST schedule/modifyParticipant', people)).toMatchObject({ status: 0 })
  const { data } = await ask('admin', `GET schedule/findParticipantInfo/${id}`)
  expect(data).toMatchObject([{ name: '林静' }, { name: '赵敏', deptName: '华东材料贸易' }])
  // Engineering was invited when the entry was created, so changing the participants must not send
  // a second invitation.
  expect(noticesOf('engineering', id)).toHaveLength(1)
  expect(noticesOf('admin', id)).toMatchObject([{ status: false, resourceCode: '6' }])
  await ask('admin', `GET schedule/haveRead/${id}`)
  expect(noticesOf('admin', id)).toMatchObject([{ status: true }])
})

test('participants hear when an entry is moved or cancelled, but not of another text', async () => {
  const id = await create({ participant: '1001,1002' })
  const heard = () => noticesOf('engineering', id).map(({ eventDesc }) => eventDesc)
  await ask('car', 'POST schedule/modify', { ...entry, id, description: '带上样件' })
  expect(heard()).toEqual(['邀请您参加日程“样件评审”'])
  // Only the start moves, from 22:00 to 20:00, which is enough to send a notice; the new
  // description before it sent none.
  await ask('car', 'POST schedule/modify', { ...entry, id, beginTime: at(5, 20) })
  await ask('car', `DELETE schedule/delete/${id}`)
  // Notices stand newest first, so the cancellation comes before the change. The owner, who caused
  // both, hears nothing.
  expect(heard().slice(0, 2)).toEqual(['取消了日程“样件评审”', '更改了日程“样件评审”的时间或地点'])
  expect(noticesOf('car', id)).toEqual([])
})

test('whoever is no longer invited hears of it', async () => {
  const id = await create({ participant: '1002,1004' })
  await ask('car', 'POST schedule/modifyParticipant', { id, participant: '1004' })
  expect(noticesOf('engineering', id)[0]).toMatchObject({
    eventDesc: '取消了您参加日程“样件评审”的邀请',
  })
  expect(noticesOf('admin', id)).toHaveLength(1)
})

test('whoever opens the notice of a deleted entry reads that it is gone', async () => {
  const id = await create()
  await ask('car', `DELETE schedule/delete/${id}`)
  // Deletion keeps the record and marks it, so an old notice still leads to an answer with status
  // 0. Changing the entry is refused all the same.
  expect(await ask('engineering', `GET schedule/getScheduleById/${id}`)).toMatchObject({
    status: 0,
    data: { delFlag: '1', delFlagName: '该日程已被删除' },
  })
  expect(await ask('car', 'POST schedule/modify', { ...entry, id })).toMatchObject({ status: 9999 })
})

// Each row spoils one field. 'length' is a property that arrays and functions have by nature, so a
// careless lookup would take it for a known reminder; in the last row one unknown person is enough
// to refuse the entry.
test.each([
  ['without a title', { title: ' ' }],
  ['that ends before it begins', { endTime: at(5, 21) }],
  ['with a reminder that does not exist', { remindType: 'length' }],
  ['with somebody whom nobody knows', { participant: '1002,7' }],
])('an entry %s is refused', async (_, wrong) => {
  const { length } = server.world.schedule
  const { status } = await ask('car', 'POST schedule/create', { ...entry, ...wrong })
  expect(status).not.toBe(0)
  expect(server.world.schedule).toHaveLength(length)
})

test('every demo account finds invitations that lead to entries, one of them deleted', () => {
  for (const account of ['car', 'engineering', 'manager', 'admin']) {
    const { notices } = server.world.inboxes.get(memberOf(account).id)!
    const invitations = notices.filter(({ category }) => category === '205')
    // An invitation whose entry is not kept at all yields undefined here, and reading its delFlag
    // below then fails the test.
    const entries = invitations.map(({ resourceId }) =>
      server.world.schedule.find(({ id }) => id === resourceId)!,
    )
    expect(new Set(notices.map(({ id }) => id)).size).toBe(notices.length)
    // Comparing sets demands both kinds for each account, at least one live entry and one deleted.
    expect(new Set(entries.map(({ delFlag }) => delFlag))).toEqual(new Set(['0', '1']))
  }
})
