/** What the app and the server know of a kind of records. */
export interface Kind {
  /** The letter that messages, activities and attachments name the kind by. */
  code: string
  /** The key in which its detail finds the id of the record to show; its type stands in `core/handOff.ts`. */
  start?: string
  /** For a start key that holds a record: the field of the id. */
  field?: string
  /** The address of its detail. */
  page?: string
  /** The windows that list such records. */
  lists?: readonly string[]
}

/** Every list that shows orders, what is applied for them, or what has become of a pre-order. */
const orderLists = [
  'OrderList',
  'OrderListByHistogram',
  'Orderinstrument',
  'AddOrderRecord',
  'OrderModify',
  'OrderInvalid',
  'BudgetSheetList',
] as const

/** The dashboards that count customers. */
const customerFigures = [
  'Customerdevelopment',
  'CustomerVisitingstatistics',
  'Developmentstage',
  'CustomerVisitList',
] as const

/** Every kind of records, by the word that stands for it in service paths. */
export const kinds = {
  Customer: {
    code: '0',
    start: 'CusID',
    page: 'Customer/CustomerDetail',
    lists: ['Search', 'CustomerList', ...customerFigures],
  },
  Contact: { code: '1', lists: ['Contact'] },
  Chance: {
    code: '2',
    start: 'opportunityId',
    page: 'SalesOpportunity/SalesOpportunityDetail',
    lists: ['SalesOpportunity', 'BusinessList'],
  },
  Orders: { code: '4', start: 'orderListID', page: 'Order/OrderDetail', lists: orderLists },
  Schedule: {
    code: '6',
    start: 'ScheduleID',
    page: 'Schedule/ScheduleDetails',
    lists: ['Home', 'Schedule', 'ScheduleSearch'],
  },
  CustomVisit: {
    code: 'a',
    start: 'VisitReportDetailID',
    page: 'VisitReport/VisitReportDetail',
    lists: ['VisitReport', ...customerFigures],
  },
  /** A file that is kept with a record. */
  Attach: { code: 'A', lists: ['ProductFileList'] },
  Requirement: { code: 'C', lists: ['Demands'] },
  Product: {
    code: 'E',
    start: 'ProductDetailID',
    page: 'Product/ProductDetail',
    lists: ['Search', 'ProductManagement'],
  },
  WorkReport: {
    code: 'G',
    start: 'WorkReportDetailItem',
    field: 'id',
    page: 'WorkReport/WorkReportDetail',
    lists: ['WorkReport'],
  },
  Supplier: {
    code: 'J',
    start: 'SupID',
    page: 'Supplier/SupplierDetail',
    lists: ['Search', 'SupplierList'],
  },
  Leave: { code: 'R', start: 'LeaveDetailID', page: 'Leave/LeaveDetail', lists: ['LeaveList'] },
  /** An activity record. No letter names it. */
  DynamicNote: {
    code: 'DynamicNote',
    start: 'RecordID',
    page: 'ActivityRecord/ActivityRecordDetail',
    lists: ['ActivityRecord'],
  },
  /** No letter names it either. */
  CarModel: {
    code: 'CarModel',
    start: 'CarModelDetailID',
    page: 'CarModel/CarModelDetail',
    lists: ['CommonSearch', 'CarModel'],
  },
  /** A customer who belongs to nobody. */
  PoolCustomer: {
    code: 'S',
    start: 'clientID',
    page: 'ConsumerPool/ClientPoolDetail',
    lists: ['Search', 'ClientPoolList', 'ConsumerPoolList'],
  },
  Evection: {
    code: 'T',
    start: 'EvectionDetailID',
    page: 'Evection/EvectionDetail',
    lists: ['EvectionList'],
  },
  Member: {
    code: 'U',
    start: 'PersonalInformationObj',
    field: 'operId',
    page: 'PersonalInformation',
  },
  TrialMold: {
    code: 'V',
    start: 'TryModelID',
    page: 'SalesOpportunity/TrialMoldDetail',
    lists: ['TrialMoldList'],
  },
  PreOrder: {
    code: 'W',
    start: 'orderListIDByMold',
    page: 'Order/OrderDetailByMold',
    lists: ['BudgetSheetList'],
  },
  CarOrder: {
    code: 'X',
    start: 'orderListID',
    page: 'Order/OrderDetailByCar',
    lists: orderLists,
  },
} as const satisfies Record<string, Kind>

export type KindName = keyof typeof kinds

/** The kind that a letter names. */
export const kindOf = (code: unknown) =>
  (Object.keys(kinds) as KindName[]).find(name => kinds[name].code === String(code))
