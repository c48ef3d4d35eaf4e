// Everything the business server knows. Each record kind fills in its own part.
import { createActivities } from './activities.ts'
import { createAddresses } from './addresses.ts'
import { createAttachments } from './attachments.ts'
import { createCatalog } from './catalog.ts'
import { createContacts } from './contacts.ts'
import { createCustomers, seedTeams } from './customerSamples.ts'
import { createDemands } from './demands.ts'
import { createInboxes } from './messages.ts'
import { createOpportunities } from './opportunities.ts'
import { createOrders } from './orders.ts'
import { createPeople } from './people.ts'
import { createPush } from './push.ts'
import { createSchedule } from './schedule.ts'
import { createTeams } from './team.ts'

export function createWorld() {
  const { staff, pools, company } = createPeople()
  const attachments = createAttachments()
  const catalog = createCatalog(staff, pools)
  const { suppliers } = catalog
  const { customers } = createCustomers(staff, pools, attachments)
  const { opportunities } = createOpportunities(customers, catalog.carModels)
  const { carOrders, orders } = createOrders(customers, opportunities)
  const { contacts } = createContacts(customers, suppliers, opportunities)
  const { demands } = createDemands(customers)
  const teams = createTeams({
    Customer: customers,
    Supplier: suppliers,
    Chance: opportunities,
    CarOrder: carOrders,
    Orders: orders,
    Contact: contacts,
    Requirement: demands,
  })
  seedTeams(customers, staff, teams)
  return {
    staff,
    pools,
    company,
    ...attachments,
    ...catalog,
    customers,
    opportunities,
    carOrders,
    orders,
    contacts,
    demands,
    ...teams,
    ...createActivities(customers, opportunities, staff, attachments),
    ...createAddresses({ 0: customers, J: suppliers }),
    ...createPush(),
    ...createInboxes(),
    ...createSchedule(staff),
  }
}

export type World = ReturnType<typeof createWorld>
