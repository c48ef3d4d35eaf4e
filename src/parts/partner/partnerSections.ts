// The rows that the details of customers and suppliers share. A screen names the rows it shows, section by section.
import { formatDateTime, formatDateTime2 } from '@/core/format'
import { cityToStr } from '@/core/regions'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import type { Feed } from '@/parts/feed/feed'
import { partners, type AuditEntry, type PartnerKind, type PartnerRecord } from '@/records/partner'

/**
 * Builds every row at once, so that sections can pick them by name. A row that doesn't apply is
 * `false` instead of a pair: the postcode needs the country 'CN', and `cardNo` needs the account
 * group 'ZIND' as well. In China `addressCode` is a code that `cityToStr` turns into a name;
 * elsewhere it is already the typed name. Whatever isn't '0' in `locked`, even a missing value,
 * reads as locked.
 */
function rowsOf(kind: PartnerKind, partner: PartnerRecord, feed?: Feed) {
  const { word } = partners[kind]
  // The refs of the feed are read during the call, so the rows hold what was newest then; a later
  // entry shows only when the rows are built again. Without a feed, both newest rows start from
  // undefined.
  const newest = feed?.newest.value
  const inChina = partner.country === 'CN'
  return {
    fullName: [`${word}名称`, partner.fullName],
    enFullName: [`${word}英文名称`, partner.enFullName],
    name: [`${word}名称简称`, partner.name],
    resClassName: [`${word}属性`, partner.resClassName],
    countryName: ['国家', partner.countryName],
    province: ['省', inChina ? cityToStr(partner.addressCode) : partner.addressCode],
    cityName: ['城市', partner.cityName],
    postCode: inChina && ['邮政编码', partner.postCode],
    tel: ['电话', partner.tel],
    faxNo: ['传真号', partner.faxNo],
    webSite: ['网址', partner.webSite],
    intro: ['简介', partner.intro],

    tradeName: ['行业', partner.tradeName],
    natureName: ['企业性质', partner.natureName],
    regTime: ['成立时间', formatDateTime(partner.regTime, true)],
    regCapital: ['注册资金', partner.regCapital],
    coveredArea: ['建筑面积', partner.coveredArea],
    employees: ['员工人数', partner.employees],
    scope: ['经营范围', partner.scope],

    payModeName: ['付款方式', partner.payModeName],
    payConditionName: ['付款条件', partner.payConditionName],
    inationTradeClauseName: ['国际贸易条件', partner.inationTradeClauseName],
    monetaryCurrencyName: ['货币币种', partner.monetaryCurrencyName],
    deliveryMode: ['交货方式', partner.deliveryMode],
    procurementMode: ['采购模式', partner.procurementMode],
    supplyChainStatusName: ['所属供应链地位', partner.supplyChainStatusName],
    languageName: ['通讯语言', partner.languageName],

    regionName: ['所属区域', partner.regionName],
    nsCodeName: ['区域代码', partner.nsCodeName],
    deptName: ['所属部门', partner.deptName],
    poolName: ['所属公海', partner.poolName],
    sapAccountGroupName: ['SAP账户组', partner.sapAccountGroupName],
    cardNo: inChina && partner.sapAccountGroup === 'ZIND' && ['法人身份证号码', partner.cardNo],
    tolvarenOwnedFlagName: ['是否沃岚下属公司', partner.tolvarenOwnedFlagName],
    mergeRptFlagName: partner.tolvarenOwnedFlag === '1' && [
      '是否合并报表范围客户',
      partner.mergeRptFlagName,
    ],
    groupNoName: partner.mergeRptFlag === '1' && ['集团内编号', partner.groupNoName],

    newestTime: ['最新活动记录时间', formatDateTime(newest?.createTime)],
    newestName: ['最新跟进人', feed?.newestFollowUp.value?.creatorName],
    createTime: ['创建日期', formatDateTime(partner.createTime)],
    creatorName: ['创建人', partner.creatorName],
    updateTime: ['最新修改日期', formatDateTime(partner.updateTime)],
    updaterName: ['最新修改人', partner.updaterName],
    locked: ['锁定状态', partner.locked === '0' ? '未锁定' : '已锁定'],
  } satisfies Record<string, DetailRow | false>
}
/**
 * Derived from the rows themselves, so a misspelt name in a section or a group fails to compile.
 * This works because `satisfies` checks the rows without widening their keys to `string`.
 */
type RowName = keyof ReturnType<typeof rowsOf>

/** Rows that stand together wherever they stand. */
export const rowGroups = {
  trading: [
    'payModeName',
    'payConditionName',
    'inationTradeClauseName',
    'monetaryCurrencyName',
    'deliveryMode',
  ],
  accounting: [
    'sapAccountGroupName',
    'cardNo',
    'tolvarenOwnedFlagName',
    'mergeRptFlagName',
    'groupNoName',
  ],
  history: ['newestTime', 'newestName', 'createTime', 'creatorName', 'updateTime', 'updaterName'],
} as const satisfies Record<string, RowName[]>

/**
 * Stands in when a partner has no `audits` at all, so that the approval section still appears,
 * with empty values. An empty list isn't replaced and gives no section.
 */
const noAudit: AuditEntry = { statusStr: '', auditerName: '', updateTime: null, bizTypeStr: '' }
/**
 * Only the first entry carries the title, so several audits read as one block: index 0 gets the
 * heading, index 1 and later an empty one. The opinion is added for status '2' alone: a
 * `statusStr` of 'A' with the opinion 'B' shows 'A：B', and without an opinion just 'A', since the
 * filter drops the blank part and the colon with it.
 */
const auditSection = (
  { status, statusStr, opinion, auditerName, updateTime, bizTypeStr }: AuditEntry,
  i: number,
): DetailSection => ({
  title: i ? '' : '审批信息',
  rows: [
    ['审批结果', status === '2' ? [statusStr, opinion].filter(Boolean).join('：') : statusStr],
    ['审批人', auditerName],
    ['审批时间', formatDateTime2(updateTime)],
    ['来源', bizTypeStr],
  ],
})

/**
 * The rows are built once per call and shared by each `section` made from the result, so a changed
 * partner needs a new call.
 */
export function partnerSections(kind: PartnerKind, partner: PartnerRecord, feed?: Feed) {
  const rows = rowsOf(kind, partner, feed)
  // Files show in the approval states '1' and '2' only. `files` is then a list of one section,
  // even if the partner has no files, and otherwise an empty list, so a screen can spread it
  // without a check.
  const showsFiles = ['1', '2'].includes(partner.approvalViewStatus)
  const files = { title: '公司资质', files: partner.credentialsList ?? [] }
  return {
    /** The named rows in their order; a row of the screen's own stands among them as it is. */
    section: (title: string, entries: readonly (RowName | DetailRow | false)[]): DetailSection => ({
      title,
      rows: entries.map(entry => (typeof entry === 'string' ? rows[entry] : entry)),
    }),
    files: showsFiles ? [files] : [],
    audits: (partner.audits ?? [noAudit]).map(auditSection),
  }
}
