// A changed order as the server takes it.
import { formatDateTime } from '@/core/format'
import { isSale } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { deliveryStamp, sentPartner, sentSelfPlace } from '../form/orderHead'
import type { StoredOrder } from './storedOrder'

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
    selfPlace: sentSelfPlace(head),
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

/** An order that nobody has approved yet. Where nobody is offered to approve a product, its `auditer` travels as null. */
export function sentEdit(order: StoredOrder) {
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
export function sentApplication(order: StoredOrder) {
  const sale = isSale(order.head)
  const ofSale = ({ auditer }: OrderLine) => ({ auditer: auditer ?? '' })
  const ofPurchase = ({ salePrice }: OrderLine) => ({
    supplierId: null,
    supplierName: null,
    purchasePrice: String(salePrice),
  })
  return {
    ...sentHead(order),
    invalidReason: order.reason,
    items: order.lines.map(line => ({
      ...sentLine(line, sale),
      ...(sale ? ofSale(line) : ofPurchase(line)),
      id: line.id,
      costPrice: Number(line.costPrice),
      wareHouse: '',
    })),
  }
}
