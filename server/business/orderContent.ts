// What an order takes over from its forms.
import type { OrderItem } from '../../src/records/order.ts'
import { find, refuseForm } from '../http.ts'
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { recordSeenBy, refuseGone } from './access.ts'
import { isApproved } from './approvals.ts'
import { currencyOf } from './codes.ts'
import { wordsOf, type SentOrder, type SentOrderLine } from './sentOrder.ts'

/**
 * The presence of a sales form alone decides between customer and supplier, even if a purchase
 * form came along.
 */
export function partnerFor(world: World, me: Staff, sent: SentOrder) {
  const { salesForm, purchaseForm } = sent
  const id = salesForm ? salesForm.customerId : purchaseForm?.supplierId
  // A missing id gives NaN and an empty one 0, so both end here with a request to choose instead
  // of a failed lookup.
  if (!Number(id)) refuseForm(`请选择${wordsOf(sent).partner}名称！`)
  const kind = salesForm ? 'Customer' : 'Supplier'
  const partner = recordSeenBy(world, me, kind, id)
  refuseGone(kind, partner)
  // Being visible to the member isn't enough: an order can only name a partner whose approval is
  // through.
  if (!isApproved(partner)) refuseForm(`${partner.fullName}未启用`)
  return partner
}

/** A missing price is none, not 0. */
const figureOrNone = (sent?: number | string | null) =>
  sent === '' || sent == null ? null : Number(sent) || 0

/** What was typed is kept as a number. */
export function lineOf(world: World, sent: SentOrderLine, isSale: boolean): OrderItem {
  const { id, name, mark } = find(world.products, sent.productId, '该产品不存在')
  // The sent line is spread first so that the fields below win over anything sent under the same
  // names, such as an id or a product name. For a sale, num "12" becomes 12 and unreadable text 0,
  // while a salePrice of '' stays null and "0" becomes 0. The price of the other side is set to
  // null whatever was sent, and an approver who isn't among the staff gets an empty name.
  return {
    ...sent,
    id: world.newId(),
    productId: id,
    pName: name,
    pMark: mark,
    num: Number(sent.num) || 0,
    supplierId: Number(sent.supplierId) || null,
    salePrice: isSale ? figureOrNone(sent.salePrice) : null,
    purchasePrice: isSale ? null : figureOrNone(sent.purchasePrice),
    auditerName: world.staff.find(member => member.id === Number(sent.auditer))?.name ?? '',
  }
}

/** What every form may set. A form that couldn't read the rates sends none. */
export const headOf = ({ currencyKey = '1', ...sent }: SentOrder) => ({
  businessId: Number(sent.businessId) || null,
  currencyKey,
  exchangeRate: Number(sent.exchangeRate) || currencyOf(currencyKey).rate,
  paymentTermsStr: sent.paymentTermsStr ?? '',
  tradeClauseKey: sent.tradeClauseKey ?? '',
  sellerCompanyKey: sent.salesForm?.sellerCompanyKey ?? '',
  buyerCompanyKey: sent.purchaseForm?.buyerCompanyKey ?? '',
  deliveryModeKey: sent.deliveryModeKey ?? '',
  deliveryTime: sent.deliveryTime,
  selfPlace: sent.selfPlace ?? '',
  deliveryAddressStr: sent.salesForm?.deliveryAddressStr ?? '',
  takeDeliveryAddress: sent.purchaseForm?.takeDeliveryAddress ?? '',
  memo: sent.memo ?? '',
})
