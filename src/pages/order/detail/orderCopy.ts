// An order as a new one is made of it.
import { formatDateTime } from '@/core/format'
import { isMe } from '@/core/rights'
import { isSale, type OrderItem, type OrderRecord } from '@/records/order'
import { dayToCome, ownedByMe } from '../form/orderHead'
import { dayOf } from './orderRows'

/**
 * Only these fields are cleaned by itemOf; a field left out here goes into the copy just as it was
 * read. The const assertion keeps the names literal, so that they can index an OrderItem.
 */
const textFields = [
  'costPrice',
  'cashAdvance',
  'memo',
  'salePrice',
  'goodSourceRegionValue',
  'supplierName',
  'itemProfitCenterStr',
] as const

/** What is missing travels as the empty text; some records hold the word "null". */
function itemOf(item: OrderItem) {
  const texts = textFields.map(name => {
    // Only null, undefined and the word "null" become empty: a price of 0 stays 0, because ?? does
    // not replace it as || would.
    const value = item[name]
    return [name, value === 'null' ? '' : (value ?? '')]
  })
  // The cleaned texts must be spread last, or the values as read would overwrite them.
  return { ...item, ...Object.fromEntries(texts) }
}

/** The copy is its maker's own; the business person makes it for the owner. */
export function copyOf(order: OrderRecord) {
  // All four values come from one source, so that the owner and the department cannot end up from
  // different people.
  const { ownerId, ownerName, deptId, deptName } = isMe(order.businessId) ? order : ownedByMe()
  const { fullName, customerId, supplierId } = order
  const partner = isSale(order)
    ? {
        salesForm: {
          customerId: Number(customerId),
          customerName: fullName,
          goodSourceRegionKey: order.goodSourceRegionKey,
          deliveryAddress: order.deliveryAddress,
          deliveryAddressStr: order.deliveryAddressStr,
          sellerCompanyKey: order.sellerCompanyKey,
        },
      }
    : {
        purchaseForm: {
          supplierId: Number(supplierId),
          supplierName: fullName,
          takeDeliveryAddress: order.takeDeliveryAddress,
          buyerCompanyKey: order.buyerCompanyKey,
        },
      }
  // A missing item list is sent as an empty one. The delivery day goes through dayToCome, by which
  // the order checks also recognise a day that is already past. The rate here is only the one the
  // order was read with: useOrderMenu hands the draft to takeRate before it is posted.
  return {
    type: order.typeKey,
    credited: Number(order.creditedKey),
    tradeClauseKey: order.tradeClauseKey,
    payModeKey: order.payModeKey,
    deliveryModeKey: order.deliveryModeKey,
    proviceKey: order.proviceKey,
    saleRegionKey: order.saleRegionKey,
    businessId: Number(order.businessId),
    currencyKey: String(order.currencyKey),
    exchangeRate: order.exchangeRate,
    deliveryTime: dayToCome(dayOf(order.deliveryTime)),
    memo: order.memo,
    deptId: Number(deptId),
    deptName,
    orderTime: formatDateTime(order.orderTime),
    settlementMode: order.settlementMode,
    chanceId: order.chanceId,
    orderBizType: order.orderBizType,
    priceListId: order.priceListId,
    sapContactNO: '',
    items: (order.items ?? []).map(itemOf),
    supplierId: Number(supplierId),
    supplierName: fullName,
    selfPlace: order.selfPlace,
    ownerId,
    ownerName,
    paymentTermsStr: order.paymentTermsStr,
    ...partner,
  }
}
