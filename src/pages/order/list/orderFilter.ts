// What the lists of orders are narrowed by in their side panel.
import { colleagues, type Chip, type ChipSource } from '@/parts/filter/filters'

/** A condition, by the field that it travels in; its chips are known, or picked from what is looked up. */
export interface Section {
  field: string
  title: string
  chips?: Chip[]
  from?: ChipSource<never>
  /** At most one is chosen, and travels without a list. */
  single?: boolean
}
export type Picks = Record<string, Chip[]>

export const nothingPicked = (sections: Section[]): Picks =>
  Object.fromEntries(sections.map(({ field }) => [field, []]))

export const holdsPicks = (picks: Picks = {}) =>
  Object.values(picks).some(({ length }) => length > 0)

/** The fields of a query; none until something has been confirmed. */
export function pickedFields(sections: Section[], picks?: Picks) {
  if (!picks) return {}
  const valueOf = ({ field, single }: Section) => {
    const ids = picks[field].map(({ id }) => id)
    return single ? ids[0] : ids
  }
  return Object.fromEntries(sections.map(section => [section.field, valueOf(section)]))
}

/** Customers that have orders, of one business line or of both. */
export const customersWithOrders = (bizType?: string): ChipSource<never> => ({
  request: customerName => ['POST', 'order/list/cusname', { customerName, bizType }],
  chip: ({ customerId, fullName }: { customerId: number; fullName: string }) => ({
    id: customerId,
    text: fullName,
  }),
})
const suppliersWithOrders = (bizType: string): ChipSource<never> => ({
  request: supplierName => ['POST', 'order/list/suppname', { supplierName, bizType }],
  chip: ({ supplierId, fullName }: { supplierId: number; fullName: string }) => ({
    id: supplierId,
    text: fullName,
  }),
})

export const owners: Section = { field: 'ownerIds', title: '销售组/采购组', from: colleagues }
export const customers = (bizType?: string): Section => ({
  field: 'cusIds',
  title: '客户名称',
  from: customersWithOrders(bizType),
})
export const suppliers = (bizType: string): Section => ({
  field: 'suppIds',
  title: '供应商名称',
  from: suppliersWithOrders(bizType),
})
export const contract: Section = {
  field: 'sapChoice',
  title: 'SAP合同号',
  chips: [
    { id: 1, text: '已填写' },
    { id: 0, text: '未填写' },
  ],
  single: true,
}
export const currencies: Section = {
  field: 'currencyIds',
  title: '币种',
  chips: [
    { id: 'RMB', text: '人民币' },
    { id: 'USD', text: '美元' },
    { id: 'EUR', text: '欧元' },
    { id: 'HKD', text: '港币' },
    { id: 'JPY', text: '日元' },
  ],
}
