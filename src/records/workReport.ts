/** What has been counted for the period of a report. */
export interface ReportCounts {
  orderAmount: number | string
  callRecord: number | string
  visitSign: number | string
  customerVisit: number | string
  newCustomers: number | string
  customerOrderAmount: number | string
}

/** A visit report or a new customer behind a count. */
export interface CountedRecord {
  id: number
  /** The author. */
  creator: number
  createTime: number
  operContent: string
  /** The customer. */
  operId: number
}

/** What the server knows for a new report: the counts, the plan of the last one, and who reviews it. */
export interface WorkReportCounters extends ReportCounts {
  lastPlan: string
  leader: number | null
  leaderName: string
}

/** A report about a day or a week of work. Its texts are kept as reportText.ts says. */
export interface WorkReportRecord extends ReportCounts {
  id: number
  /** "1" a day, "2" a week. */
  type: string
  typeName: string
  /** "0" a draft, "1" submitted, "2" reviewed. */
  applyStatus: string
  ifDraft: boolean
  creator: number
  creatorName: string
  departmentName: string
  beginDate: number
  endDate: number
  /** The period as rows show it: 【2024-01-15】. */
  beginTimeStr: string
  endTimeStr: string
  createTime: number
  createTimeStr: string
  summary: string
  nextPlan: string
  lastPlan: string
  reviewId: number | null
  reviewName: string
  reviewOpinion: string
  /** The ids of those who get a copy, joined with ",", and their names. */
  cc: string
  ccName: string
  orderAmountStr: string
  /** "Y": the records of the author's people count, too. */
  ifContainSubor: string
  /** When the report was counted: the lists behind its counters end there. */
  dynamicTime: number
}
