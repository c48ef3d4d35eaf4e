// What the tab 详细资料 of a supplier shows.
import { addressText } from '@/core/regions'
import type { DetailSection } from '@/parts/detail/recordDetail'
import type { Feed } from '@/parts/feed/feed'
import { partnerSections, rowGroups } from '@/parts/partner/partnerSections'
import type { SupplierRecord } from '@/records/supplier'

/**
 * A bare field name leaves label and value to section, while a pair supplies both here, for values
 * that need another label or are worked out first, such as the delivery address. The order of the
 * array is the order of the sections.
 */
export function supplierDetails(supplier: SupplierRecord, feed?: Feed): DetailSection[] {
  // One call binds all three parts to the same supplier and feed. Files and audits are lists of
  // sections, hence the spreads below: an empty list adds nothing.
  const { section, files, audits } = partnerSections('Supplier', supplier, feed)
  return [
    section('基本信息', [
      'fullName',
      'resClassName',
      ['供应商类型', supplier.supTypeName],
      'countryName',
      'province',
      'cityName',
      ['地址', supplier.locations],
      'enFullName',
      'name',
      'postCode',
      'tel',
      'faxNo',
      'webSite',
      ['交提货地址', addressText(supplier.defAddr)],
      'intro',
    ]),
    section('工商信息', [
      'tradeName',
      ['工商执照', supplier.licenseNo],
      'natureName',
      'regTime',
      'regCapital',
      'employees',
      'scope',
    ]),
    section('交易信息', [
      ...rowGroups.trading,
      ['基于服务的开票验证', supplier.serverCheckFlagName],
      ['基于收货的发票验证', supplier.receiptCheckFlagName],
    ]),
    ...files,
    section('其他信息', [
      'supplyChainStatusName',
      'languageName',
      'coveredArea',
      'procurementMode',
    ]),
    section('所属信息', [
      'regionName',
      'nsCodeName',
      'deptName',
      'poolName',
      ['SAP采购组织', supplier.sapSalesPurchaseNoName],
      ...rowGroups.accounting,
    ]),
    section('系统信息', [...rowGroups.history, 'locked']),
    ...audits,
  ]
}
