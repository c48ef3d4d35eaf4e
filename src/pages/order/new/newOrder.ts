// A new order on its way through its windows.
import { received, type StoredRecords } from '@/core/handOff'
import { me } from '@/core/rights'
import { createSteps } from '@/parts/form/steps'
import { getLocVal } from '@/platform/store'
import { closeWindow, stack, waiting } from '@/platform/windows'
import { orderKinds } from '@/records/order'
import type { OrderHead } from '../form/orderHead'
import { takeDraft, type DraftedOrder } from './orderDrafts'

export interface NewOrder extends DraftedOrder {
  /** The opportunity that the order comes from. */
  chanceId: number | string
}

const emptyHead: OrderHead = {
  typeKey: '0',
  companyKey: '',
  partnerId: '',
  partnerName: '',
  paymentTermsStr: '',
  currencyKey: '',
  exchangeRate: '',
  deliveryTime: '',
  deliveryModeKey: '',
  selfPlace: '',
  address: '',
  tradeClauseKey: '',
  memo: '',
  businessId: '',
  businessName: '',
  ownerId: '',
  ownerName: '',
  deptId: '',
  deptName: '',
}

export const useNewOrder = createSteps<NewOrder>(() => ({
  head: { ...emptyHead },
  lines: [],
  chanceId: '',
  draftKey: '',
}))

/** The windows that the order stands in, also in those that were left while it is sent. */
const windowsOf = (order: NewOrder) => [...stack, ...waiting].filter(({ task }) => task === order)
/** Whoever has gone back while the order is sent waits for the answer before going on: nothing is sent twice. */
export const isBeingSent = (order: NewOrder) => windowsOf(order).some(({ sending }) => sending > 0)
export const closeOrder = (order: NewOrder) => windowsOf(order).forEach(closeWindow)

/** By their drafts, the orders that were begun last. */
const latest = new Map<string, NewOrder>()
/** Whether its draft is still that of the order. */
export const isLatest = (order: NewOrder) => order === latest.get(order.draftKey)

/** What the two kinds of new orders are called by other windows. */
export const entryOf = {
  sale: { window: 'AddOrder', draft: 'comeBackValueByOrder' },
  purchase: { window: 'AddPurchaseOrder', draft: 'comeBackValueByPurchOrder' },
} as const
export type NewOrderKind = keyof typeof entryOf

type Context = Partial<StoredRecords['goToOrderList']>

/** The customer or supplier of the record that the order is started from. */
function partnerFrom({ code, id, CustomerId, CustomerName, SupplierName }: Context) {
  switch (code) {
    case 'customerId':
      return { partnerId: id, partnerName: CustomerName }
    case 'chanceId':
      return { partnerId: CustomerId, partnerName: CustomerName }
    case 'supplierId':
      return { partnerId: id, partnerName: SupplierName }
  }
}

/** Every record that orders are started from has a draft of its own. */
const draftKeyOf = (kind: NewOrderKind, { code, id }: Context) =>
  received('userCode') + entryOf[kind].draft + (code ? `/${code}/${id}` : '')

/** Begins an order of the signed-in member, or goes on with the one that was left here. */
export function beginOrder(kind: NewOrderKind, context: Context) {
  const { code, id = '' } = context
  const draftKey = draftKeyOf(kind, context)
  // Whoever has left an order that is still sent finds that one again, not a copy that could be sent, too.
  const steps = useNewOrder()
  const left = latest.get(draftKey)
  if (left && isBeingSent(left) && getLocVal(draftKey)) {
    return { order: steps.resume(left), isKnown: true }
  }

  const order = steps.begin()
  latest.set(draftKey, order)
  const { deptId = '', deptName = '' } = me()
  Object.assign(order.head, {
    typeKey: orderKinds[kind].code,
    ownerId: received('userId'),
    ownerName: received('userName'),
    deptId,
    deptName,
  })
  if (code === 'chanceId') order.chanceId = id
  order.draftKey = draftKey
  const isKnown = takeDraft(order)
  const partner = partnerFrom(context)
  // The opportunity may be another customer's by now.
  const hasPassed = partner && String(partner.partnerId) !== String(order.head.partnerId)
  if (hasPassed) order.head.address = ''
  Object.assign(order.head, partner)
  return { order, isKnown }
}
