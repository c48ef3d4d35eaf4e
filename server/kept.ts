// The records in the form in which the server keeps them. Texts that stand for codes and ids are looked up
// when a record is read; how it travels then, src/records says.
import type { LeaveRecord, TripRecord } from '../src/records/absence.ts'
import type { ActivityRecord, ActivityReply } from '../src/records/activity.ts'
import type { DeliveryAddressRecord } from '../src/records/address.ts'
import type { PriceListLine, PriceListRecord } from '../src/records/catalog.ts'
import type { ChanceRecord, StoredChanceItem, TrialMoldRecord } from '../src/records/chance.ts'
import type { ContactRecord } from '../src/records/contact.ts'
import type { CustomerRecord } from '../src/records/customer.ts'
import type { DemandRecord } from '../src/records/demand.ts'
import type { DeliveryNote, DeliveryNoteRow } from '../src/records/delivery.ts'
import type { MemberRecord } from '../src/records/member.ts'
import type { ApprovalItem, MessageRecord } from '../src/records/message.ts'
import type { OrderItem, OrderRecord } from '../src/records/order.ts'
import type { PreOrderItem, PreOrderRecord } from '../src/records/preOrder.ts'
import type { ProductRecord, ProductReview } from '../src/records/product.ts'
import type { ScheduleRecord } from '../src/records/schedule.ts'
import type { SupplierRecord } from '../src/records/supplier.ts'
import type { TeamMemberRecord } from '../src/records/team.ts'
import type { VisitReportRecord } from '../src/records/visitReport.ts'
import type { WorkReportRecord } from '../src/records/workReport.ts'

export interface Staff extends MemberRecord {
  /** The name to sign in with. */
  account: string
  rights: number[]
  isAdmin: boolean
  /** "1" car material, "2" engineering material, anything else both. */
  deptType: string
  pools: number[]
  /** The member who leads; sees what their people own. */
  leaderId?: number
}

/** What every record with an owner and a team has. */
export interface Owned {
  id: number
  ownerId: number
  ownerName: string
  /** The customer or supplier that the record belongs to, and the opportunities that it is joined to. */
  customerId?: number
  supplierId?: number
  chanceIds?: number[]
  /** The pool in which a customer's or supplier's business stays. */
  poolId?: number
  /** A customer that waits in the pool for its next owner; the owner is the last one. */
  pooled?: boolean
  /** The one of the commercial staff who looks after an order. */
  businessId?: number | null
}

/** One who takes part in a record beside its owner. */
export type TeamMate = Pick<TeamMemberRecord, 'league' | 'level' | 'hasDynamicNoteRight'>

type LookedUpOfPartner =
  | 'regionName'
  | 'resClassName'
  | 'natureName'
  | 'tradeName'
  | 'payModeName'
  | 'countryName'
  | 'cityName'
  | 'enable'
  | 'enableName'
  | 'approvalViewStatus'
  | 'approvalViewStatusName'
  | 'deptName'
  | 'poolName'
  | 'custPool'
  | 'defAddr'
  | 'credentialsList'
type LookedUpOfCustomer = LookedUpOfPartner | 'custTypeName' | 'kindName' | 'hold' | 'deadLine'
type LookedUpOfSupplier = LookedUpOfPartner | 'supTypeName'
/** Whoever has entered a partner, whose it is by now. */
interface Entered {
  creator: number
}
export type Customer = Omit<CustomerRecord, LookedUpOfCustomer> &
  Owned &
  Entered & { pooled: boolean }
export type Supplier = Omit<SupplierRecord, LookedUpOfSupplier> & Owned & Entered
export type Partner = Customer | Supplier

type LookedUpOfChance =
  | 'serviceTypeName'
  | 'enpId'
  | 'enterpId'
  | 'fullName'
  | 'purchaseAmount'
  | 'stage'
  | 'carName'
  | 'massProdTime'
  | 'monthlyOutput'
  | 'projectCycle'
  | 'placeOrigin'
  | 'machineFactoryName'
  | 'projectTypeName'
  | 'priceName'
  | 'deptName'
  | 'deptCenterId'
  | 'creatorName'
  | 'updaterName'
type ChanceTime = 'createTime' | 'updateTime' | 'stageUpdTime' | 'endOrderTime'
export interface Opportunity extends Omit<ChanceRecord, LookedUpOfChance | ChanceTime>, Owned {
  customerId: number
  /** What messages and activities call it. */
  title: string
  stageCode: number
  /** The codes of the steps that are done of this stage. */
  doneSteps: number[]
  items: StoredChanceItem[]
  createTime: number
  updateTime: number
  stageUpdTime: number
  /** When the deal was won. */
  endOrderTime?: number
}

export interface TrialMold extends TrialMoldRecord {
  /** The opportunity that the material is tried for. */
  chanceId: number
  proposer: number
}

type LookedUpOfOrder =
  | 'typeValue'
  | 'statusValue'
  | 'orderBizTypeStr'
  | 'businessName'
  | 'createName'
  | 'deptName'
  | 'deptCenterId'
  | 'fullName'
  | 'enpId'
  | 'chanceId'
  | 'currencyValue'
  | 'countPrice'
  | 'priceAndCost'
  | 'priceUnit'
  | 'creditedValue'
  | 'tradeClauseValue'
  | 'sellCompanyValue'
  | 'buyerCompanyValue'
  | 'deliveryModeValue'
  | 'profit'
/** Car material and engineering material are kept in lists of their own. */
export interface Order extends Omit<OrderRecord, LookedUpOfOrder>, Owned {
  businessId: number | null
  items: OrderItem[]
}

/** An order as it stood after a change. */
export interface FormerOrder {
  id: number
  createTime: number
  order: Order
}

/** What is applied for: "0406" to change an order, "0407" to cancel it. */
export interface OrderApplication {
  id: number
  applyType: '0406' | '0407'
  no: string
  orderId: number
  reason: string
  applicant: number
  businessId: number | null
  deptId: number
  createTime: number
  /** "1" in approval, "2" refused, "3" approved. */
  applyStatus: string
  opinion?: string
  applyTime?: number
  /** The order as it is to be. */
  wanted?: Order
}

/** A delivery note for one product of an order: its row, and all that is known of it. */
export interface Delivery {
  id: number
  orderId: number
  itemId: number
  row: DeliveryNoteRow
  note: DeliveryNote
}

type LookedUpOfPreOrder =
  | 'status'
  | 'statusKey'
  | 'amount'
  | 'currencyType'
  | 'currencyStr'
  | 'priceUnit'
  | 'writeOffStatusStr'
  | 'applyDeptName'
  | 'applyName'
  | 'deliveryModeStr'
  | 'trialMoldTimeStr'
  | 'customerName'
  | 'supplierName'
  | 'chanceId'
/** Its owner is the applicant. */
export interface PreOrder extends Omit<PreOrderRecord, LookedUpOfPreOrder>, Owned {
  customerId: number
  supplierId: number
  currencyKey: string
  /** Whether an order has been made of it. */
  isOrdered: boolean
  isWrittenOff: boolean
  trialMoldTime: number
  items: PreOrderItem[]
}

type LookedUpOfContact = 'fullName' | 'deptName' | 'resourceId' | 'enpId' | 'srcType' | 'srcId'
export type Contact = Omit<ContactRecord, LookedUpOfContact> & Owned

export type Demand = DemandRecord & Owned & { customerId: number }

type LookedUpOfProduct =
  | 'categoryName'
  | 'unitName'
  | 'supplyName'
  | 'dangerTypeStr'
  | 'ciqCodeCodeStr'
  | 'resourceDeptName'
  | 'resourceDeptPath'
  | 'ownerName'
  | 'creatorName'
  | 'updaterName'
  | 'auditedStr'
  | 'approveFlag'
  | 'refuseFlag'
  | 'recallFlag'
export interface Product extends Omit<ProductRecord, LookedUpOfProduct> {
  /** The paths of the pictures. */
  imgUrls: string[]
  /** Who is to decide about the product, or has done so last. */
  auditor?: number
  approvalInfos: ProductReview[]
}

/** Where a product is delivered to, and at which price. */
export type PricedProduct = Omit<PriceListLine, 'productName'> & { productId: number }

export interface PriceList extends Omit<PriceListRecord, 'items'> {
  ownerId: number
  /** The department centre whose people see the prices. */
  deptCenterId: number
  items: PricedProduct[]
}

/** The kinds of records that have an owner and a team. */
export interface OwnedKinds {
  Customer: Customer
  Supplier: Supplier
  Chance: Opportunity
  CarOrder: Order
  Orders: Order
  PreOrder: PreOrder
  Contact: Contact
  Requirement: Demand
}
export type OwnedKind = keyof OwnedKinds
export type { PartnerKind } from '../src/records/partner.ts'

export type Address = DeliveryAddressRecord & { resourceType: string; resourceId: number }

/** An entry of the feed of a record. */
export interface Note extends Omit<ActivityRecord, 'host' | 'recordTypeTxt'> {
  kind: OwnedKind
  of: number
  reply?: ActivityReply[]
}

export interface StoredFile {
  id: number
  name: string
  path: string
  type: string
  data: Uint8Array<ArrayBuffer>
  /** The member who has uploaded it. */
  creator?: number
  /** The record whose documents list it; other files are named by the records that hold them. */
  kind?: OwnedKind
  of?: number
}

/** What every record has that its author lays before a reviewer, with copies for colleagues. It has no team. */
export interface Submitted {
  id: number
  /** The author. */
  creator: number
  reviewId: number | null
  /** The ids of the colleagues, joined with ",". */
  cc: string
}

type LookedUpOfVisitReport =
  | 'customName'
  | 'followNames'
  | 'ccNames'
  | 'developState'
  | 'custType'
  | 'custTypeStr'
  | 'creatorName'
  | 'reviewName'
export type VisitReport = Omit<VisitReportRecord, LookedUpOfVisitReport> & Submitted

type LookedUpOfWorkReport =
  | 'typeName'
  | 'ifDraft'
  | 'creatorName'
  | 'departmentName'
  | 'beginTimeStr'
  | 'endTimeStr'
  | 'createTimeStr'
  | 'reviewName'
  | 'ccName'
  | 'orderAmountStr'
export type WorkReport = Omit<WorkReportRecord, LookedUpOfWorkReport> & Submitted

type LookedUpOfAbsence = 'fellowWorkers' | 'fellowWorkersName' | 'creatorName' | 'approver'
/** Whoever comes along gets the copy. */
export type Leave = Omit<LeaveRecord, LookedUpOfAbsence | 'type' | 'approvalName'> & Submitted
export type Trip = Omit<TripRecord, LookedUpOfAbsence | 'applyDate' | 'approverStatusName'> &
  Submitted
export type Absence = Leave | Trip

type LookedUpOfSchedule = 'remindName' | 'participantName' | 'delFlagName'
export interface ScheduleEntry extends Omit<ScheduleRecord, LookedUpOfSchedule> {
  ownerId: number
}

export interface Message extends MessageRecord {
  category: string
  /** The customers that a reminder is about. */
  customers?: number[]
}

/** What waits for a member. */
export interface Inbox {
  pending: Message[]
  notices: Message[]
  reminders: Message[]
  /** The office workflow: what the member has submitted, and what waits for their approval. */
  submitted: ApprovalItem[]
  toApprove: ApprovalItem[]
}
