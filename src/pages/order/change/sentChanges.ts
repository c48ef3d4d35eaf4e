// A changed order as the server takes it.
import { formatDateTime } from '@/core/format'
import { isSale } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import {
  deliveryStamp,
  sentPartner,
  sentSelfPlace,
  supplierOf,
  type OrderHead,
} from '../form/orderHead'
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
function sentLine(line: OrderLine, head: OrderHead) {
  const ofSale = {
    supplierId: String(line.supplierId ?? ''),
    supplierName: line.supplierName,
    auditer: line.auditer,
    salePrice: String(line.salePrice),
  }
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
    ...(isSale(head) ? ofSale : supplierOf(head)),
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
    updateTime: order.record.updateTime,
    items: order.lines.map(line => ({
      ...sentLine(line, order.head),
      purchasePrice: String(line.salePrice),
    })),
  }
}

/**
 * The application to change an approved order. The reason travels under the name that cancellations have for it. The last
 * change doesn't travel: after a lost answer it is the application itself, and another try has to read like the first.
 */
export function sentApplication(order: StoredOrder) {
  const sale = isSale(order.head)
  return {
    ...sentHead(order),
    invalidReason: order.reason,
    items: order.lines.map(line => ({
      ...sentLine(line, order.head),
      ...(sale ? { auditer: line.auditer ?? '' } : { purchasePrice: String(line.salePrice) }),
      id: line.id,
      costPrice: Number(line.costPrice),
      wareHouse: '',
    })),
  }
}
