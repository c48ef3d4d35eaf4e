// What the dashboards tell of customers. A figure and the list behind it are found by the same function.
import type {
  PersonCount,
  StageCount,
  TypeCounts,
  VisitCounts,
  VisitedCounts,
  VisitedCustomerRow,
} from '../../src/records/customerFigures.ts'
import { recordSeenBy, sees } from '../business/access.ts'
import { customerRow } from '../business/customers.ts'
import { developmentStagesOf } from '../business/developmentStages.ts'
import { isHeld } from '../business/partners.ts'
import {
  figureSpan,
  inFigure,
  reachedStages,
  visitQuery,
  visitsFor,
  type VisitQuery,
} from '../business/visits.ts'
import { body, find, ok, okPage, type Routes, type Sent } from '../http.ts'
import type { Customer, Staff } from '../kept.ts'
import type { World } from '../world.ts'

const customerQuery = { ...figureSpan, custType: String, salesMan: Number }
type CustomerQuery = Sent<typeof customerQuery>
const stageQuery = { deptPath: String, custType: String, developStage: String }

/** The customers that count for a department in a time, the newest first; the member tells for whom each counts. */
function customersFor(
  world: World,
  me: Staff,
  query: CustomerQuery,
  member: 'creator' | 'ownerId',
) {
  const { custType, salesMan } = query
  const isCounted = inFigure(world, query)
  return world.customers
    .filter(
      customer =>
        isHeld(customer) &&
        isCounted(customer[member], customer.createTime) &&
        (!custType || customer.custType === custType) &&
        (!salesMan || customer[member] === salesMan) &&
        sees(world, me, 'Customer', customer),
    )
    .sort((one, other) => other.createTime - one.createTime)
}

/** Whoever has entered a customer has won it, and goes on having done so when it is handed over. */
const wonCustomers = (world: World, me: Staff, query: CustomerQuery) =>
  customersFor(world, me, query, 'creator')

/** Those that a department is still developing, whoever has won them and whenever that was. */
const inDevelopment = (world: World, me: Staff, { deptPath, custType }: CustomerQuery = {}) =>
  customersFor(world, me, { deptPath, custType }, 'ownerId').filter(
    ({ developState }) => developState === 0,
  )

/** The visits to customers that are still being developed. */
function developingVisits(world: World, me: Staff, query: VisitQuery) {
  const customers = new Set(inDevelopment(world, me))
  return visitsFor(world, me, query).filter(({ customer }) => customers.has(customer))
}

/** How often each value occurs. */
function countEach<Value>(values: Value[]) {
  const counts = new Map<Value, number>()
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1)
  return counts
}

const countTypes = (customers: Customer[]): TypeCounts => {
  const counts = countEach(customers.map(({ custType }) => custType))
  return { fNum: counts.get('1') ?? 0, mNum: counts.get('0') ?? 0 }
}

/** Who occurs how often among these ids, the most frequent first. */
const ranked = ({ staff }: World, ids: number[]) =>
  [...countEach(ids)]
    .map(([ownerId, nums]): PersonCount => {
      return { ownerId, realName: find(staff, ownerId).name, nums }
    })
    .sort((one, other) => other.nums - one.nums)

/** Every stage of a customer type in its order, with the number of times that its code occurs. */
function countStages(custType: string, codes: (string | undefined)[]) {
  const counts = countEach(codes)
  return developmentStagesOf(custType).map(({ cvCode, cvName }): StageCount => {
    return { developStage: cvCode, developStageName: cvName, nums: counts.get(cvCode) ?? 0 }
  })
}

export const customerFigureRoutes: Routes = (api, world) => {
  // Customers won.
  api.post('/customer/statistics/allNum', async c => {
    const customers = wonCustomers(world, c.var.me, await body(c, figureSpan))
    return ok(c, countTypes(customers))
  })
  api.post('/customer/statistics/ranking/:size/:page', async c => {
    const customers = wonCustomers(world, c.var.me, await body(c, figureSpan))
    const winners = customers.map(({ creator }) => creator)
    return okPage(c, ranked(world, winners))
  })
  api.post('/customer/developList/:size/:page', async c => {
    const customers = wonCustomers(world, c.var.me, await body(c, customerQuery))
    return okPage(c, customers.map(customerRow))
  })

  // Customers by the stage that they have come to.
  api.post('/customer/statistics/developStage', async c => {
    const query = await body(c, stageQuery)
    const stages = reachedStages(world)
    const reached = inDevelopment(world, c.var.me, query).map(({ id }) => stages.get(id))
    return ok(c, countStages(query.custType ?? '', reached))
  })
  api.post('/customer/developStageList/:size/:page', async c => {
    const query = await body(c, stageQuery)
    const stages = reachedStages(world)
    const customers = inDevelopment(world, c.var.me, query).filter(
      ({ id }) => stages.get(id) === query.developStage,
    )
    return okPage(c, customers.map(customerRow))
  })
  // How often one of them was visited in each stage.
  api.get('/customer/statistics/customNums/:id', c => {
    const { me } = c.var
    const { id, custType } = recordSeenBy(world, me, 'Customer', c.req.param('id'))
    const visits = visitsFor(world, me, { customId: id })
    const stages = visits.map(({ report }) => report.developStage)
    return ok(c, countStages(custType, stages))
  })

  // Customers visited, among those that are still being developed.
  api.post('/customer/statistics/visitToBeDevelops', async c => {
    const { me } = c.var
    const query = await body(c, figureSpan)
    const visits = developingVisits(world, me, query)
    const visited = new Set(visits.map(({ customer }) => customer))
    const counts: VisitedCounts = {
      planneNums: inDevelopment(world, me, query).length,
      ...countTypes([...visited]),
    }
    return ok(c, counts)
  })
  api.post('/customer/statistics/countRank/:size/:page', async c => {
    const visits = developingVisits(world, c.var.me, await body(c, figureSpan))
    // Whoever has visited a customer twice has visited one.
    const authors = new Map(
      visits.map(({ report, customer }) => [`${report.creator}/${customer.id}`, report.creator]),
    )
    return okPage(c, ranked(world, [...authors.values()]))
  })

  // Visits to all customers.
  api.post('/customer/statistics/visitAllNums', async c => {
    const visited = visitsFor(world, c.var.me, await body(c, figureSpan)).map(
      ({ customer }) => customer,
    )
    const developed = countTypes(visited.filter(({ developState }) => developState !== 0))
    const counts: VisitCounts = {
      developedfNum: developed.fNum,
      developedmNum: developed.mNum,
      ...countTypes(visited.filter(({ developState }) => developState === 0)),
    }
    return ok(c, counts)
  })
  api.post('/customer/statistics/timesRank/:size/:page', async c => {
    const visits = visitsFor(world, c.var.me, await body(c, figureSpan))
    const authors = visits.map(({ report }) => report.creator)
    return okPage(c, ranked(world, authors))
  })

  // The customers behind both, the one visited last first.
  api.post('/customer/visitCustomList/:size/:page', async c => {
    const query = await body(c, { ...visitQuery, searchType: String })
    const visitsOf = query.searchType === '3' ? visitsFor : developingVisits
    const times = countEach(visitsOf(world, c.var.me, query).map(({ customer }) => customer))
    const rows = [...times].map(([customer, visitTimes]): VisitedCustomerRow => {
      return { ...customerRow(customer), visitTimes }
    })
    return okPage(c, rows)
  })
}
