// What is shown of an application for trial material.
import { formatDateTime } from '@/core/format'
import type { HeaderCard } from '@/parts/detail/HeaderCards.vue'
import type { DetailSection } from '@/parts/detail/recordDetail'
import type { TrialMoldItem, TrialMoldRecord } from '@/records/chance'

/**
 * Decides whether the details end with a decision: any status but this exact text counts as
 * decided.
 */
export const isPending = ({ status }: TrialMoldRecord) => status === '待审阅'
/**
 * Keyed by the status as the server words it. A status that is missing here gives undefined, so
 * the result row then has no value.
 */
const decisions: Record<string, string | undefined> = { 已审阅: '同意', 已驳回: '驳回' }

export const trialMoldCard = (application: TrialMoldRecord): HeaderCard => ({
  title: application.moldName,
  lines: [application.status, `总金额（元）：${application.totalAmount ?? ''}`],
})

/**
 * Handed straight to `map`, which supplies the index. Only the item at index 0 carries the
 * heading; the following ones have an empty title and so read as one list.
 */
const itemSection = (item: TrialMoldItem, index: number): DetailSection => ({
  title: index ? '' : '申请清单',
  rows: [
    ['商品牌号：', item.productMark],
    ['收货地址：', item.locations],
    ['单价（元）：', item.salePrice],
    ['数量：', item.num],
    ['基本计量单位：', item.productUnitName],
    ['总金额（元）：', item.saleAmount],
    ['仓库：', item.wareHouse],
    ['出库方式：', item.outgoingMode?.desc],
    ['备注：', item.itemMemo],
  ],
})

function decisionSection(application: TrialMoldRecord): DetailSection {
  const { status, refuseReson } = application
  // A reason counts only for a rejected application, even if an approved one holds some text.
  // Blanks alone trim to the empty text, which Boolean below turns into false, so the row is left
  // out rather than shown empty.
  const reason = status === '已驳回' && refuseReson?.trim()
  return {
    title: '审批信息',
    rows: [
      ['审批结果：', decisions[status]],
      Boolean(reason) && ['审批意见：', reason],
      ['审批人：', application.approverName],
      ['审批时间：', formatDateTime(application.approverTime)],
    ],
  }
}

export function trialMoldDetails(application: TrialMoldRecord): DetailSection[] {
  // Changes only the label of the address row; the value comes from `selfPlace` either way,
  // whether the goods are fetched or delivered.
  const isFetched = application.logisticsModeName === '自提'
  const basics: DetailSection = {
    title: '基本信息',
    rows: [
      ['申请部门：', application.deptName],
      ['申请人：', application.proposerName],
      ['项目名称/零件：', application.projectName],
      ['交货方式:', application.logisticsModeName],
      [isFetched ? '自提地址：' : '送货地址：', application.selfPlace],
      ['币种：', application.currencyName],
      ['是否试模料：', application.mouldMaterFlag === '1' ? '是' : '否'],
      ['试模结束时间：', formatDateTime(application.tmTime, true)],
      ['客户名称：', application.customerName],
      ['材料费：', application.materialFee],
      ['材料费承担者：', application.materCostBearerName],
      ['运费：', application.freight],
      ['运费承担者：', application.freightBearerName],
      ['原材料供应商：', application.materSupplierName],
      ['费用补偿方式：', application.costCompensation],
      ['创建时间：', formatDateTime(application.createTime)],
      ['备注：', application.moldMemo],
    ],
  }
  // Basics come first, then one section for each item, and the decision last. Missing items add no
  // section, and a pending application gets no decision, as nobody has decided yet.
  return [
    basics,
    ...(application.items ?? []).map(itemSection),
    ...(isPending(application) ? [] : [decisionSection(application)]),
  ]
}
