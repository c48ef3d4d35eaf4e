// The business server over the data of the demo.
import type { MiddlewareHandler } from 'hono'
import { packageRoutes } from './package.ts'
import { absenceRoutes } from './routes/absences.ts'
import { activityRoutes } from './routes/activities.ts'
import { activityListRoutes } from './routes/activityLists.ts'
import { addressRoutes } from './routes/addresses.ts'
import { carModelRoutes } from './routes/carModels.ts'
import { codeRoutes } from './routes/codes.ts'
import { contactRoutes } from './routes/contacts.ts'
import { credentialRoutes } from './routes/credentials.ts'
import { customerFigureRoutes } from './routes/customerFigures.ts'
import { customerPoolRoutes } from './routes/customerPool.ts'
import { customerRoutes } from './routes/customers.ts'
import { deliveryRoutes } from './routes/deliveries.ts'
import { demandRoutes } from './routes/demands.ts'
import { fileRoutes } from './routes/files.ts'
import { linkRoutes } from './routes/links.ts'
import { mapRoutes } from './routes/map.ts'
import { memberRoutes } from './routes/members.ts'
import { messageRoutes } from './routes/messages.ts'
import { offeredProductRoutes } from './routes/offeredProducts.ts'
import { opportunityRoutes } from './routes/opportunities.ts'
import { opportunityFormRoutes } from './routes/opportunityForms.ts'
import { opportunityItemRoutes } from './routes/opportunityItems.ts'
import { opportunityListRoutes } from './routes/opportunityLists.ts'
import { orderChangeRoutes } from './routes/orderChanges.ts'
import { orderFigureRoutes } from './routes/orderFigures.ts'
import { orderFormRoutes } from './routes/orderForms.ts'
import { orderListRoutes } from './routes/orderLists.ts'
import { orderPaperRoutes } from './routes/orderPapers.ts'
import { orderReportRoutes } from './routes/orderReports.ts'
import { orderRoutes } from './routes/orders.ts'
import { partnerFormRoutes } from './routes/partnerForms.ts'
import { partnerListRoutes } from './routes/partnerLists.ts'
import { partnerRoutes } from './routes/partners.ts'
import { preOrderRoutes } from './routes/preOrders.ts'
import { previewRoutes } from './routes/previews.ts'
import { priceListRoutes } from './routes/priceLists.ts'
import { productFormRoutes } from './routes/productForms.ts'
import { productRoutes } from './routes/products.ts'
import { scheduleRoutes } from './routes/schedules.ts'
import { signInRoutes } from './routes/signIn.ts'
import { singleCountRoutes } from './routes/singleCounts.ts'
import { supplierRoutes } from './routes/suppliers.ts'
import { teamRoutes } from './routes/teams.ts'
import { trialMoldRoutes } from './routes/trialMolds.ts'
import { visitReportFormRoutes } from './routes/visitReportForms.ts'
import { visitReportRoutes } from './routes/visitReports.ts'
import { workReportRoutes } from './routes/workReports.ts'
import { createSamples } from './samples/index.ts'
import { createServer } from './server.ts'

/** The first route that fits a path answers it: order/queryDept of the members stands before order/:id. */
const families = [
  signInRoutes,
  packageRoutes,
  memberRoutes,
  teamRoutes,
  codeRoutes,
  mapRoutes,
  messageRoutes,
  scheduleRoutes,
  fileRoutes,
  previewRoutes,
  credentialRoutes,
  partnerListRoutes,
  partnerRoutes,
  partnerFormRoutes,
  customerRoutes,
  customerPoolRoutes,
  customerFigureRoutes,
  contactRoutes,
  demandRoutes,
  addressRoutes,
  linkRoutes,
  activityRoutes,
  activityListRoutes,
  supplierRoutes,
  carModelRoutes,
  productRoutes,
  productFormRoutes,
  priceListRoutes,
  offeredProductRoutes,
  opportunityListRoutes,
  opportunityFormRoutes,
  opportunityItemRoutes,
  opportunityRoutes,
  trialMoldRoutes,
  orderListRoutes,
  orderReportRoutes,
  orderFigureRoutes,
  orderRoutes,
  orderFormRoutes,
  orderChangeRoutes,
  orderPaperRoutes,
  deliveryRoutes,
  preOrderRoutes,
  visitReportRoutes,
  visitReportFormRoutes,
  workReportRoutes,
  singleCountRoutes,
  absenceRoutes,
]

/**
 * Joins the sample data and the routes into one server. The samples are asked for in the call and
 * not when the module loads, so importing this module doesn't call createSamples, and each call of
 * createApp calls it again. The families are handed over in the order of the list above, which
 * decides between overlapping paths; a new family therefore has to be placed with care, before
 * those whose paths with a parameter would also fit its own. The optional watch is a Hono
 * middleware that the caller may pass in; without one, createServer receives undefined in its
 * place.
 */
export const createApp = (watch?: MiddlewareHandler) =>
  createServer(createSamples(), families, watch)
