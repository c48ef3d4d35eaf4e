// What the tab 详细资料 of a customer shows.
import { formatDateTime } from '@/core/format'
import { addressText } from '@/core/regions'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import type { Feed } from '@/parts/feed/feed'
import { partnerSections, rowGroups } from '@/parts/partner/partnerSections'
import type { CustomerRecord } from '@/records/customer'

/**
 * The type DetailRow[2] is the third place of a row, so the caller decides what stands beside the
 * delivery address and this function only passes it through. The feed may be undefined and goes to
 * partnerSections as it is.
 */
export function customerDetails(
  customer: CustomerRecord,
  feed: Feed | undefined,
  addressButton: DetailRow[2],
): DetailSection[] {
  // The section function is already tied to this customer, which is why the calls below name
  // fields without passing the record. Files and audits are lists of sections and are spread into
  // their places.
  const { section, files, audits } = partnerSections('Customer', customer, feed)
  // Compares the displayed type name, not a code: if that wording changes, the eight machine and
  // market rows below disappear. For other customers each of those entries is false, so section
  // has to go on accepting false among its rows.
  const factory = customer.custTypeName === '工厂'
  // A bare string hands section just a field name, while a pair brings its own label and a
  // finished value, as for dates that are formatted first or fields whose label differs here. The
  // order of the entries is the order handed on.
  return [
    section('基本信息', [
      ['客户所有人', customer.ownerName],
      'fullName',
      'regionName',
      'resClassName',
      ['客户类型', customer.custTypeName],
      ['收货地址', addressText(customer.defAddr), addressButton],
      'countryName',
      'province',
      'cityName',
      ['客户地址', customer.locations],
      'enFullName',
      'name',
      ['对接部门', customer.contactDept],
      'postCode',
      'nsCodeName',
      ['客户级别', customer.kindName],
      'tel',
      'faxNo',
      ['邮箱', customer.email],
      'webSite',
      ['业务覆盖地区', customer.coverArea],
      'intro',
    ]),
    section('工商信息', [
      'tradeName',
      ['统一社会信用代码', customer.licenseNo],
      'natureName',
      'regTime',
      'regCapital',
      'employees',
      'scope',
      ['工商注册', customer.regName],
    ]),
    section('交易信息', rowGroups.trading),
    ...files,
    section('其他信息', [
      'supplyChainStatusName',
      ['装运工厂', customer.sapPlantNoName],
      'languageName',
      'coveredArea',
      'procurementMode',
      factory && ['注塑机台数', customer.injeMachNum],
      factory && ['挤出机台数（单螺杆）', customer.extrMachSnum],
      factory && ['挤出机台数（双螺杆）', customer.extrMachDnum],
      factory && ['产品种类', customer.category],
      factory && ['用途', customer.purpose],
      factory && ['淡旺季分布', customer.lowPeakSeason],
      factory && ['下游发展趋势', customer.downTrend],
      factory && ['内外销比例', customer.salesRate],
    ]),
    section('所属信息', [
      'deptName',
      'poolName',
      ['SAP销售组织', customer.sapSalesPurchaseNoName],
      ...rowGroups.accounting,
    ]),
    section('系统信息', [
      ...rowGroups.history,
      ['认领日期', formatDateTime(customer.holdTime)],
      ['到期日期', formatDateTime(customer.deadLine)],
      ['领用状态', customer.hold ? '已领取' : '未领取'],
      'locked',
      ['审批人', customer.approverName],
    ]),
    ...audits,
  ]
}
