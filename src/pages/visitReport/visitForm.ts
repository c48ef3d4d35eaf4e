// A visit report as its forms hold it: its texts stand there as they are typed.
import { formatDateTime } from '@/core/format'
import { visitText } from '@/records/reportText'
import type {
  AssistingVisitor,
  DevelopmentStageChoice,
  VisitReportRecord,
  VisitSupplierRow,
} from '@/records/visitReport'
import { stageOf } from './developmentStages'

const { textareaTo, toTextarea } = visitText

const lines = (...headings: string[]) => headings.join('\n')
/** Headings that the user completes. */
export const templates = {
  visitingContent: lines(
    '洽谈事项：',
    '意见反馈（对供应商、产品、及服务要求）：',
    '成交情况（商品、数量、单价）：',
  ),
  followUp: lines('跟踪处理（洽谈所反馈的问题）：', '合作举措、计划：', '跨部门合作及支持： '),
  evaluation: lines(
    '客户拜访评价填写：',
    '1.整体印象： ',
    '2.合作诚意：',
    '3.商品特性、用途认知情况：',
    '4.新产品、替代品接受情况：',
  ),
}

export const newSupplier = (): VisitSupplierRow => ({
  supplier: '',
  goods: '',
  weight: '',
  priceTrend: '',
  cooperationAdv: '',
})

/** What depends on the customer, and is filled in from the last report about it. */
export const emptyReport = () => ({
  addr: '',
  respondents: '',
  contact: '',
  tel: '',
  /** The ids of the colleagues, joined with ",", and their names. */
  fellowWorkers: '',
  followNames: '',
  cc: '',
  ccNames: '',
  assistingVisitors: [] as AssistingVisitor[],
  stage: { subChanceCode: [] } as DevelopmentStageChoice,
  oaVisitDetailList: [newSupplier()],
  ...templates,
  summary: '',
  demand: '',
})
type Report = ReturnType<typeof emptyReport>

/** What is said of the visit. */
export const said = ['visitingContent', 'followUp', 'summary'] as const
export type Said = (typeof said)[number]

export interface VisitForm extends Report {
  /** A new report has none. */
  id?: number
  /** yyyy-MM-dd */
  visitDate: string
  customId: number | string
  customName: string
  /** 0 while the customer is still being developed. */
  developState?: number
  /** The word that selects the table of development stages: "trader" or "factory". */
  custTypeStr: string
  /** The last report about the customer, if there is one. */
  last?: VisitReportRecord
  /** What the user has typed for this visit, though it may read as it did last time. */
  typed?: Set<Said>
}

const supplierTexts = ['supplier', 'goods', 'weight', 'priceTrend', 'cooperationAdv'] as const
/** Converts the texts of a present supplier. */
function withTexts(row: VisitSupplierRow, convert: (text: string) => string): VisitSupplierRow {
  const texts = supplierTexts.map(field => [field, convert(row[field])])
  return { ...row, ...Object.fromEntries(texts) }
}

/** What is out of sight can't be corrected: it is cut to what a report takes of it. */
export const demandOf = (kept: string | null) => toTextarea(kept).slice(0, 200)
const evaluationOf = (kept: string | null) => toTextarea(kept).slice(0, 500)

/** What a stored report says of the visit; it may lack any text. */
export function reportOf(record: VisitReportRecord): Report {
  const { assistingVisitors, oaVisitDetailList } = record
  return {
    addr: record.addr ?? '',
    respondents: record.respondents ?? '',
    contact: record.contact ?? '',
    tel: record.tel ?? '',
    fellowWorkers: record.fellowWorkers ?? '',
    followNames: record.followNames ?? '',
    cc: record.cc ?? '',
    ccNames: record.ccNames ?? '',
    assistingVisitors: (assistingVisitors ?? []).map(visitor => ({
      ...visitor,
      name: visitor.realName,
    })),
    stage: stageOf(record),
    oaVisitDetailList: (oaVisitDetailList ?? []).map(row => withTexts(row, toTextarea)),
    visitingContent: toTextarea(record.visitingContent),
    followUp: toTextarea(record.followUp),
    evaluation: evaluationOf(record.evaluation),
    summary: toTextarea(record.summary),
    demand: demandOf(record.demand),
  }
}

export const draftOf = (record: VisitReportRecord): VisitForm => ({
  ...reportOf(record),
  id: record.id,
  visitDate: formatDateTime(record.visitDate, true),
  customId: record.customId ?? '',
  customName: record.customName ?? '',
  developState: record.developState,
  custTypeStr: record.custTypeStr,
})

/** The report as it travels. */
export function sentReport(visit: VisitForm) {
  const { checkedCode, subChanceCode } = visit.stage
  return {
    visitDate: visit.visitDate,
    customId: visit.customId,
    customName: visit.customName,
    addr: visit.addr,
    contact: visit.contact,
    respondents: visit.respondents,
    tel: visit.tel,
    fellowWorkers: visit.fellowWorkers,
    assistingVisitors: visit.assistingVisitors,
    cc: visit.cc,
    developStage: checkedCode?.cvCode ?? '',
    missionObjectives: subChanceCode.map(({ cvCode }) => cvCode).join(','),
    oaVisitDetailList: visit.oaVisitDetailList.map(row => withTexts(row, textareaTo)),
    demand: textareaTo(visit.demand),
    evaluation: textareaTo(visit.evaluation),
    visitingContent: textareaTo(visit.visitingContent),
    followUp: textareaTo(visit.followUp),
    summary: textareaTo(visit.summary),
  }
}
