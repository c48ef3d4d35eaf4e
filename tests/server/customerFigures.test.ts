// @vitest-environment node
import { beforeEach, describe, expect, test } from 'vitest'
import type {
  PersonCount,
  StageCount,
  TypeCounts,
  VisitCounts,
  VisitedCustomerRow,
  VisitedCounts,
} from '../../src/records/customerFigures'
import type { Customer, VisitReport } from '../../server/kept'
import { daysAgo, dayText } from '../../server/time'
import { ask, server, startServer } from './ask'

beforeEach(startServer)

const figureFor = async <Data>(account: string, figure: string, query: object) =>
  (await ask<Data>(account, `POST /customer/statistics/${figure}`, query)).data
/**
 * The length of the answer is compared with the figures, so it has to hold the whole list and not
 * a page of it.
 */
const listFor = async <Row = unknown>(account: string, list: string, query: object) =>
  (await ask<Row[]>(account, `POST /${list}/0/1`, query)).data

/**
 * Adds up visits, not rows: a customer visited twice is one row with visitTimes 2. No rows give 0.
 */
const visitsIn = (rows: VisitedCustomerRow[]) =>
  rows.reduce((sum, { visitTimes }) => sum + visitTimes, 0)

// Runs over the server's sample data. The accounts see different shares of it, and for each of
// them a figure has to agree with the list that opens behind it.
describe.each(['engineering', 'manager', 'admin'])('what %s sees', account => {
  const figure = <Data>(name: string, query: object) => figureFor<Data>(account, name, query)
  const length = async (list: string, query: object) => (await listFor(account, list, query)).length
  const visited = (query: object) =>
    listFor<VisitedCustomerRow>(account, 'customer/visitCustomList', query)

  test.each(['1', '2'])('in span %s, each figure is what its list holds', async timeSearchType => {
    const span = { deptPath: '', timeSearchType }
    const won = await figure<TypeCounts>('allNum', span)
    // In the figures fNum belongs to custType 1 and mNum to custType 0, here and in the checks
    // below.
    expect(won.fNum).toBe(await length('customer/developList', { ...span, custType: 1 }))
    expect(won.mNum).toBe(await length('customer/developList', { ...span, custType: 0 }))
    const ranking = await figure<PersonCount[]>('ranking/10/1', span)
    // Everyone in the ranking has to have as many customers as the list narrowed to them holds.
    for (const { ownerId: salesMan, nums } of ranking) {
      expect(nums).toBe(await length('customer/developList', { ...span, salesMan }))
    }

    const customers = { ...span, searchType: 2, developStatus: '' }
    const toDevelop = await figure<TypeCounts>('visitToBeDevelops', span)
    expect(toDevelop.fNum).toBe((await visited({ ...customers, custType: 1 })).length)
    expect(toDevelop.mNum).toBe((await visited({ ...customers, custType: 0 })).length)
    const [busiest] = await figure<PersonCount[]>('countRank/10/1', span)
    // With searchType 2 the rows are counted, as customers; with 3, further down, their visits are
    // added up.
    const ofBusiest = await visited({ ...span, searchType: 2, salesMan: busiest.ownerId })
    expect(busiest.nums).toBe(ofBusiest.length)

    const visits = await figure<VisitCounts>('visitAllNums', span)
    // Each row pairs a figure with the custType and developStatus that should lead to the same
    // visits.
    for (const [count, custType, developStatus] of [
      [visits.fNum, 1, 0],
      [visits.mNum, 0, 0],
      [visits.developedfNum, 1, 1],
      [visits.developedmNum, 0, 1],
    ]) {
      const rows = await visited({ ...span, searchType: 3, custType, developStatus })
      expect(visitsIn(rows)).toBe(count)
      // Guards against agreement by emptiness: the sample data has to hold visits of all four
      // kinds.
      expect(count).toBeGreaterThan(0)
    }
    const [{ ownerId: salesMan, nums }] = await figure<PersonCount[]>('timesRank/10/1', span)
    const rows = await visited({ ...span, searchType: 3, salesMan })
    expect(visitsIn(rows)).toBe(nums)
    for (const { id: customId, visitTimes } of rows) {
      // A promise, awaited in the next line. The reports listed for one customer and one
      // salesperson have to be as many as that row's visitTimes.
      const reports = length('visit/getCustomVistList', { ...span, customId, salesMan })
      expect(await reports).toBe(visitTimes)
    }
  })

  test('each stage leads to its customers, and each of these to the visits in every stage', async () => {
    const asked = { custType: 1, deptPath: '' }
    for (const { developStage, nums } of await figure<StageCount[]>('developStage', asked)) {
      const customers = { ...asked, developStage }
      const rows = await listFor<Customer>(account, 'customer/developStageList', customers)
      expect(rows).toHaveLength(nums)
      // A stage may have no customers, and then there is none to follow further.
      if (!rows.length) continue
      const customId = rows[0].id
      const path = `GET /customer/statistics/customNums/${customId}`
      for (const stage of (await ask<StageCount[]>(account, path)).data) {
        const reports = { customId, searchType: 0, developStage: stage.developStage }
        // Goes one step deeper: the visits counted per stage for the first customer have to match
        // the reports listed for that stage.
        expect(await length('visit/getList', reports)).toBe(stage.nums)
      }
    }
  })
})

describe('of two customers for car material and one for engineering material, all visited today', () => {
  let factory: Customer
  let reports: VisitReport[]

  // Replaces the sample data by three customers and five reports, small enough to count by hand:
  // factory and trader belong to 1001, other to 1002, and trader alone is already developed.
  beforeEach(() => {
    const { customers, visitReports } = server.world
    const now = Date.now() // one time for all: what ties stands in the order of the reports
    const customerOf = (id: number, ownerId: number, custType: string, developState: number) => {
      // Copies an existing customer of the same owner, so that fields not named here hold
      // plausible values.
      const sample = customers.find(one => one.ownerId === ownerId && !one.pooled)!
      return { ...sample, id, custType, developState, createTime: now }
    }
    factory = customerOf(1, 1001, '1', 0)
    const trader = customerOf(2, 1001, '0', 1)
    const other = customerOf(3, 1002, '1', 0)
    // Empties and refills the same array, so whatever holds on to it sees the new content. The
    // objects are shared too: changing factory or a report in a test changes what the server
    // reads.
    customers.splice(0, Infinity, factory, trader, other)

    // State '0' is a report not yet submitted and has no time of submission. The one for stage 15
    // is such a report and must not be counted.
    const visit = ({ id, ownerId }: Customer, developStage = '', states = '3') => ({
      ...visitReports[0],
      creator: ownerId,
      reviewId: 1003,
      cc: '',
      customId: id,
      developStage,
      states,
      submitTime: states === '0' ? null : now,
    })
    reports = [
      visit(factory, '12'),
      visit(factory, '11'),
      visit(factory, '15', '0'),
      visit(trader),
      visit(other, '11'),
    ]
    visitReports.splice(0, Infinity, ...reports)
  })

  const yesterday = dayText(daysAgo(1))
  const [beginTime, endTime] = [yesterday, yesterday]

  // The four numbers are customers won, customers to develop, those of them visited, and visits.
  // For the administrator: 3 won; 2 to develop, as trader is done; both visited; and 4 visits, the
  // unsubmitted one left out. The number to develop doesn't depend on the period, so it stays 2
  // for yesterday. The dates count with timeSearchType '5' and are ignored with '1'.
  test.each<[string, string, object, number[]]>([
    ['an administrator counts all', 'admin', {}, [3, 2, 2, 4]],
    ['salespeople count their own', 'car', {}, [2, 1, 1, 3]],
    ['a department counts its people', 'admin', { deptPath: '/1/10/' }, [2, 1, 1, 3]],
    ['a group counts its people', 'admin', { deptPath: '/1/20/21' }, [1, 1, 1, 1]],
    ['another group counts nothing', 'admin', { deptPath: '/1/20/22' }, [0, 0, 0, 0]],
    [
      'yesterday nothing was done',
      'admin',
      { timeSearchType: '5', beginTime, endTime },
      [0, 2, 0, 0],
    ],
    ['old dates say nothing', 'admin', { timeSearchType: '1', beginTime, endTime }, [3, 2, 2, 4]],
  ])('%s', async (_, account, query, expected) => {
    const won = await figureFor<TypeCounts>(account, 'allNum', query)
    const toDevelop = await figureFor<VisitedCounts>(account, 'visitToBeDevelops', query)
    const visits = await figureFor<VisitCounts>(account, 'visitAllNums', query)
    expect([
      won.fNum + won.mNum,
      toDevelop.planneNums,
      toDevelop.fNum + toDevelop.mNum,
      visits.developedfNum + visits.developedmNum + visits.fNum + visits.mNum,
    ]).toEqual(expected)
  })

  test('a customer who is handed over has been won by whoever entered it', async () => {
    // Uses ofCars and now, which are declared below it, so it can't be called before them.
    const won = async () => [
      (await figureFor<PersonCount[]>('admin', 'ranking/10/1', {})).map(({ nums }) => nums),
      (await ask<number>('car', 'POST /customer/custnum', { beginDate: now, endDate: now })).data,
      (await figureFor<VisitedCounts>('admin', 'visitToBeDevelops', ofCars)).planneNums,
    ]
    const ofCars = { deptPath: '/1/10/' }
    const now = Date.now()
    expect(await won()).toEqual([[2, 1], 2, 1])
    await ask('car', 'POST /customer/changeowner', { custId: factory.id, destOwnerId: 1002 })
    expect(factory.ownerId).toBe(1002)
    // The ranking and the number won stay as they were, while the customer to develop leaves the
    // department with its new owner: 1 becomes 0.
    expect(await won()).toEqual([[2, 1], 2, 0])
  })

  // 陈晓 has visited trader as well, but a developed customer doesn't enter countRank; so 3 visits
  // there come down to 1 customer.
  test('the busiest stand first, and whoever has done nothing stands nowhere', async () => {
    const rank = async (figure: string) => {
      const rows = await figureFor<PersonCount[]>('admin', `${figure}/10/1`, {})
      return rows.map(({ realName, nums }) => `${realName} ${nums}`)
    }
    expect(await rank('ranking')).toEqual(['陈晓 2', '林静 1'])
    expect(await rank('timesRank')).toEqual(['陈晓 3', '林静 1'])
    // Two visits to the same customer count once.
    expect(await rank('countRank')).toEqual(['陈晓 1', '林静 1'])
  })

  test('a customer has come to the stage that was reported last, also when whoever asks may not read it', async () => {
    // Makes the report for stage 11 a second older, so that stage 12 was reported last.
    reports[1].submitTime! -= 1000
    // The latest report now comes from somebody else. It has to decide the stage even so, which
    // gives a 1 in second place and nothing for stage 11.
    reports[0].creator = 1004
    const stages = await figureFor<StageCount[]>('car', 'developStage', { custType: 1 })
    expect(stages.map(({ nums }) => nums)).toEqual([0, 1, 0, 0, 0])
  })

  test.each([{ pooled: true }, { delFlag: '1' }])(
    'a customer with %o is no longer counted',
    async change => {
      // Without factory, one customer of either type is left as won, and other is the only one
      // still to develop.
      Object.assign(factory, change)
      expect(await figureFor('admin', 'allNum', {})).toEqual({ fNum: 1, mNum: 1 })
      expect(await figureFor('admin', 'visitToBeDevelops', {})).toEqual({
        planneNums: 1,
        fNum: 1,
        mNum: 0,
      })
    },
  )

  test('the stages of a customer are kept from strangers', async () => {
    // The customer belongs to 1001, so engineering is refused with a status of 1 and no figures,
    // not with a row of zeros.
    const asked = ask('engineering', `GET /customer/statistics/customNums/${factory.id}`)
    expect(await asked).toMatchObject({ status: 1, data: null })
  })
})
