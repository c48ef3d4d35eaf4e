// What is read of an order for engineering material: as it is, as it was, and as somebody wants it.
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import { isSale, type OrderItem, type OrderModification, type OrderRecord } from '@/records/order'
import { orderSheet, origin, type RowName } from './orderRows'

/** Who approves a line of a sales order. */
const approver = (order: OrderRecord, item: OrderItem, label: string): DetailRow | false =>
  isSale(order) && Boolean(item.auditer) && [label, item.auditerName]

/** What the order as it is and as it was have each in a way of its own. */
interface Own {
  /** Behind the numbers of the accounting system. */
  colon: ':' | '：'
  place: 'handOverPlace' | 'deliveryPlace'
  total: DetailRow
  /** What those who approve a line are called. */
  approver: string
  end: RowName[]
}

function wholeOrder(order: OrderRecord, own: Own): DetailSection[] {
  const { section, products } = orderSheet(order)
  return [
    section('基本信息', [
      'owner',
      'partner',
      [`SAP订单号${own.colon}`, order.sapOrderNo],
      [`SAP合同号${own.colon}`, order.sapContactNO],
      'paymentTerms',
      'business',
      'company',
      'tradeClause',
      'deliveryMode',
      own.place,
      'currency',
      'rate',
      own.total,
      'deliveryTime',
      'memo',
    ]),
    section('其他信息', origin),
    ...products(item => [
      'mark',
      'cost',
      'price',
      'num',
      'unit',
      'knownAmount',
      'supplier',
      approver(order, item, own.approver),
      'profitCenter',
      'memo',
      isSale(order) && 'category',
    ]),
    section('', own.end),
  ]
}

export const engineeringOrder = (order: OrderRecord) =>
  wholeOrder(order, {
    colon: ':',
    place: 'handOverPlace',
    total: ['总金额：', order.countPrice === '' ? 0 : order.countPrice],
    approver: 'CRM利润中心：',
    end: ['opinion', 'applyTime'],
  })

export const formerOrder = (order: OrderRecord) =>
  wholeOrder(order, {
    colon: '：',
    place: 'deliveryPlace',
    total: ['总金额：', order.countPrice],
    approver: '审批人：',
    end: ['total', 'decision', 'decisionTime'],
  })

export function engineeringChange(application: OrderModification): DetailSection[] {
  const { section, products } = orderSheet(application)
  return [
    section('', [['订单修改申请单号：', application.applyNo]]),
    section('基本信息', [
      'no',
      'partner',
      'company',
      'paymentTerms',
      'currency',
      'deliveryTime',
      'deliveryMode',
      'handOverPlace',
      'tradeClause',
      'memo',
      'business',
      ['修改原因：', application.invalidReason],
    ]),
    ...products(item => [
      'mark',
      'num',
      'unit',
      'price',
      'amount',
      'supplier',
      approver(application, item, '审批人：'),
      'memo',
    ]),
    section('', ['total', ['审批状态：', application.applyResult], 'decision', 'decisionTime']),
  ]
}
