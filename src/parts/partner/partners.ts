/** What tells a customer from a supplier; `side` is the letter under which their addresses are kept. */
export const partners = {
  customer: { word: '客户', name: 'Customer', side: '0', address: '收货地址' },
  supplier: { word: '供应商', name: 'Supplier', side: 'J', address: '交提货地址' },
} as const

export type PartnerKind = keyof typeof partners
