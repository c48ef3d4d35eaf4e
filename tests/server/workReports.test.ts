// @vitest-environment node
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { OrderRow } from '../../src/records/order.ts'
import type {
  CountedRecord,
  WorkReportCounters,
  WorkReportRecord,
} from '../../src/records/workReport.ts'
import { ask, memberOf, server, startServer } from './ask'

// Checks work reports in two respects: that their counters agree with the lists a reader can open
// behind them, and that a report passes properly from its author to their leader. listOf and
// newest read reports back through the API, while other checks look into the world and its
// inboxes. The last tests repeat the handling of dates with the server in several time zones. Each
// test starts with a new world, which it may change directly.
beforeEach(startServer)

const day = 86_400_000
/**
 * The span runs from midnight to the last full second of the day, in local time. setHours returns
 * a timestamp, so both ends are numbers.
 */
const today = {
  type: '1',
  beginDate: new Date().setHours(0, 0, 0, 0),
  endDate: new Date().setHours(23, 59, 59, 0),
  ifContainSubor: 'N',
}
const texts = { summary: '拜访&nbsp;客户<br>已签单', nextPlan: '催款', cc: '1002' }
const listOf = async (account: string, listType: string) =>
  (await ask<WorkReportRecord[]>(account, 'POST report/query/100/1', { listType })).data
/**
 * Relies on the list having the latest report first.
 */
const newest = async (account: string) => (await listOf(account, '1'))[0]

test.each([
  ['car', 'N'],
  ['engineering', 'N'],
  ['manager', 'N'],
  ['manager', 'Y'],
  ['admin', 'Y'],
])(
  'the counters of %s agree with the lists behind them (with their people: %s)',
  async (account, ifContainSubor) => {
    const { id } = memberOf(account)
    // Customers who are new in this time have orders, too.
    const [from, to] = [Date.now() - 60 * day, Date.now()]
    // The span is sent with the time of day still in it, while the lists below are asked for whole
    // days. The numbers agree only if the counters widen the span to whole days, too.
    const period = { type: '2', beginDate: from, endDate: to, ifContainSubor }
    const { data } = await ask<WorkReportCounters>(account, 'POST report/getDynamicData', period)

    const begin = new Date(from).setHours(0, 0, 0, 0)
    const end = new Date(to).setHours(23, 59, 59, 0)
    // The lists take 1 or 0 where the counters take Y or N.
    const isContain = Number(ifContainSubor === 'Y')
    const query = { startTime: begin, endTime: end, creator: id, isContain }
    const behind = async (path: string, recordType: number, operClass: string) => {
      const rows = await ask(account, `POST DynamicNote/${path}`, {
        ...query,
        recordType,
        operClass,
      })
      // These answers are the rows themselves, without an object around them that has data, hence
      // the cast.
      return (rows as unknown as CountedRecord[]).length
    }
    const orders = async (path: string) => {
      // The order lists call the same filter by other names: uid for the creator, and isHave for
      // including their people.
      const asked = { uid: id, beginDate: begin, endDate: end, isHave: isContain }
      const { data: rows } = await ask<OrderRow[]>(account, `POST order/${path}/1/0`, asked)
      // Neither purchases nor what is a draft, refused or cancelled.
      for (const { typeKey, statusKey } of rows) expect(typeKey + statusKey).toMatch(/^0[1356]$/)
      const { carOrders, orders } = server.world
      const sums = rows.map(row => {
        // The rate comes from the stored order, which may be in either list. A price of 1000 at a
        // rate of 7 adds 7000 to the sum.
        const { exchangeRate } = [...carOrders, ...orders].find(one => one.id === row.id)!
        return Number(row.priceAndCost) * Number(exchangeRate)
      })
      return sums.reduce((sum, one) => sum + one, 0)
    }
    // An amount may come as text with separators: 12,345.60 becomes 12345.6.
    const inYuan = (text: number | string) => Number(String(text).replaceAll(',', ''))
    expect(data.callRecord).toBe(await behind('getDynamic', 2, ''))
    expect(data.visitSign).toBe(await behind('getDynamic', 3, ''))
    expect(data.customerVisit).toBe(await behind('getConsumerVisitOrOrderRecord', 0, 'a'))
    expect(data.newCustomers).toBe(await behind('getDynamic', 0, '0'))
    // With a precision of 0, a difference of less than half a yuan is allowed for rounding.
    expect(inYuan(data.orderAmount)).toBeCloseTo(await orders('reportOrderAmountList'), 0)
    expect(inYuan(data.customerOrderAmount)).toBeCloseTo(
      await orders('reportAddCusOrderAmountList'),
      0,
    )
    // Counters and lists would agree as well if both were empty, so there has to be something to
    // count.
    expect(data.newCustomers).toBeGreaterThan(0)
    // Alone, the manager only buys.
    const isSeller = account !== 'manager' || ifContainSubor === 'Y'
    // Sellers also have orders from older customers, so their whole amount must exceed that of new
    // customers. This shows that the two counters differ in what they take in.
    expect(inYuan(data.orderAmount) > inYuan(data.customerOrderAmount)).toBe(isSeller)
  },
)

test('what an author has counted is there for their leader, too, though others have the customer by now', async () => {
  const { customers, notes } = server.world
  const call = notes.find(({ creator, recordType }) => creator === 1001 && recordType === 2)!
  const query = { startTime: 0, endTime: Date.now(), creator: 1001, recordType: 2 }
  const counted = async (account: string) => {
    const rows = await ask(account, 'POST DynamicNote/getDynamic', query)
    return (rows as unknown as CountedRecord[]).length
  }
  const before = await counted('car')
  // The customer moves to another owner and another pool after the call was noted. The note still
  // has its creator, and that is what has to count.
  Object.assign(
    customers.find(({ id }) => id === call.of)!,
    { ownerId: 1002, poolId: 502 },
  )
  // Both are compared with what the author saw before the move, so neither of them may lose a
  // record.
  expect([await counted('car'), await counted('manager')]).toEqual([before, before])
})

test('a new customer is listed under whoever has entered it, though others have it by now', async () => {
  const customer = server.world.customers.find(({ creator }) => creator === 1001)!
  // The owner's name changes along with the id, so a text that still names the creator can't have
  // been made from the owner.
  Object.assign(customer, { ownerId: 1002, ownerName: '林静', createTime: Date.now() })
  const query = { startTime: 0, endTime: Date.now(), creator: 1001, recordType: 0, operClass: '0' }
  const rows = (await ask('car', 'POST DynamicNote/getDynamic', query)) as unknown
  expect((rows as CountedRecord[]).find(({ id }) => id === customer.id)).toMatchObject({
    creator: 1001,
    operContent: `陈晓 新建了客户 ${customer.fullName}`,
  })
})

test('a new customer counts until it is given back to the pool or deleted', async () => {
  const counted = async () => (await ask('car', 'POST customer/custnum', today)).data
  const [one, other] = server.world.customers.filter(
    ({ ownerId, pooled }) => ownerId === 1001 && !pooled,
  )
  // Both customers become new today, whatever their age in the demo, and are therefore in the
  // count before the change.
  one.createTime = other.createTime = Date.now()
  const before = Number(await counted())
  one.pooled = true
  other.delFlag = '1'
  // Each customer leaves the count for a reason of its own, one by the pool and one by deletion,
  // so exactly two are missing.
  expect(await counted()).toBe(before - 2)
})

test('a report goes from its author to their leader, and each of them hears of it', async () => {
  // These are values the server has to work out for itself. The draft below must not have 99
  // calls, and its reviewer is the leader although 1004 was sent.
  const counted = { orderAmount: '99', callRecord: 99, reviewId: 1004, lastPlan: '' }
  const sent = { ...today, ...texts, ...counted, applyStatus: 0 }
  expect(await ask('car', 'POST report/create', sent)).toMatchObject({ status: 0 })
  const { id, ...draft } = await newest('car')
  // What the app has counted a while ago isn't taken.
  expect(draft).toMatchObject({ ifDraft: true, typeName: '日报', reviewName: '周建国' })
  expect(draft.callRecord).not.toBe(99)
  const read = (account: string) => ask<WorkReportRecord>(account, `GET report/getReportById/${id}`)
  // A draft is hidden even from the leader who will review it.
  expect((await read('manager')).status).toBe(9999)

  // True as long as an entry about this report is open in the inbox. An entry that is done stays
  // there with its status set, so its presence alone would prove nothing.
  const waiting = (account: string) =>
    server.world.inboxes
      .get(memberOf(account).id)!
      .pending.some(({ resourceId, status }) => resourceId === id && !status)
  const change = { ...sent, id, summary: '改了', applyStatus: 1 }
  // The same change is sent three times: the leader may not make it, the author may and thereby
  // submits the report, and after that the report is closed to the author as well.
  expect(await ask('manager', 'POST report/modify', change)).toMatchObject({ status: 1 })
  expect(await ask('car', 'POST report/modify', change)).toMatchObject({ status: 0 })
  expect(await ask('car', 'POST report/modify', change)).toMatchObject({ status: 1 })
  expect(waiting('manager')).toBe(true)
  expect((await listOf('engineering', '3'))[0]).toMatchObject({ id, applyStatus: '1' })

  expect(await ask('car', `GET report/recall/${id}`)).toMatchObject({ status: 0 })
  // The recall takes the report back from the leader in both places, the inbox and the list.
  expect(waiting('manager')).toBe(false)
  expect((await listOf('manager', '2')).some(row => row.id === id)).toBe(false)

  // A recalled report can be changed and submitted again, which the reviews below need.
  await ask('car', 'POST report/modify', change)
  const review = { id, reviewOpinion: '好' }
  // The two refusals come before the leader's review. Afterwards they would prove nothing, as the
  // report would no longer be waiting for anyone.
  expect(await ask('engineering', 'POST report/review', review)).toMatchObject({ status: 1 })
  expect(await ask('admin', 'POST report/review', review)).toMatchObject({ status: 1 })
  expect(await ask('manager', 'POST report/review', review)).toMatchObject({ status: 0 })
  expect((await read('car')).data).toMatchObject({ applyStatus: '2', reviewOpinion: '好' })
  expect(server.world.inboxes.get(1001)!.notices[0]).toMatchObject({
    resourceId: id,
    status: false,
  })
  // Once reviewed, a report can be neither recalled nor deleted by its author.
  for (const request of [`GET report/recall/${id}`, `DELETE report/delete/${id}`]) {
    expect(await ask('car', request)).toMatchObject({ status: 1 })
  }
})

// The first summary consists of a space entity and a line break alone, so it counts as empty
// although the string is not. In the long texts, 1001 characters are too many.
test.each([
  ['without a summary', { summary: '&nbsp;<br>' }],
  ['that is too long', { summary: 'x'.repeat(1001) }],
  ['whose plan is too long', { nextPlan: 'x'.repeat(1001) }],
  ['about no day', { beginDate: '' }],
  ['of no type', { type: '3' }],
])('a report %s is refused', async (_, wrong) => {
  const { length } = server.world.workReports
  // The wrong value is spread last, so that it replaces the good one.
  const sent = { ...today, ...texts, applyStatus: 1, ...wrong }
  expect(await ask('car', 'POST report/create', sent)).toMatchObject({ status: 400 })
  expect(server.world.workReports).toHaveLength(length)
})

test('the next report shows what was planned in the last one that was submitted', async () => {
  // A positive ago lies ahead, so 1 asks about a report that begins tomorrow. hoursWest gives the
  // hour at which the day begins: midnight on a phone one hour to the west is 01:00 here.
  const planned = async (ago: number, hoursWest = 0) => {
    const beginDate = new Date(Date.now() + ago * day).setHours(hoursWest, 0, 0, 0)
    const span = { ...today, beginDate, endDate: beginDate }
    return (await ask<WorkReportCounters>('car', 'POST report/getDynamicData', span)).data.lastPlan
  }
  await ask('car', 'POST report/create', { ...today, ...texts, applyStatus: 1 })
  // This draft is written later, but its plan must not be shown.
  await ask('car', 'POST report/create', { ...today, ...texts, nextPlan: '草稿', applyStatus: 0 })
  expect(await planned(1)).toBe('催款')
  // A plan is for a later day, so a report about today doesn't show the one made today. This also
  // holds if its day begins at 01:00, which is after the beginning of the stored one.
  expect(await planned(0)).not.toBe('催款')
  expect(await planned(0, 1)).not.toBe('催款')
})

describe('a server in another time zone', () => {
  afterEach(() => {
    vi.unstubAllEnvs()
    vi.useRealTimers()
  })

  test.each(['UTC', 'America/New_York', 'Asia/Shanghai'])(
    'in %s keeps the days of the phone',
    async zone => {
      vi.stubEnv('TZ', zone)
      // Makes sure that the zone has really changed. Otherwise the cases could all pass in the
      // zone of the machine.
      expect(new Date(0).toLocaleString('en', { timeZoneName: 'long' })).toContain(
        { UTC: 'Universal', 'America/New_York': 'Eastern', 'Asia/Shanghai': 'China' }[zone],
      )
      // In Shanghai, Monday the 28th has just begun.
      vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-28T00:10+08:00') })
      // The server of beforeEach was started with the real date and zone, so another one is
      // started under those of this case.
      startServer()
      // This moment is 16:00 on the 27th in UTC and 11:00 on the 27th in New York. Days formatted
      // in the server's own zone would therefore be one too early.
      const beginDate = Date.parse('2026-12-28T00:00+08:00')
      const endDate = Date.parse('2027-01-03T23:59:59+08:00')
      const sent = { ...texts, type: '2', beginDate, endDate, applyStatus: 0 }
      await ask('car', 'POST report/create', sent)
      const { id } = await newest('car')
      // Sends the same dates once more, as saving again must not shift them.
      await ask('car', 'POST report/modify', { ...sent, id })
      expect(await newest('car')).toMatchObject({
        beginDate,
        endDate,
        beginTimeStr: '【2026-12-28】',
        endTimeStr: '【2027-01-03】',
      })

      // A visit may not be later than today. In UTC and New York it is still the 27th, so this
      // draft is accepted only if today is reckoned as in Shanghai.
      const visit = { isSubmit: 0, visitDate: '2026-12-28' }
      expect(await ask('car', 'POST visit/create', visit)).toMatchObject({ status: 0 })
    },
  )
})
