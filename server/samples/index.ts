// The data of the demo, made afresh at every start. Each kind builds on the ones before it.
import { createWorld } from '../world.ts'
import { addAbsences } from './absences.ts'
import { addActivities } from './activities.ts'
import { addAddresses } from './addresses.ts'
import { addCarModels } from './carModels.ts'
import { addContacts } from './contacts.ts'
import { addCustomerPool } from './customerPool.ts'
import { addCustomers, addNewCustomers } from './customers.ts'
import { addDeliveries } from './deliveries.ts'
import { addDemands } from './demands.ts'
import { addDocuments } from './documents.ts'
import { addMessages } from './messages.ts'
import { addOpportunities } from './opportunities.ts'
import { addOrderPapers } from './orderPapers.ts'
import { addOrders } from './orders.ts'
import { addPeople } from './people.ts'
import { addPreOrders } from './preOrders.ts'
import { addFurtherPriceLists, addPriceLists } from './priceLists.ts'
import { addProducts } from './products.ts'
import { addSchedules } from './schedules.ts'
import { addSuppliers } from './suppliers.ts'
import { addTrialMolds } from './trialMolds.ts'
import { addVisitReports } from './visitReports.ts'
import { addWorkReports } from './workReports.ts'

/**
 * Passes one world through all the steps. Later steps read what earlier ones have put there, so
 * the calls can't be sorted by name.
 */
export function createSamples() {
  const world = createWorld()
  addPeople(world)
  addCarModels(world)
  addSuppliers(world)
  addProducts(world)
  addCustomers(world)
  // A car opportunity looks up its customer's price list by name, so the lists have to be there
  // before addOpportunities.
  addPriceLists(world)
  addCustomerPool(world)
  addFurtherPriceLists(world)
  addOpportunities(world)
  addTrialMolds(world)
  addOrders(world)
  addPreOrders(world)
  // Opportunities and orders are made by now, so customers that come in here get none from those
  // two steps, whereas addDemands walks over them too.
  addNewCustomers(world)
  addFurtherPriceLists(world)
  addOrderPapers(world)
  addDeliveries(world)
  addContacts(world)
  addDemands(world)
  addAddresses(world)
  addActivities(world)
  addSchedules(world)
  addVisitReports(world)
  // Inboxes are worked out once from the visit reports and the schedule, so both have to be filled
  // above.
  addMessages(world)
  addWorkReports(world)
  addAbsences(world)
  addDocuments(world)
  return world
}
