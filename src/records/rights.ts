/** What a member may be allowed to do, by the number under which the server keeps it. */
export const rights = {
  seeCustomers: 1010,
  addCustomer: 1011,
  editCustomer: 1012,
  deleteCustomer: 1013,
  transferCustomer: 1014,
  lockCustomer: 1015,
  withdrawCustomer: 1023,
  allocateCustomer: 1024,
  claimCustomer: 1025,
  returnCustomer: 1026,

  seeSuppliers: 1110,
  addSupplier: 1111,
  editSupplier: 1112,
  deleteSupplier: 1113,
  lockSupplier: 1115,
  withdrawSupplier: 1123,

  seeProducts: 1210,
  addProduct: 1211,
  editProduct: 1212,
  reviewProduct: 1218,
  withdrawProduct: 1223,

  seePriceLists: 1310,
  seeCarModels: 1412,
  deleteCarModel: 1413,

  seeOpportunities: 1510,
  addOpportunity: 1511,
  editOpportunity: 1512,
  deleteOpportunity: 1513,
  transferOpportunity: 1514,

  seeOrders: 1610,
  addOrder: 1611,
  editOrder: 1612,
  deleteOrder: 1613,
  transferOrder: 1614,
  copyOrder: 1624,
  seePreOrders: 1628,
  changeOrder: 1711,
  cancelOrder: 1811,

  seeWorkReports: 1910,
  addWorkReport: 1911,
  editWorkReport: 1912,
  deleteWorkReport: 1913,
  reviewWorkReport: 1918,
  withdrawWorkReport: 1923,

  seeOrderAnalysis: 2110,
  seePurchaseAndSalesAnalysis: 2112,
  seeSalesVolumeAnalysis: 2114,

  seeVisitReports: 2310,
  addVisitReport: 2311,
  editVisitReport: 2312,
  deleteVisitReport: 2314,
  reviewVisitReport: 2315,
  withdrawVisitReport: 2316,

  deleteAnyActivity: 9998,
  /** Counts as the owner of every record. */
  everything: 9999,
} as const

/**
 * A right goes by its name in code, never by its number: 'seeOrders' is a `Right`, 1610 is not,
 * and `rights[right]` turns the one into the other. The union is taken from the keys of the table,
 * so a new entry there is known here without a second edit, while a renamed or removed one fails
 * to compile wherever its old name is still used as a `Right`.
 */
export type Right = keyof typeof rights
