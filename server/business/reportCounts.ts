// What is counted for a work report: the records that the lists behind its counters show.
import { kinds } from '../../src/records/kinds.ts'
import type { ReportCounts } from '../../src/records/workReport.ts'
import { find, refuse } from '../http.ts'
import type { Customer, Note, Order, Staff, VisitReport } from '../kept.ts'
import type { World } from '../world.ts'
import { hasRight, reportsTo, sees, seesSubmitted } from './access.ts'
import { mayRead } from './activities.ts'
import { ordersFor, stands, type OrderQuery } from './orderSearch.ts'
import { sumInYuan, written } from './orders.ts'
import { isHeld } from './partners.ts'

/** Whose records count, and of which time. */
interface Period {
  author: Staff
  /** The author, and their people if they count. */
  authors: Set<number>
  from: number
  to: number
}

/** What an author has done in a time, and the author's people too if they count. */
export function periodOf(world: World, authorId: unknown, from = 0, to = 0, withPeople = false) {
  const author = find(world.staff, authorId, '该人员不存在')
  const people = world.staff.filter(member => withPeople && reportsTo(member, author))
  return { author, authors: new Set([author, ...people].map(({ id }) => id)), from, to }
}

/** What an author has counted, for whoever may read all of it: a part would belie the figure. */
export function countedFor<Row>(me: Staff, { author }: Period, rowsFor: (member: Staff) => Row[]) {
  const rows = rowsFor(me)
  if (rows.length < rowsFor(author).length) refuse('您无权查看该数据')
  return rows
}

const isIn = ({ authors, from, to }: Period, author: number, time: number) =>
  time >= from && time <= to && authors.has(author)

/** Authors count all that they have done, whoever has the record by now, and whoever leads them reads it. */
const mayCount = (world: World, me: Staff, note: Note) =>
  note.creator === me.id ||
  reportsTo(
    world.staff.find(({ id }) => id === note.creator),
    me,
  ) ||
  mayRead(world, me, note)

/** The activities of one kind, which may be about any record or about those with one letter. */
export const activitiesIn = (
  world: World,
  me: Staff,
  period: Period,
  recordType: number,
  letter = '',
) =>
  world.notes.filter(
    note =>
      isIn(period, note.creator, note.createTime) &&
      note.recordType === recordType &&
      (!letter || kinds[note.kind].code === letter) &&
      mayCount(world, me, note),
  )

const isSubmittedIn = (period: Period, { states, creator, submitTime }: VisitReport) =>
  states !== '0' && submitTime !== null && isIn(period, creator, submitTime)

export const visitReportsIn = (world: World, me: Staff, period: Period) =>
  world.visitReports
    .filter(report => isSubmittedIn(period, report) && seesSubmitted(world, me, report))
    .sort((one, other) => other.submitTime! - one.submitTime!)

export const newCustomersIn = (world: World, me: Staff, period: Period) =>
  world.customers
    .filter(
      customer =>
        isHeld(customer) &&
        isIn(period, customer.creator, customer.createTime) &&
        sees(world, me, 'Customer', customer),
    )
    .sort((one, other) => other.createTime - one.createTime)

/** What the authors have sold in both business lines, the newest first. */
export function ordersIn(world: World, me: Staff, period: Period, query: OrderQuery = {}) {
  if (!hasRight(me, 'seeOrders')) return []
  const both = ['1', '2'].flatMap(bizType =>
    ordersFor(world, me, { ...query, type: 'All', bizType, orderType: ['0'] }),
  )
  return both
    .filter(order => stands(order) && isIn(period, order.ownerId, order.createTime))
    .sort((one, other) => other.createTime - one.createTime)
}

/** Those of the customers who are new in the period. */
export function ofNewCustomers({ customers }: World, { from, to }: Period, orders: Order[]) {
  const isNew = ({ createTime }: Customer) => createTime >= from && createTime <= to
  const ids = new Set(customers.filter(isNew).map(({ id }) => id))
  return orders.filter(({ customerId }) => ids.has(customerId!))
}

export function countsOf(world: World, me: Staff, period: Period): ReportCounts {
  const orders = ordersIn(world, me, period)
  return {
    orderAmount: written(sumInYuan(orders)),
    callRecord: activitiesIn(world, me, period, 2).length,
    visitSign: activitiesIn(world, me, period, 3).length,
    customerVisit: visitReportsIn(world, me, period).length,
    newCustomers: newCustomersIn(world, me, period).length,
    customerOrderAmount: written(sumInYuan(ofNewCustomers(world, period, orders))),
  }
}
