// An order that is there already, while a form changes it.
import { formatDateTime } from '@/core/format'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { only } from '@/parts/form/forms'
import { deliveryStamp, headOf, sentPartner, type OrderHead } from '@/parts/order/orderHead'
import { linesOf, type OrderForm } from '@/parts/order/orderLines'
import { useLoaded } from '@/parts/window/loaded'
import { isSale, type OrderItem, type OrderRecord } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'

export interface StoredOrder extends OrderForm {
  /** As it was read. */
  record: OrderRecord
  /** Why it is to be changed. */
  reason: string
}

/** The order that the window was opened for; the values replace those of its head. */
export function useStoredOrder(values: Partial<OrderHead> = {}) {
  const id = usePage().startFrom('orderListID')
  return useLoaded(() => ['GET', path`order/${id}`], {
    begin: (record: OrderRecord): StoredOrder => ({
      record,
      head: { ...headOf(record), ...values },
      lines: linesOf(record),
      reason: '',
    }),
  })
}

/** What every form sends of the head. */
function sentHead({ head, record }: StoredOrder) {
  return {
    type: record.typeKey,
    id: record.id,
    no: record.no,
    credited: Number(record.creditedKey),
    paymentTermsStr: head.paymentTermsStr,
    deliveryModeKey: head.deliveryModeKey,
    businessId: head.businessId,
    currencyKey: head.currencyKey,
    tradeClauseKey: head.tradeClauseKey,
    deptId: Number(head.deptId),
    deptName: head.deptName,
    orderTime: record.orderTime,
    priceListId: record.priceListId,
    settlementMode: record.settlementMode,
    deliveryTime: deliveryStamp(head),
    selfPlace: head.selfPlace,
    memo: head.memo,
    sapContactNO: record.sapContactNO,
    exchangeRate: head.exchangeRate,
    ownerId: record.ownerId,
    chanceId: record.chanceId,
    orderBizType: record.orderBizType,
    ...sentPartner(head),
  }
}

/** What every form sends of a product. What was typed travels as a text. */
function sentLine(line: OrderLine, sale: boolean) {
  return {
    productId: String(line.productId),
    pName: line.pName,
    unitCode: line.unitCode,
    unitName: line.unitName,
    standardUnit: line.standardUnit,
    num: String(line.num),
    memo: line.memo ?? '',
    cashAdvance: line.cashAdvance,
    goodsSn: line.goodsSn,
    productCategory: line.productCategory,
    discount: line.discount,
    costPrice: line.costPrice,
    pMark: line.pMark,
    ...(sale && {
      supplierId: String(line.supplierId ?? ''),
      supplierName: line.supplierName,
      auditer: line.auditer,
      salePrice: String(line.salePrice),
    }),
  }
}

/** An order that nobody has approved yet. */
export function editedOrder(order: StoredOrder) {
  const head = sentHead(order)
  return {
    ...head,
    businessId: Number(head.businessId),
    orderTime: formatDateTime(head.orderTime),
    priceListId: Number(head.priceListId),
    orderBizType: Number(head.orderBizType),
    items: order.lines.map(line => ({
      ...sentLine(line, isSale(order.head)),
      purchasePrice: String(line.salePrice),
    })),
  }
}

/** The application to change an approved order. The reason travels under the name that cancellations have for it. */
export function wantedOrder(order: StoredOrder) {
  const sale = isSale(order.head)
  return {
    ...sentHead(order),
    invalidReason: order.reason,
    items: order.lines.map(line => ({
      ...sentLine(line, sale),
      ...(!sale && { purchasePrice: String(line.salePrice) }),
      id: line.id,
      costPrice: Number(line.costPrice),
      wareHouse: '',
    })),
  }
}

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

/** An approved order with what may still be filled in. The server keeps the rest. */
export function completedOrder({ head, record }: StoredOrder) {
  const { salesForm, purchaseForm } = sentPartner(head)
  return {
    ...only(settled, record),
    type: record.typeKey,
    credited: Number(record.creditedKey),
    businessId: Number(head.businessId),
    deptId: Number(record.deptId),
    priceListId: Number(record.priceListId),
    orderBizType: Number(record.orderBizType),
    salesForm: salesForm && {
      ...salesForm,
      deliveryAddressStr: undefined,
      deliveryAddress: record.deliveryAddress,
    },
    purchaseForm,
    items: (record.items ?? []).map(withTexts),
  }
}
