// What the dashboards tell of customers and visits, and how they ask for the customers behind a figure.
import type { CustomerRow } from './customer'

/** How many customers or visits a salesperson has. */
export interface PersonCount {
  ownerId: number
  realName: string
  nums: number
}

/** How many customers have come to a stage, or how often one was visited in it. */
export interface StageCount {
  developStage: string
  developStageName: string
  nums: number
}

/** Customers or visits, by what the customer is: a factory (f) or a trader (m). */
export interface TypeCounts {
  fNum: number
  mNum: number
}

/** The customers that are still being developed: those to be visited, and those who have been. */
export interface VisitedCounts extends TypeCounts {
  planneNums: number
}

/** The visits to customers that are still being developed, and to those who have been. */
export interface VisitCounts extends TypeCounts {
  developedfNum: number
  developedmNum: number
}

/** 0 a trader, 1 a factory. */
export type CustTypeCode = 0 | 1
/** 0 still being developed, 1 developed. */
export type DevelopStatusCode = 0 | 1

/** The department and the time of a figure. The dates only count with the type "5". */
export interface FigureSpan {
  deptPath: string
  /** "1" to "4" this week, month, quarter or year, "5" the two dates, "" any time. */
  timeSearchType: string
  beginTime?: string
  endTime?: string
}

/** The customers that were won in a time: of one type, of one salesperson, or all. */
export interface DevelopedCustomerQuery {
  pageName: 'Customerdevelopment'
  calldata: FigureSpan & { custType?: CustTypeCode; salesMan?: number }
}
/** The customers that have come to a stage. */
export interface StageCustomerQuery {
  pageName: 'Developmentstage'
  calldata: { deptPath: string; custType: CustTypeCode; developStage: string }
  stageName: string
}
export type DashboardCustomerQuery = DevelopedCustomerQuery | StageCustomerQuery

/** The customers that were visited: those of a bar, or those of one salesperson. */
export interface VisitedCustomerQuery {
  pageName: 'openCumList'
  calldata: FigureSpan & {
    /** 2 counts customers, 3 their visits. */
    searchType: 2 | 3
    custType?: CustTypeCode | ''
    developStatus?: DevelopStatusCode | ''
    salesMan?: number
  }
}

/** A customer with the number of its visits that were counted. */
export type VisitedCustomerRow = CustomerRow & { visitTimes: number }
