// The activities of all records: the list with its filters, one of them with its replies, and those of a period.
import type { Context } from 'hono'
import type { ActivityParty, ListedActivity } from '../../src/records/activity.ts'
import { kindOf, kinds } from '../../src/records/kinds.ts'
import { foundBy } from '../../src/records/search.ts'
import type { CountedRecord } from '../../src/records/workReport.ts'
import { asEntry, mayRead, withoutLinks } from '../business/activities.ts'
import { fileHost } from '../business/files.ts'
import { kindNames, nameOf } from '../business/names.ts'
import {
  activitiesIn,
  countedFor,
  newCustomersIn,
  periodOf,
  visitReportsIn,
} from '../business/reportCounts.ts'
import { inSpan, timeQuery, type TimeQuery } from '../business/spans.ts'
import { body, find, ok, pageOf, refuse, type Routes, type Sent } from '../http.ts'
import type { Customer, Note, Owned, Staff, VisitReport } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

/**
 * A pooled record keeps its own kind in the note but is shown as PoolCustomer, so the code and the
 * kind name in a listed row can differ from note.kind.
 */
function recordOf(world: World, note: Note) {
  const record = find<Owned>(world.owned[note.kind], note.of)
  const kind = record.pooled ? 'PoolCustomer' : note.kind
  return { kind, name: nameOf(record) } as const
}

/**
 * Starts from the entry of a single record's list and adds what a reader needs once records are
 * mixed: the kind, id and name of the record. The spread comes first, so that the fields below it
 * replace those of the entry, such as operContent, which is shown here without its links. Type 0
 * gets operType 7, all others 1.
 */
function asListed(world: World, c: Context, note: Note): ListedActivity {
  const { kind, name } = recordOf(world, note)
  const entry = asEntry(note, fileHost(c))
  return {
    ...entry,
    recordTypeTxt: entry.recordTypeTxt || '操作',
    operContent: withoutLinks(note.operContent),
    operClass: kinds[kind].code,
    operId: note.of,
    operType: note.recordType === 0 ? '7' : '1',
    resourceTypeName: kindNames[kind],
    resourceName: name,
  }
}

const listQuery = {
  ...timeQuery,
  operResources: [{ operClass: String, operIds: [Number] }],
  recordTypes: [Number],
  creators: [Number],
}

/** The days that a query names: "1" today, "2" yesterday, "3" this week, "4" this month, or its two dates. */
function daysOf({ timeType, beginDate, endDate }: TimeQuery): TimeQuery {
  // A single day is a span whose two dates are equal. The Swedish locale writes a date as
  // year-month-day, such as 2024-03-09, in the server's local time.
  const only = (ago: number) => {
    const day = new Date(daysAgo(ago)).toLocaleDateString('sv')
    return { timeType: '5', beginDate: day, endDate: day }
  }
  // The list numbers its periods differently from inSpan, so the codes are translated: 3 becomes 1
  // and 4 becomes 2. Passing them on unchanged would pick other periods. Everything else, a
  // missing type included, falls back to the two dates, which may be missing too.
  switch (String(timeType)) {
    case '1':
      return only(0)
    case '2':
      return only(1)
    case '3':
      return { timeType: '1' }
    case '4':
      return { timeType: '2' }
    default:
      return { timeType: '5', beginDate, endDate }
  }
}

/** Tells the activities that the conditions of the list let through. */
function matching(query: Sent<typeof listQuery>) {
  const { creators = [], recordTypes: types = [], operResources = [] } = query
  // Flattens the wanted records into keys: the ids 3 and 8 of a customer entry become Customer/3
  // and Customer/8. An unknown letter gives a key that fits no note, so it narrows the list to
  // nothing instead of lifting the filter.
  const records = operResources.flatMap(({ operClass, operIds = [] }) =>
    operIds.map(id => `${kindOf(operClass)}/${id}`),
  )
  const isInTime = inSpan(daysOf(query))
  // A note has to meet all four conditions, while within one list a single hit is enough. An empty
  // or missing list sets no condition. The span and the keys are worked out once, before the notes
  // are gone through.
  return ({ kind, of, creator, recordType, createTime }: Note) =>
    isInTime(createTime) &&
    (!creators.length || creators.includes(creator)) &&
    (!types.length || types.includes(recordType)) &&
    (!records.length || records.includes(`${kind}/${of}`))
}

/**
 * The customer is both the row and the record it points to, so id and operId are the same here,
 * unlike in visitRow.
 */
function newCustomerRow({ staff }: World, customer: Customer): CountedRecord {
  const { id, creator, createTime, fullName } = customer
  const operContent = `${find(staff, creator).name} 新建了客户 ${fullName}`
  return { id, creator, createTime, operContent, operId: id }
}

/**
 * The row has the id of the report, but operId leads to the customer. Its time is that of
 * submission, so the reports passed in must have been submitted. A customer that is no longer
 * found leaves the name blank instead of failing the list.
 */
function visitRow({ customers, staff }: World, report: VisitReport): CountedRecord {
  const { id, creator, submitTime, customId } = report
  const customer = customers.find(one => one.id === customId)
  return {
    id,
    creator,
    createTime: submitTime!,
    operContent: `${find(staff, creator).name} 提交了客户拜访报告 ${customer?.fullName ?? ''}`,
    operId: customId!,
  }
}

/** Where the answer lists the people and the partners that the filter offers. */
const parties = new Map([
  ['U', 'member'],
  ['0', 'customer'],
  ['J', 'supplier'],
])

export const activityListRoutes: Routes = (api, world) => {
  // The lists of this file that start from all notes go through here, so that the filter of a
  // query can narrow but never widen what mayRead allows.
  const notesFor = (me: Staff, isWanted: (note: Note) => boolean) =>
    world.notes.filter(note => isWanted(note) && mayRead(world, me, note))

  // Before the list, whose path it fits, too. Only those are offered of whom there is something to read.
  api.post('/DynamicNote/list/custsup/param', async c => {
    const query = await body(c, { keys: String, creators: [Number], curSelType: String })
    const { keys, creators, curSelType = '' } = query
    // The type picks the key under which the answer holds its entries: U gives member, 0 customer
    // and J supplier. Other types are refused before any note is read.
    const list = parties.get(curSelType) ?? refuse('该类型不存在')
    // Keyed by id, so somebody with five notes is offered once. A later note overwrites the name
    // but keeps the place of the first.
    const found = new Map<number, string>()
    for (const note of notesFor(c.var.me, matching({ creators }))) {
      if (curSelType === 'U') found.set(note.creator, note.creatorName)
      else if (kinds[note.kind].code === curSelType) {
        found.set(note.of, recordOf(world, note).name)
      }
    }
    const entries = [...found].map(([key, value]): ActivityParty => ({ key, value }))
    // The keywords are applied to the collected names, not to the text of the notes.
    const isFound = foundBy(keys)
    return ok(c, { [list]: entries.filter(({ value }) => isFound(value)) })
  })

  api.post('/DynamicNote/list/:size/:page', async c => {
    const { page, size } = c.req.param()
    const notes = notesFor(c.var.me, matching(await body(c, listQuery)))
    // The page is cut before the rows are built, so records are looked up only for the notes that
    // are sent.
    const rows = pageOf(notes, page, size).map(note => asListed(world, c, note))
    return ok(c, rows)
  })

  // What the counters of a work report stand for. The rows come without an envelope.
  const countedQuery = {
    startTime: Number,
    endTime: Number,
    creator: Number,
    recordType: Number,
    operClass: String,
    isContain: Number,
  }
  // Both counter routes derive their period here, so equal queries cover the same time and people.
  // Only the number 1 switches isContain on.
  const periodFor = ({ creator, startTime, endTime, isContain }: Sent<typeof countedQuery>) =>
    periodOf(world, creator, startTime, endTime, isContain === 1)

  api.post('/DynamicNote/getDynamic', async c => {
    const { me } = c.var
    const query = await body(c, countedQuery)
    const period = periodFor(query)
    const { recordType = 0, operClass } = query
    // No kind of activities, but customers: those that are new.
    if (recordType === 0 && operClass === kinds.Customer.code) {
      // The callback finds the new customers of one member; countedFor decides for which members
      // it is called.
      const customers = countedFor(me, period, member => newCustomersIn(world, member, period))
      return c.json(customers.map(customer => newCustomerRow(world, customer)))
    }
    // Reached for type 0 too, as long as the class is not that of customers.
    const notes = countedFor(me, period, member =>
      activitiesIn(world, member, period, recordType, operClass),
    )
    return c.json(notes.map(note => asListed(world, c, note)))
  })
  api.post('/DynamicNote/getConsumerVisitOrOrderRecord', async c => {
    const period = periodFor(await body(c, countedQuery))
    const reports = countedFor(c.var.me, period, member => visitReportsIn(world, member, period))
    return c.json(reports.map(report => visitRow(world, report)))
  })

  api.get('/DynamicNote/:id', c => {
    const id = Number(c.req.param('id'))
    const note = world.notes.find(one => one.id === id)
    // A deleted note is answered with a flag, not an error. An id that is not a number becomes
    // NaN, which equals no id, and ends here as well.
    if (!note) return ok(c, { id, delFlag: '1' })
    if (!mayRead(world, c.var.me, note)) refuse('您无权查看该动态')
    return ok(c, asListed(world, c, note))
  })
}
