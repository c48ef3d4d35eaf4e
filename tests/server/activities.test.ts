// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { ListedActivity } from '../../src/records/activity.ts'
import { ask, server, startServer } from './ask'

beforeEach(startServer)

const day = 86_400_000
const list = async (query: object, account = 'car') =>
  (await ask<ListedActivity[]>(account, 'POST DynamicNote/list/1000/1', query)).data
/** A call about a customer of the salesperson for car material. */
const call = () =>
  server.world.notes.find(
    note => note.recordType === 2 && note.kind === 'Customer' && note.of === 2001,
  )!

// The last column is how many days ago the wanted record was made; NaN stands for the fixed day in
// 2020.
test.each([
  ['today', { timeType: 1 }, 0],
  ['yesterday', { timeType: 2 }, 1],
  ['days of one’s own', { timeType: '0', beginDate: '2020-02-01', endDate: '2020-02-01' }, NaN],
])('the list finds the records of %s alone', async (_, query, ago) => {
  const wanted = call()
  // 23:00 on the last day asked for: the end date has to include its whole day.
  const time = Number.isNaN(ago) ? new Date(2020, 1, 1, 23).getTime() : Date.now() - ago * day
  // Moves every record 400 days back, out of reach of all three periods. The wanted one gets its
  // time afterwards, or it would be lost with the rest.
  for (const note of server.world.notes) note.createTime = Date.now() - 400 * day
  wanted.createTime = time
  expect((await list(query)).map(({ id }) => id)).toEqual([wanted.id])
})

test('the list is narrowed by people, partners and kinds together', async () => {
  // The second kind comes with no ids and must add no rows, rather than all of its kind.
  const customers = [
    { operClass: '0', operIds: [2001] },
    { operClass: 'J', operIds: [] },
  ]
  const found = await list({ operResources: customers, creators: [1001], recordTypes: [2] })
  // Without this the loop would pass on an empty list.
  expect(found.length).toBeGreaterThan(0)
  for (const row of found) {
    expect(row).toMatchObject({ operClass: '0', operId: 2001, creator: 1001, recordType: 2 })
  }
})

test('an outsider neither finds, reads nor answers an activity', async () => {
  const { id, creator } = call()
  const period = { creator, recordType: '2', startTime: '0', endTime: String(Date.now()) }
  // This request answers a bare list, without status and data, hence the cast. Anything that isn't
  // a list counts as not seen.
  const counted = async (account: string) => {
    const rows = (await ask(account, 'POST DynamicNote/getDynamic', period)) as unknown
    return Array.isArray(rows) && rows.some((row: ListedActivity) => row.id === id)
  }
  // Four ways to the same record: list, detail, reply and count. The manager's pass really saves a
  // reply, which is looked up below.
  const sees = async (account: string) => [
    (await list({}, account)).some(row => row.id === id),
    (await ask(account, `GET DynamicNote/${id}`)).status === 0,
    (await ask(account, 'POST dynamicReply/saveReply', { dyId: id, replyContent: '好' })).status ===
      0,
    await counted(account),
  ]
  expect(await sees('engineering')).toEqual([false, false, false, false])
  expect(await sees('manager')).toEqual([true, true, true, true])
  expect(call().reply!.at(-1)).toMatchObject({ replyName: '周建国', replyContent: '好' })
})

test('whoever may delete any activity deletes those of others', async () => {
  const { id } = call()
  expect((await ask('manager', 'POST DynamicNote/Del', { nId: id })).status).not.toBe(0)
  expect((await ask('admin', 'POST DynamicNote/Del', { nId: id })).status).toBe(0)
  // Deleting marks the record, which can still be read afterwards.
  expect((await ask('car', `GET DynamicNote/${id}`)).data).toMatchObject({ delFlag: '1' })
})
