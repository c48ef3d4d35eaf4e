// A new order as the server takes it. What is no number travels as null; so does a missing price, which isn't 0.
import { blank } from '@/parts/form/forms'
import { isSale } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { currencyName } from '../currency'
import { deliveryStamp, sentPartner, sentSelfPlace, supplierOf } from '../form/orderHead'
import type { NewOrder } from './newOrder'

const priceOf = (typed: number | string) => (blank(typed) ? null : Number(typed))

export function sentNewOrder({ head, lines, chanceId, orderBizType, priceList }: NewOrder) {
  const sale = isSale(head)
  const { businessId, exchangeRate } = head

  const sentLine = ({ salePrice, ...line }: OrderLine) => ({
    ...line,
    productId: Number(line.productId),
    num: Number(line.num),
    // A purchase has its price twice: as typed, and as a number.
    ...(sale
      ? { salePrice: priceOf(salePrice) }
      : { salePrice, purchasePrice: priceOf(salePrice), ...supplierOf(head) }),
    auditer: line.auditer ?? '',
    moneyName: currencyName(head),
    cashAdvance: null,
    units: undefined, // the server has offered them
    wareHouse: '-',
    goodSourceRegionKey: '',
    isApproval: '0',
  })
  const ofKind = sale
    ? { credited: null, businessId: Number(businessId) || null, chanceId, sapContactNO: '' }
    : { credited: 0, businessId: Number(businessId), settlementMode: '', sapContactNo: '' }

  return {
    type: Number(head.typeKey),
    tradeClauseKey: head.tradeClauseKey,
    paymentTermsStr: head.paymentTermsStr,
    deliveryModeKey: head.deliveryModeKey,
    currencyKey: head.currencyKey,
    exchangeRate: String(exchangeRate) || (sale ? '' : 0),
    deliveryTime: deliveryStamp(head),
    memo: head.memo,
    deptId: Number(head.deptId),
    deptName: head.deptName,
    orderBizType,
    selfPlace: sentSelfPlace(head),
    ownerId: head.ownerId,
    ownerName: head.ownerName,
    ...ofKind,
    ...sentPartner(head),
    priceListId: priceList?.id ?? 0,
    priceName: priceList?.name ?? '',
    items: lines.map(sentLine),
  }
}
