// A new order on its way through its windows, and the draft of it that waits on the phone.
import { received, type StoredRecords } from '@/core/handOff'
import { me } from '@/core/rights'
import { createSteps } from '@/parts/form/steps'
import type { OrderHead } from '@/parts/order/orderHead'
import type { OrderForm } from '@/parts/order/orderLines'
import { getLocVal, setLocVal } from '@/platform/store'
import { orderKinds } from '@/records/order'

export interface NewOrder extends OrderForm {
  /** The opportunity that the order comes from. */
  chanceId: number | string
  /** Where its draft waits. */
  draftKey: string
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

export const newOrder = createSteps<NewOrder>(() => ({
  head: { ...emptyHead },
  lines: [],
  chanceId: '',
  draftKey: '',
}))

/** What the server hasn't answered yet: whoever has gone back waits before he goes on, so that nothing is sent twice. */
export const onTheWay = new WeakSet<object>()
export const stillOnTheWay = '订单正在提交中，请稍候！'

/** What the two kinds of new orders are called by other windows. */
export const entryOf = {
  sale: { window: 'AddOrder', draft: 'comeBackValueByOrder' },
  purchase: { window: 'AddPurchaseOrder', draft: 'comeBackValueByPurchOrder' },
}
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

/** Begins an order of the signed-in member, or goes on with the one that he has left here. */
export function beginOrder(kind: NewOrderKind, context: Context) {
  const order = newOrder.begin()
  const { code, id = '' } = context
  const { deptId = '', deptName = '' } = me()
  Object.assign(order.head, {
    typeKey: orderKinds[kind].code,
    ownerId: received('userId'),
    ownerName: received('userName'),
    deptId,
    deptName,
  })
  if (code === 'chanceId') order.chanceId = id
  // Every record that orders are started from has a draft of its own.
  order.draftKey = received('userCode') + entryOf[kind].draft + (code ? `/${code}/${id}` : '')
  const isKnown = takeDraft(order)
  const partner = partnerFrom(context)
  // The opportunity may be another customer's by now.
  const hasPassed = partner && String(partner.partnerId) !== String(order.head.partnerId)
  if (hasPassed) order.head.address = ''
  Object.assign(order.head, partner)
  return { order, isKnown }
}

export const keepDraft = ({ draftKey, head, lines }: NewOrder) =>
  setLocVal(draftKey, JSON.stringify({ head, lines }))
export const dropDraft = ({ draftKey }: NewOrder) => setLocVal(draftKey, '')

/** Answers whether there was a draft. */
function takeDraft(order: NewOrder) {
  const { head, lines = [] }: Partial<OrderForm> = JSON.parse(getLocVal(order.draftKey) || '{}')
  if (!head) return false
  Object.assign(order.head, head)
  order.lines = lines
  return true
}
