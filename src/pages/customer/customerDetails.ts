// What the tab 详细资料 of a customer shows.
import { formatDateTime, formatDateTime2 } from '@/core/format'
import { addressText, cityToStr } from '@/core/regions'
import type { DetailSection } from '@/parts/detail/recordDetail'
import type { Feed } from '@/parts/feed/feed'
import type { CustomerRecord } from '@/records/customer'

const day = (time?: number | null) => (time ? formatDateTime(time, true) : '')
const moment = (time?: number | null) => (time ? formatDateTime(time) : '')

export function customerDetails(
  customer: CustomerRecord,
  newest: Feed['newest']['value'],
  editAddress: (() => void) | false,
): DetailSection[] {
  const { defAddr } = customer
  const inChina = customer.country === 'CN'
  const factory = customer.custTypeName === '工厂'
  const audits = customer.audits ?? [
    { statusStr: '', auditerName: '', updateTime: null, bizTypeStr: '' },
  ]
  return [
    {
      title: '基本信息',
      rows: [
        ['客户所有人', customer.ownerName],
        ['客户名称', customer.fullName],
        ['所属区域', customer.regionName],
        ['客户属性', customer.resClassName],
        ['客户类型', customer.custTypeName],
        [
          '收货地址',
          defAddr ? addressText(defAddr) : '',
          editAddress && { text: '编辑', run: editAddress },
        ],
        ['国家', customer.countryName],
        ['省', inChina ? cityToStr(customer.addressCode) : customer.addressCode],
        ['城市', customer.cityName],
        ['客户地址', customer.locations],
        ['客户英文名称', customer.enFullName],
        ['客户名称简称', customer.name],
        ['对接部门', customer.contactDept],
        inChina && ['邮政编码', customer.postCode],
        ['区域代码', customer.nsCodeName],
        ['客户级别', customer.kindName],
        ['电话', customer.tel],
        ['传真号', customer.faxNo],
        ['邮箱', customer.email],
        ['网址', customer.webSite],
        ['业务覆盖地区', customer.coverArea],
        ['简介', customer.intro],
      ],
    },
    {
      title: '工商信息',
      rows: [
        ['行业', customer.tradeName],
        ['统一社会信用代码', customer.licenseNo],
        ['企业性质', customer.natureName],
        ['成立时间', day(customer.regTime)],
        ['注册资金', customer.regCapital],
        ['员工人数', customer.employees],
        ['经营范围', customer.scope],
        ['工商注册', customer.regName],
      ],
    },
    {
      title: '交易信息',
      rows: [
        ['付款方式', customer.payModeName],
        ['付款条件', customer.payConditionName],
        ['国际贸易条件', customer.inationTradeClauseName],
        ['货币币种', customer.monetaryCurrencyName],
        ['交货方式', customer.deliveryMode],
      ],
    },
    ...(['1', '2'].includes(customer.approvalViewStatus)
      ? [{ title: '公司资质', files: customer.credentialsList ?? [] }]
      : []),
    {
      title: '其他信息',
      rows: [
        ['所属供应链地位', customer.supplyChainStatusName],
        ['装运工厂', customer.sapPlantNoName],
        ['通讯语言', customer.languageName],
        ['建筑面积', customer.coveredArea],
        ['采购模式', customer.procurementMode],
        factory && ['注塑机台数', customer.injeMachNum],
        factory && ['挤出机台数（单螺杆）', customer.extrMachSnum],
        factory && ['挤出机台数（双螺杆）', customer.extrMachDnum],
        factory && ['产品种类', customer.category],
        factory && ['用途', customer.purpose],
        factory && ['淡旺季分布', customer.lowPeakSeason],
        factory && ['下游发展趋势', customer.downTrend],
        factory && ['内外销比例', customer.salesRate],
      ],
    },
    {
      title: '所属信息',
      rows: [
        ['所属部门', customer.deptName],
        ['所属公海', customer.poolName],
        ['SAP销售组织', customer.sapSalesPurchaseNoName],
        ['SAP账户组', customer.sapAccountGroupName],
        inChina && customer.sapAccountGroup === 'ZIND' && ['法人身份证号码', customer.cardNo],
        ['是否沃岚下属公司', customer.tolvarenOwnedFlagName],
        customer.tolvarenOwnedFlag === '1' && ['是否合并报表范围客户', customer.mergeRptFlagName],
        customer.mergeRptFlag === '1' && ['集团内编号', customer.groupNoName],
      ],
    },
    {
      title: '系统信息',
      rows: [
        ['最新活动记录时间', moment(newest?.createTime)],
        ['最新跟进人', newest?.creatorName],
        ['创建日期', moment(customer.createTime)],
        ['创建人', customer.creatorName],
        ['最新修改日期', moment(customer.updateTime)],
        ['最新修改人', customer.updaterName],
        ['认领日期', moment(customer.holdTime)],
        ['到期日期', moment(customer.deadLine)],
        ['领用状态', customer.hold ? '已领取' : '未领取'],
        ['锁定状态', customer.locked === '0' ? '未锁定' : '已锁定'],
        ['审批人', customer.approverName],
      ],
    },
    ...audits.map(
      (audit, i) =>
        ({
          title: i ? '' : '审批信息',
          rows: [
            [
              '审批结果',
              audit.status === '2'
                ? [audit.statusStr, audit.opinion].filter(Boolean).join('：')
                : audit.statusStr,
            ],
            ['审批人', audit.auditerName],
            ['审批时间', audit.updateTime ? formatDateTime2(audit.updateTime) : ''],
            ['来源', audit.bizTypeStr],
          ],
        }) satisfies DetailSection,
    ),
  ]
}
