// @vitest-environment node
import { expect, test } from 'vitest'
import type { MessageRecord } from '../../src/records/message'
import { ask, server, startServer } from './ask'

// Indexes the records by letter and id, then holds the pending messages and notices of the inboxes
// against them. A submission must name the owner of its record and have an empty status exactly
// while the record waits; an approval must belong to an approved record.
test('the messages of the demo agree with the records that they open', () => {
  startServer()
  const { customers, suppliers, carOrders, orders, products, trialMolds, inboxes } = server.world
  /** By letter and id: whose the record is, whether it waits for its approval, and whether it has it. */
  const records = new Map<string, { owner: number; waits: boolean; isApproved?: boolean }>()
  // Products and trial molds leave out isApproved, which stores undefined, so an approval notice
  // about one of them would fail the test.
  const add = (letter: string, id: number, owner: number, waits: boolean, isApproved?: boolean) =>
    records.set(letter + id, { owner, waits, isApproved })
  for (const one of customers) {
    add('0', one.id, one.ownerId, one.approvalStatus === '2', one.approvalStatus === '4')
  }
  for (const one of suppliers) {
    add('J', one.id, one.ownerId, one.approvalStatus === '2', one.approvalStatus === '4')
  }
  for (const { id, ownerId, statusKey } of carOrders) {
    // A substring test: '1', '5' and '6' wait, '3' is approved, and a status such as '0' is
    // neither.
    add('X', id, ownerId, '156'.includes(statusKey), statusKey === '3')
  }
  for (const { id, ownerId, statusKey } of orders) {
    add('4', id, ownerId, '156'.includes(statusKey), statusKey === '3')
  }
  for (const { id, ownerId, audited } of products) add('E', id, ownerId, audited === '0')
  for (const { id, proposer, status } of trialMolds) add('V', id, proposer, status === '待审阅')

  const told = new Set<string>()
  const messages = [...inboxes.values()].flatMap(({ pending, notices }) => [...pending, ...notices])
  for (const { creatorName, eventDesc, resourceCode, resourceId, status } of messages) {
    const record = records.get(resourceCode + resourceId)
    // Other wordings give null here, so deed is undefined and the message is skipped.
    const [deed] = /^(提交了|审批通过了)/.exec(eventDesc) ?? []
    if (!record || !deed) continue
    told.add(deed + resourceCode)
    if (deed === '审批通过了') {
      expect(record.isApproved, eventDesc).toBe(true)
    } else {
      const { name } = server.world.staff.find(({ id }) => id === record.owner)!
      expect([creatorName, !status], eventDesc).toEqual([name, record.waits])
    }
  }
  // Guards against a loop that skipped too much. Six letters can be submitted, but only four
  // approved without failing above, so 10 means that each possible pair has occurred.
  expect(told.size).toBe(10)
})

test('a reminder names customers who have neither ordered nor been visited for as long as it says', () => {
  startServer()
  const { carOrders, orders, visitReports, inboxes } = server.world
  const lastTimes = {
    下单: [...carOrders, ...orders].map(one => [one.customerId, one.createTime] as const),
    拜访: visitReports.map(one => [one.customId, one.visitDate] as const),
  }
  const told = new Set<string>()
  for (const { eventDesc, customers = [] } of [...inboxes.values()].flatMap(one => one.reminders)) {
    // A reminder in other words gives null, and taking it apart then stops the test with an error.
    const [, count, days, deed] = /有(\d+)个客户超过(\d+)天未(下单|拜访)/.exec(eventDesc)!
    told.add(deed)
    expect(customers).toHaveLength(Number(count))
    // For 30 days this is 30 × 86,400,000 = 2,592,000,000 ms before now.
    const latest = Date.now() - Number(days) * 86_400_000
    const recent = lastTimes[deed as keyof typeof lastTimes].filter(([, time]) => time! > latest)
    expect(
      recent.filter(([id]) => customers.includes(id!)),
      eventDesc,
    ).toEqual([])
  }
  expect(told.size).toBe(2)
})

test('a notice about a customer leads to it in the pool, and to its detail once it is claimed', async () => {
  startServer()
  const ofCustomers = 'GET message/querySystem/app/201/100/1'
  const { data: notices } = await ask<MessageRecord[]>('car', ofCustomers)
  const { resourceId, id } = notices.find(({ resourceCode }) => resourceCode === 'S')!
  expect(await ask('car', `PUT custocean/receive/${resourceId}`)).toMatchObject({ status: 0 })
  const { data } = await ask<MessageRecord[]>('car', ofCustomers)
  // Finds the same notice by its id: its letter has gone from S to 0 through the claim alone.
  expect(data.find(notice => notice.id === id)).toMatchObject({ resourceCode: '0' })
})
