// Opens the detail of any record by the one-letter code of its kind, as messages, approvals and activities name it.
import { getLocVal, setLocVal } from '@/platform/store'
import { openWindow } from '@/platform/windows'

/** The key that the detail reads, its page, and for a key that holds a record the field of the id. */
const details: Partial<Record<string, [key: string, page: string, field?: string]>> = {
  0: ['CusID', 'Customer/CustomerDetail'],
  2: ['opportunityId', 'SalesOpportunity/SalesOpportunityDetail'],
  4: ['orderListID', 'Order/OrderDetail'],
  6: ['ScheduleID', 'Schedule/ScheduleDetails'],
  a: ['VisitReportDetailID', 'VisitReport/VisitReportDetail'],
  E: ['ProductDetailID', 'Product/ProductDetail'],
  G: ['WorkReportDetailItem', 'WorkReport/WorkReportDetail', 'id'],
  J: ['SupID', 'Supplier/SupplierDetail'],
  R: ['LeaveDetailID', 'Leave/LeaveDetail'],
  S: ['clientID', 'ConsumerPool/ClientPoolDetail'],
  T: ['EvectionDetailID', 'Evection/EvectionDetail'],
  U: ['PersonalInformationObj', 'PersonalInformation', 'operId'],
  V: ['TryModelID', 'SalesOpportunity/TrialMoldDetail'],
  W: ['orderListIDByMold', 'Order/OrderDetailByMold'],
  X: ['orderListID', 'Order/OrderDetailByCar'],
}

/** What the links of the activity feeds lead to. */
export const feedKinds = '024JUVWX'

/** Each screen says which kinds it opens; a record of any other kind stays shut. */
export function openRecord(code: string, id: string | number, kinds = feedKinds) {
  const detail = kinds.includes(code) && details[code]
  if (!detail) return
  const [key, page, field] = detail
  setLocVal(key, field ? JSON.stringify({ [field]: id }) : String(id))
  openWindow(page.split('/').at(-1)!, page, getLocVal)
}
