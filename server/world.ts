// Everything that the business server keeps. It starts out empty; samples/ fills it for the demo.
import type { CarModelRecord } from '../src/records/catalog.ts'
import type { CustomerPool, DeptNode } from '../src/records/member.ts'
import type {
  Address,
  Contact,
  Customer,
  Delivery,
  Demand,
  FormerOrder,
  Inbox,
  Leave,
  Note,
  Opportunity,
  Order,
  OrderApplication,
  OwnedKind,
  OwnedKinds,
  PreOrder,
  PriceList,
  Product,
  ScheduleEntry,
  Staff,
  StoredFile,
  Supplier,
  TeamMate,
  TrialMold,
  Trip,
  VisitReport,
  WorkReport,
} from './kept.ts'
import { createPhones } from './phones.ts'
import { createSessions } from './sessions.ts'

export function createWorld() {
  const customers: Customer[] = []
  const suppliers: Supplier[] = []
  const opportunities: Opportunity[] = []
  const carOrders: Order[] = []
  const orders: Order[] = []
  const preOrders: PreOrder[] = []
  const contacts: Contact[] = []
  const demands: Demand[] = []
  const owned: { [Kind in OwnedKind]: OwnedKinds[Kind][] } = {
    Customer: customers,
    Supplier: suppliers,
    Chance: opportunities,
    CarOrder: carOrders,
    Orders: orders,
    PreOrder: preOrders,
    Contact: contacts,
    Requirement: demands,
  }

  let newestId = 90_000
  /** An id that no record has had before, of whatever kind. The samples stay below, but for their files. */
  const newId = () => ++newestId

  const files: StoredFile[] = []
  const teams = new Map<string, TeamMate[]>()

  return {
    newId,
    sessions: createSessions(),
    ...createPhones(),

    staff: [] as Staff[],
    /** Every department stands behind the one that it belongs to; the first is the company. */
    departments: [] as DeptNode[],
    pools: [] as CustomerPool[],

    customers,
    suppliers,
    opportunities,
    carOrders,
    orders,
    preOrders,
    contacts,
    demands,
    /** The lists of the records that have an owner and a team. */
    owned,
    /** Those who take part in a record beside its owner. */
    matesOf(kind: OwnedKind, id: number) {
      const key = `${kind}/${id}`
      const mates = teams.get(key) ?? []
      teams.set(key, mates)
      return mates
    },

    formerOrders: [] as FormerOrder[],
    orderApplications: [] as OrderApplication[],
    deliveries: [] as Delivery[],

    addresses: [] as Address[],
    notes: [] as Note[],
    schedule: [] as ScheduleEntry[],
    visitReports: [] as VisitReport[],
    workReports: [] as WorkReport[],
    /** Leave and business trips. */
    absences: { Leave: [] as Leave[], Evection: [] as Trip[] },
    inboxes: new Map<number, Inbox>(),

    trialMolds: [] as TrialMold[],
    carModels: [] as CarModelRecord[],
    products: [] as Product[],
    priceLists: [] as PriceList[],

    files,
    /** Stores a file under an address that nobody can guess. */
    keepFile(
      name: string,
      type: string,
      data: Uint8Array<ArrayBuffer>,
      origin: Pick<StoredFile, 'creator' | 'kind' | 'of'> = {},
    ) {
      const ending = /\.\w+$/.exec(name)?.[0].toLowerCase() ?? ''
      const path = `/files/${crypto.randomUUID()}${ending}`
      const file: StoredFile = { id: newId(), name, path, type, data, ...origin }
      files.push(file)
      return file
    },
  }
}

export type World = ReturnType<typeof createWorld>
