import type { CodeDetailEntry } from './codes'

/** A present supplier of the visited customer. */
export interface VisitSupplierRow {
  supplier: string
  goods: string
  /** What the customer needs of it, in tons a month; a free text. */
  weight: string
  priceTrend: string
  cooperationAdv: string
}

export interface AssistingVisitor {
  memberId: number | string
  realName: string
  deptId: number | string
  deptPath: string
}

/** A report about a visit to a customer. Its longer texts are kept as reportText.ts says. */
export interface VisitReportRecord {
  id: number
  /** "0" a draft, "1" submitted, "3" reviewed. */
  states: string
  visitDate: number | null
  customId: number | null
  customName: string
  addr: string
  respondents: string
  contact: string
  tel: string
  /** The ids of those who came along, joined with ",", and their names. */
  fellowWorkers: string
  followNames: string
  assistingVisitors: AssistingVisitor[]
  /** The ids of those who get a copy, and their names. */
  cc: string
  ccNames: string
  demand: string
  evaluation: string
  visitingContent: string
  followUp: string
  summary: string
  /** The code of the stage that the customer has reached, and of its objectives, joined with ",". */
  developStage: string
  missionObjectives: string
  oaVisitDetailList: VisitSupplierRow[]
  /** 0: the customer is still being developed. */
  developState: number
  /** "0" a trader; the word selects the table of stages: "trader" or "factory". */
  custType: string
  custTypeStr: string
  creator: number
  creatorName: string
  reviewId: number | null
  reviewName: string
  reviewOpinion: string
  /** Where the visit has been recorded, if so. */
  visitingRecord: string
  submitTime: number | null
  updateTime: number
}

/** A report as lists have it: some facts have other names and forms there. */
export interface VisitReportRow {
  id: number
  statesId: string
  creator: number
  creatorName: string
  customName: string
  /** As it is shown. */
  visitDate: string
  department: string
  updateTime: number
  /** The name of the stage, and the names of its objectives. */
  developStage: string | null
  missionObjectives: string[] | null
  reviewId: number | null
}

/** The stage that a customer's development has reached, if any, and those of its objectives that are met. */
export interface DevelopmentStageChoice {
  checkedCode?: CodeDetailEntry
  subChanceCode: CodeDetailEntry[]
}
