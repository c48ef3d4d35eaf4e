// An approved order as the server takes it, with what may still be filled in.
import { only } from '@/parts/form/forms'
import { isSale, type OrderItem } from '@/records/order'
import { sentPartner } from '../form/orderHead'
import type { StoredOrder } from './storedOrder'

/** What the server takes back as it was read. */
const settled = [
  'id',
  'no',
  'payModeKey',
  'deliveryModeKey',
  'currencyKey',
  'tradeClauseKey',
  'deptName',
  'orderTime',
  'proviceKey',
  'saleRegionKey',
  'settlementMode',
  'exchangeRate',
  'chanceId',
  'memo',
  'selfPlace',
  'ownerId',
  'paymentTermsStr',
  'sapContactNO',
]
/** Of a line, what is missing travels as the empty text. */
const lineTexts = [
  'cashAdvance',
  'salePrice',
  'memo',
  'costPrice',
  'goodSourceRegionValue',
  'supplierName',
] as const
const withTexts = (item: OrderItem) => ({
  ...item,
  ...Object.fromEntries(lineTexts.map(field => [field, item[field] ?? ''])),
})

/** The server keeps what isn't sent, such as the place that the goods go to. */
function partnerOf({ head, record }: StoredOrder) {
  if (!isSale(head)) return sentPartner(head)
  const { customerId, fullName: customerName, deliveryAddress } = record
  const sellerCompanyKey = head.companyKey
  return {
    salesForm: { customerId: Number(customerId), customerName, deliveryAddress, sellerCompanyKey },
  }
}

export function sentCompletion(order: StoredOrder) {
  const { head, record } = order
  return {
    ...only(settled, record),
    type: record.typeKey,
    credited: Number(record.creditedKey),
    businessId: Number(head.businessId),
    deptId: Number(record.deptId),
    priceListId: Number(record.priceListId),
    orderBizType: Number(record.orderBizType),
    ...partnerOf(order),
    items: (record.items ?? []).map(withTexts),
  }
}
