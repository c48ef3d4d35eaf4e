// What one screen leaves in the store for the next, by key. Add a key here before you write it.
import { getLocVal, setLocVal } from '@/platform/store'
import type { AddressDraft, DeliveryAddressRecord } from '@/records/address'
import type { StoredChanceItem } from '@/records/chance'
import type { DictEntry } from '@/records/codes'
import type { DashboardCustomerQuery, VisitedCustomerQuery } from '@/records/customerFigures'
import type { DeliveryNoteRequest } from '@/records/delivery'
import type { MemberRecord, NamedColleague } from '@/records/member'
import type { MessageRecord } from '@/records/message'
import type { OrderVoidSource } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import type { ChangedProduct, NewProduct } from '@/records/product'
import type { DevelopmentStageChoice } from '@/records/visitReport'
import type { WorkReportRecord } from '@/records/workReport'

export interface ContactContext {
  code: string
  id: number | string
  resourceType: string
  pageName: string
  enpId?: number | string
  fullName?: string
  /** Who owns the partner. */
  ownerId?: number
  /** The member is outside the partner's team, and only reads. */
  isOutside?: boolean
  name?: string
  deptName?: string
  deptId?: number | string
}

export interface PickedLocation {
  lng: number | ''
  lat: number | ''
  name: string
  flag: 0 | 1
}

/** What is kept as a record. */
export interface StoredRecords {
  /** Asks for an entry of a dictionary; `obj` is the list itself where the caller holds it. */
  CommonChooseObj: {
    Title: string
    Code: string
    PageName: string
    FunName: string
    obj?: DictEntry[]
  }
  /** Asks for an entry of one of the system's dictionaries. */
  DictionaryObj: { Title: string; Code: string; PageName: string; FunName: string }
  /** Asks for an entry of a code table; `nsCode` narrows the industries. */
  CodeChooseObj: { Title: string; Code: string; PageName: string; FunName: string; nsCode?: string }
  /** Asks for a department; confirming without a choice answers the present one. */
  ChooseDeptObj: { pageName: string; FunName: string; deptId?: number | string; deptName?: string }
  /** What the record search does with a tapped row: answers its caller, joins it to the record `id`, or opens it. */
  CommonSearchObj: {
    title: 'customer' | 'chance' | 'car' | 'searchCar' | 'pricelist'
    pageName?: string
    funName?: string
    FunName?: string
    id?: number | string
    ResourceType?: string
    scope?: string
  }
  /**
   * What the search window looks for; `source` "duplicate" looks for records of the same name in a pool. `scope` is what
   * the user knows the searched records by: an empty result names it.
   */
  searchObj: {
    pageName: string
    placeholder: string
    source?: 'duplicate'
    poolId?: number | string
    fullname?: string
    ptype?: string
    scope?: string
  }
  /** The scope of the customer list, in which the search looks too. */
  CustomerListFiltrate: { ptype: string }
  /** The pools that the customer pool list is narrowed to, in which the search looks too. */
  poolData: { poolIds: number[]; title?: string }
  /**
   * Asks for an address; with a `resourceId` the addresses are the server's, without one those of a record under construction.
   * `chosen` is the one that the user has chosen before, as orders keep it.
   */
  AddAddressObj: {
    PageName: string
    FunName: string
    title?: string
    chosen?: string
    enpId?: number | string
    resourceType?: string
    resourceId?: number | string
  }
  /** The address that is edited, and its place in the list. */
  addressData: {
    item: DeliveryAddressRecord | AddressDraft
    index: number
    enpId?: number | string
    resourceId?: number | string
    resourceType?: string
  }
  /** The addresses of a record under construction, the newest first; `ind` is the place of the one chosen last. */
  AddressArr: { ressList: AddressDraft[]; ind: number }
  /** The business type of a new customer. */
  AddCustomerType: { name: string; code: string }
  /** The customer or supplier that an approver is chosen for; `pageName` tells a new one from a changed one. */
  SubmitCustomerObj: { pageName: 'AddContact' | 'EditCustomer'; callData: object }
  SubmitSupplierObj: { pageName: 'AddContact' | 'EditSupplier'; callData: object }
  /** The product that an approver is chosen for; `gotoApproverMethod` tells a new one ("add") from a changed one. */
  addProductMsg: NewProduct
  modifyProductMsg: ChangedProduct
  /** Whose qualification files are shown. */
  getAptitude: { id: number | string; PageName: 'CustomerDetail' | 'SupplierDetail' }
  /** The record whose documents are listed; `srcType` is the letter of its kind. */
  documentObj: { srcType: number | string; id: number | string; hasRight: 0 | 1 }
  /** The file that the viewer shows, whose address also stands under `pageUrl`. */
  FileObj: {
    url: string
    name: string
    id: number | string
    hasRight: 0 | 1
    attachExt?: string
    pageName?: string
  }
  /** The record whose contacts are listed, or that gets a new one; `resourceType` and `enpId` are the partner that they work for. */
  ContactObj: ContactContext
  addContactObj: ContactContext
  /** The contact that is edited, and the record whose contacts are listed. */
  eidtContactObj: ContactContext & { contactid: number }
  /** The record whose demands are listed. */
  gotoDemands: { id: number; code: 'Customer'; pageName: string; isOutside?: boolean }
  /** The customer on screen, for the forms that add something to it. */
  cusData: {
    id: number | string
    fullName: string
    deptId?: number | string
    createTime?: number | string | null
  }
  /** The record whose opportunities are listed; `pageName` "CRMIndex" stands for all of them. */
  goToOpportunity: {
    pageName: string
    id?: number | string
    code?: string
    srcId?: number | string
  }
  /** The record whose orders are listed, or that gets a new one; `code` is the query field that takes the id. */
  goToOrderList: {
    id: number | string
    code: string
    CustomerName?: string
    CustomerId?: number | string
    SupplierName?: string
    name?: string
    enpId?: number | string
    isEnable?: string
  }
  /** The opportunity whose pre-orders are listed. */
  openBudgetSheetList: { id: number | string; code: string; name?: string }
  /** The bar of a dashboard whose orders are listed, as the server is asked for them. */
  openPageByHistogramData: object
  /** The figure of a dashboard whose customers are listed: those who were won, and those who were visited. */
  Cumlistdata: DashboardCustomerQuery
  Visitsticslistdata: VisitedCustomerQuery
  /** The pending item that is shown. */
  backlogData: MessageRecord
  /** The order whose detail is shown, for the form that cancels it. */
  thisOrderData: OrderVoidSource
  /** The delivery note whose detail is shown. */
  EBSInformation: DeliveryNoteRequest
  /** Whose visit reports are listed; a dashboard says in `calldata` what it has counted. */
  visitRepoutObj: {
    pageName: string
    id?: number | string
    code?: string
    srcId?: number | string
    fullName?: string
    developState?: number
    calldata?: object
  }
  /** The development stage of a visit report, as the picker finds it. */
  CodeDetailsobj: DevelopmentStageChoice
  /** The work report whose detail is shown, or the draft that is changed, as the list has it. */
  WorkReportDetailItem: { id: number | string } & Partial<Omit<WorkReportRecord, 'id'>>
  /** Asks for products of a price list, and names that list. */
  goToProductObj: { pageName: string; FunName: string }
  PriceObj: { id: number | string }
  /** The record whose team is shown. */
  TeamObj: {
    code: string
    id: number | string
    pageName: string
    poolId?: number | string
    InternationalType?: string
  }
  /** The business type of a new opportunity, and the record that it starts from. */
  OpportunityType: { name: string; id: string; srcId?: number | string; srcType: string }
  /** Asks for products of an opportunity; an empty record has them priced at once. */
  CopyChanceObj: { pageName?: string; FunName?: string }
  /** Asks for a car model. */
  ChooseCarObj: { pageName: string; FunName: string }
  /** Asks for a price list of a customer. */
  goToPriceListObj: { pageName: string; FunName: string; enpId: number | string }
  /** Asks for a colleague; `source` says what for. */
  ownerObj: {
    source: string
    custId?: number | string
    fullName?: string
    ownerId?: number | string
    ownerName?: string
    deptCenterId?: number | string
    PageName?: string
    FunName?: string
    Title?: string
    id?: number | string
    ResourceType?: string
    /** Those whom a form holds already: the picker offers them even where its list doesn't have them. */
    named?: NamedColleague[]
  }
  /** Whose card is shown; an empty record shows the signed-in member's. `operClass` names the kind of screen that the link sits in. */
  PersonalInformationObj: { operId: number | string; operClass: string }
  /** The title of the coming-soon window. */
  CommonUnopenObj: { Title: string }
  /** The new activity record that the form writes, and the record that it belongs to. */
  ActivityObj: {
    recordType: string
    attachType: ''
    operContent: ''
    srcType: number | string
    operId: number | string
    operType: 1
    record: string
  }
  /** Asks for a place; the function takes no value and reads `LocationObj`. */
  gotoLocation: { pageName: string; FunName: string }
  /** The place that was picked last; `flag` 0 stands for the wish to show none. */
  LocationObj: PickedLocation

  /** The signed-in member, and the names of the currencies by code. */
  userInfo: MemberRecord
  currencyInfo: Record<string, string>
}

/** What is kept as a list. */
interface StoredLists {
  /** The member's rights. */
  UserRole: (number | string)[]
  /** The colleagues that a form holds already, by their ids. */
  ccidarry: string[]
  /** The one product of an opportunity that is shown. */
  businessdetail: StoredChanceItem[]
  /** The products that were ordered last, and the business staff that was chosen last. */
  ProductCheckHistory: OrderLine[]
  BusinessCheckHistory: [name: string, id: number][]
}
const lists: Record<keyof StoredLists, true> = {
  UserRole: true,
  ccidarry: true,
  businessdetail: true,
  ProductCheckHistory: true,
  BusinessCheckHistory: true,
}

/** What is kept as a plain text. */
const texts = [
  // The record that a detail or a list starts from.
  'CarModelDetailID',
  'CusID',
  'EvectionDetailID',
  'FollowedCustomerId',
  'LeaveDetailID',
  'PriceListDetailID',
  'PriceListDetailListID',
  'ProductDetailID',
  'RecordID', // an activity record
  'ScheduleID',
  'scheduleDay', // the day that a new entry begins on
  'SupID',
  'TryModelID',
  'VisitReportDetailID',
  'clientID',
  'openBacklogListType',
  'openInformListType',
  'opportunityId',
  'orderListID',
  'orderListIDByMold',
  // What stands beside it.
  'Addcustomtype', // "trader" or "factory"
  'LocationLat',
  'LocationLong',
  'VisitPageText', // the title of a visit report
  'gotoApproverMethod',
  'hasRight', // "1" when the member may change what is opened
  'modifyProductId',
  'openModifyPage', // "detail" or "detailByCar": whose applications are listed
  'openOrderType', // "1" car material, "2" engineering material
  'orderDeptId',
  'orderState',
  'pageUrl',
  'selectDropDownID',
  'TransferStageTypeCode', // the service type of the opportunity whose stage is shown
  // The order on screen, and what is opened from it.
  'OrderInvalidID', // an application to cancel it
  'OrderModifyID', // an application to change it
  'historyByOrderId', // a former state
  'thisOrderID',
  'xianshangUrl', // the carrier's page
  // What was chosen last in the pickers of the product forms.
  'ProductSupplierID',
  'productClassId',
  'productCustomsCodeId',
  'productGoodsTypeId',
  // What was chosen last in the pickers of the order forms, and what these start from.
  'AddOrderCustomerID',
  'AddOrderSupplierID',
  'BusinessPersonnelId',
  'openSupplierPage', // "my" suppliers, or "all"
  'orderByDeptId',
  'orderByDeptName',
  'orderByOwnerId', // whose customers and suppliers are offered
  'orderByOwnerName',
  // The order that products are chosen for.
  'EditOrderId', // its price list
  'EditOrderCurrency',
  'EditOrderOpen', // "true"; empty for a new order
  // The counter of a work report whose records are listed.
  'NewVisitReport', // the title of the list of visit reports or new customers
  'NewVisitReportType', // "new" visit reports, "old" new customers
  'OrderRecordType', // "1" all orders, "2" those of new customers
  'VisitingRecord', // the title of the list
  'Workpage', // which screen of the report it was
  'backBeginDate',
  'backEndDate',
  'getReportCreatorId', // who has written it, where orders are counted
  'incSubstr', // "Y" when the author's people count, too
  'operClass',
  'orderChangeName', // the title of the list of orders
  'recordType',
  'workendtime', // when a stored report was counted
  'worderId', // who has written it
  // The session.
  'CRMindexcode', // the code of the member's first pool
  'furtherPoolCodes', // those of the member's other pools, joined with ","
  'isAdmin',
  'noLoginTime', // when the user signed in; empty without a session
  'userCode',
  'userDeptType',
  'userId',
  'userName',
  'userSessionID',
  // The installation.
  'MainAppVersion', // the package that was installed last
  'thismasip', // the address of the business server
] as const

type TextKey = (typeof texts)[number]
export type Key = TextKey | keyof StoredRecords | keyof StoredLists

type Stored<Name extends Key> = Name extends keyof StoredRecords
  ? StoredRecords[Name]
  : Name extends keyof StoredLists
    ? StoredLists[Name]
    : string | number | boolean | null | undefined
/** What a screen leaves for the one that it opens. */
export type HandOffs = { [Name in Key]?: Stored<Name> }

/** An absent record reads as an empty one, an absent text as the empty text. */
export type Received<Name extends Key> = Name extends keyof StoredRecords
  ? Partial<StoredRecords[Name]>
  : Name extends keyof StoredLists
    ? StoredLists[Name]
    : string

/** What a window was opened with; its opener has seen to it that it is complete. */
export type Start<Name extends Key> = Name extends keyof StoredRecords
  ? StoredRecords[Name]
  : Received<Name>

const isText = (key: Key) => (texts as readonly string[]).includes(key)

export function handOver<Name extends Key>(key: Name, value: Stored<Name>) {
  setLocVal(key, isText(key) ? (value as string) : JSON.stringify(value))
}

export function handOverAll(values: HandOffs) {
  for (const key of Object.keys(values) as Key[]) handOver(key, values[key] as Stored<Key>)
}

export function received<Name extends Key>(key: Name): Received<Name> {
  const text = getLocVal(key)
  if (isText(key)) return text as Received<Name>
  return JSON.parse(text || (key in lists ? '[]' : '{}'))
}
