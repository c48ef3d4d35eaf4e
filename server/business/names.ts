// What records are called where they are named among others: in messages, and in the list of all activities.
import type { Owned, OwnedKind } from '../kept.ts'

export const kindNames: Record<OwnedKind | 'PoolCustomer', string> = {
  Customer: '客户',
  PoolCustomer: '公海客户',
  Supplier: '供应商',
  Chance: '销售机会',
  CarOrder: '汽车料订单',
  Orders: '工程料订单',
  PreOrder: '预订单',
  Contact: '联系人',
  Requirement: '商品需求',
}

/** Kinds of records have fields of their own for their names. */
interface Named {
  fullName?: string
  title?: string
  no?: string
  orderNo?: string
  name?: string
  material?: string
}

export function nameOf(record: Owned & Named) {
  const { fullName, title, no, orderNo, name, material } = record
  return fullName ?? title ?? no ?? orderNo ?? name ?? material ?? ''
}
