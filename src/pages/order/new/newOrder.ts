// A new order on its way through its windows.
import { received, type StoredRecords } from '@/core/handOff'
import { createSteps } from '@/parts/form/steps'
import { getLocVal } from '@/platform/store'
import { leaveWindow, stack, waiting } from '@/platform/windows'
import { orderKinds } from '@/records/order'
import { ownedByMe, type OrderHead } from '../form/orderHead'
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
  // An order of car material begins outside of the app. Only a draft that says so goes on with one.
  orderBizType: '2',
}))

const openWindows = () => [...stack, ...waiting]
/** Gives the order up, unless it is on its way. Its draft stays. */
export const leaveOrder = (order: NewOrder) =>
  openWindows()
    .filter(({ task }) => task === order)
    .forEach(leaveWindow)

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

/**
 * Where the draft of the next order waits. Every record that orders are started from has a place of its own; while another
 * order has it, because it is on its way or has come back, the next one takes a place beside it.
 */
function draftKeyOf(kind: NewOrderKind, { code, id }: Context) {
  const { window, draft } = entryOf[kind]
  const key = received('userCode') + draft + (code ? `/${code}/${id}` : '')
  const forms = openWindows().filter(({ name }) => name === window)
  const taken = forms.map(({ task }) => (task as Partial<NewOrder> | undefined)?.draftKey)
  const free = [key, `${key}/2`, `${key}/3`, `${key}/4`].filter(place => !taken.includes(place))
  return free.find(getLocVal) ?? free[0] ?? key
}

/** Begins an order of the signed-in member, or goes on with a draft. */
export function beginOrder(kind: NewOrderKind, context: Context) {
  const { code, id = '' } = context
  const draftKey = draftKeyOf(kind, context)
  const order = useNewOrder().begin()
  Object.assign(order.head, { typeKey: orderKinds[kind].code, ...ownedByMe() })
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
