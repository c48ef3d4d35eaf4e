// What the detail of a customer in the pool shows.
import { formatDateTime } from '@/core/format'
import { addressText, cityToStr } from '@/core/regions'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import type { Feed } from '@/parts/feed/feed'
import { partnerSections, rowGroups } from '@/parts/partner/partnerSections'
import type { PoolCustomerRecord } from '@/records/customer'

/**
 * Each row is either a bare field name, which goes to `section` as it is, or a tuple of label and
 * value, with the value worked out here. So a field that needs formatting or a label of its own
 * has to be a tuple. The tuples read the customer during the call: after a change of the record,
 * the sections have to be built again.
 */
export function poolCustomerDetails(
  customer: PoolCustomerRecord,
  feed: Feed,
  addressButton: DetailRow[2],
): DetailSection[] {
  // `section` comes already tied to this customer and feed, which is why the calls below pass only
  // a title and rows.
  const { section } = partnerSections('Customer', customer, feed)
  return [
    section('基础信息', [
      'fullName',
      ['客户类型', customer.custTypeName],
      ['客户所有人', customer.ownerName],
      ['客户级别', customer.kindName],
      ['客户属性', customer.typeName],
      ['企业性质', customer.nature],
      'tradeName',
      'regCapital',
      'regTime',
      ['工商注册', customer.regName],
      'scope',
      'coveredArea',
      'employees',
      ['省份', cityToStr(customer.addressCode)],
      'tel',
      'faxNo',
      ['地址', customer.locations],
      'intro',
      'deptName',
      'poolName',
      'regionName',
    ]),
    section('商品需求', [
      'procurementMode',
      ['业务覆盖地区', customer.coverArea],
      ['付款方式', customer.payMode],
      'deliveryMode',
      ['日常库存量', customer.inventoryOfDay],
    ]),
    section('其他信息', [
      ...rowGroups.history,
      ['收货地址', addressText(customer.defAddr), addressButton],
      ['工商执照', customer.licenseNo],
      'webSite',
      'locked',
      ['认领日期', formatDateTime(customer.holdTime)],
      ['到期日期', ''], // a claim ends only while somebody holds the customer
      ['状态', customer.statusName],
    ]),
  ]
}
