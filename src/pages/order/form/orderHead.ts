// The head of an order while a form holds it. The lists only show its codes: one that comes late, or never, changes none.
import { formatDateTime, formatTimeStamp } from '@/core/format'
import { received } from '@/core/handOff'
import { me } from '@/core/rights'
import { isSale, type OrderRecord } from '@/records/order'
import type { CurrencyRate, OrderCompany } from '@/records/orderForm'

type SameInRecord =
  | 'typeKey'
  | 'currencyKey'
  | 'exchangeRate'
  | 'tradeClauseKey'
  | 'deliveryModeKey'
  | 'businessName'
  | 'ownerName'
  | 'deptName'

export interface OrderHead extends Pick<OrderRecord, SameInRecord> {
  /** The company of the group that sells, or buys. */
  companyKey: string
  /** The customer, or the supplier. */
  partnerId: number | string
  partnerName: string
  paymentTermsStr: string
  /** yyyy-MM-dd */
  deliveryTime: string
  selfPlace: string
  /** Where the goods are brought to, or handed over. */
  address: string
  memo: string
  businessId: number | string
  ownerId: number | string
  deptId: number | string
}

/** Codes may travel as numbers; the forms know them as texts. */
const text = (code?: number | string | null) => String(code ?? '')

/** Whoever makes an order owns it, unless they choose somebody else. */
export function ownedByMe() {
  const { deptId = '', deptName = '' } = me()
  return { ownerId: received('userId'), ownerName: received('userName'), deptId, deptName }
}

/** The head of an order that is there already. */
export function headOf(order: OrderRecord): OrderHead {
  const sale = isSale(order)
  const { exchangeRate, ownerId, ownerName, deptId, deptName } = order
  return {
    typeKey: text(order.typeKey),
    companyKey: text(sale ? order.sellerCompanyKey : order.buyerCompanyKey),
    partnerId: (sale ? order.customerId : order.supplierId) ?? '',
    partnerName: order.fullName ?? '',
    paymentTermsStr: order.paymentTermsStr ?? '',
    currencyKey: text(order.currencyKey),
    exchangeRate: exchangeRate ?? '',
    deliveryTime: formatDateTime(order.deliveryTime, true),
    deliveryModeKey: text(order.deliveryModeKey),
    selfPlace: order.selfPlace ?? '',
    address: (sale ? order.deliveryAddressStr : order.takeDeliveryAddress) ?? '',
    tradeClauseKey: text(order.tradeClauseKey),
    memo: order.memo ?? '',
    businessId: order.businessId ?? '',
    businessName: order.businessName ?? '',
    ownerId,
    ownerName,
    deptId,
    deptName,
  }
}

export const companyOf = ({ companyKey }: OrderHead, companies: OrderCompany[]) =>
  companies.find(({ companyCode }) => companyCode === companyKey)

/** Some companies sell without trade terms. */
export const hasTradeTerms = (head: OrderHead, companies: OrderCompany[]) =>
  !isSale(head) || companyOf(head, companies)?.tradeRequired !== '0'

/** The rate follows the currency; without any rates it stays. */
export function takeRate(
  head: Pick<OrderHead, 'currencyKey' | 'exchangeRate'>,
  rates: CurrencyRate[],
) {
  if (!rates.length) return
  const rate = rates.findLast(({ code }) => code === head.currencyKey)
  head.exchangeRate = rate?.convertRate ?? ''
}

/** No currency keeps the rate of another one, also when its own can't be read. */
export function takeCurrency(head: OrderHead, currencyKey: string) {
  if (currencyKey !== head.currencyKey) Object.assign(head, { currencyKey, exchangeRate: '' })
}

/** Goods never go to another partner's address, nor are they fetched at another supplier's. */
export function takePartner(head: OrderHead, partnerId: number | string, partnerName: string) {
  const isSame = String(partnerId) === String(head.partnerId)
  Object.assign(head, { partnerId, partnerName })
  if (isSame) return
  head.address = ''
  if (!isSale(head)) head.selfPlace = ''
}

/** Goods that are brought are fetched nowhere. The form keeps the place: the user may turn back to it. */
export const sentSelfPlace = ({ deliveryModeKey, selfPlace }: OrderHead) =>
  deliveryModeKey === '2' ? '' : selfPlace

/** Nothing is delivered on a day that has passed: the form asks for another one. */
export const dayToCome = (day: string) => (day < formatDateTime(Date.now(), true) ? '' : day)

/** The first moment of the day of delivery. */
export const deliveryStamp = ({ deliveryTime }: OrderHead) =>
  deliveryTime ? formatTimeStamp(deliveryTime) : ''

/** Whoever an order is placed with supplies all of its products, whoever does so usually. */
export const supplierOf = ({ partnerId, partnerName }: OrderHead) => ({
  supplierId: Number(partnerId),
  supplierName: partnerName,
})

/** What every form sends of the partner. */
export function sentPartner(head: OrderHead) {
  const { partnerId, partnerName, address, companyKey } = head
  if (isSale(head)) {
    return {
      salesForm: {
        customerId: Number(partnerId),
        customerName: partnerName,
        deliveryAddress: '',
        deliveryAddressStr: address,
        sellerCompanyKey: companyKey,
      },
    }
  }
  return {
    purchaseForm: {
      ...supplierOf(head),
      takeDeliveryAddress: address,
      buyerCompanyKey: companyKey,
    },
  }
}
