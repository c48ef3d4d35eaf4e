// New orders, as the app sends them, and what their forms are filled in from.
import { orderKinds, type OrderItem } from '../../src/records/order.ts'
import type { CurrencyRate } from '../../src/records/orderForm.ts'
import { need, recordSeenBy } from '../access.ts'
import { isApproved } from '../approvals.ts'
import { companies, currencies } from '../codes.ts'
import { body, find, ok, refuseForm, type Routes } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import { approversFor, needsApprover } from '../lineApprovers.ts'
import { submitOrder } from '../orderApprovals.ts'
import type { World } from '../world.ts'
import { linkTo, tell } from './activities.ts'
import { chancesOf, kindOfOrder } from './orders.ts'
import { sentOrder, type SentOrder, type SentOrderLine } from './sentOrder.ts'
import { join } from './teams.ts'

/** What the form of a sale or of a purchase calls its rows. */
const wordsOf = ({ salesForm }: SentOrder) => (salesForm ? orderKinds.sale : orderKinds.purchase)

export function partnerFor(world: World, me: Staff, sent: SentOrder) {
  const { salesForm, purchaseForm } = sent
  const id = salesForm ? salesForm.customerId : purchaseForm?.supplierId
  if (!Number(id)) refuseForm(`请选择${wordsOf(sent).partner}名称！`)
  const partner = recordSeenBy(world, me, salesForm ? 'Customer' : 'Supplier', id)
  if (!isApproved(partner)) refuseForm(`${partner.fullName}未启用`)
  return partner
}

/** A missing price is none, not 0. */
const figureOrNone = (sent?: number | string | null) =>
  sent === '' || sent == null ? null : Number(sent) || 0

/** What was typed is kept as a number. */
export function lineOf(world: World, sent: SentOrderLine, isSale: boolean): OrderItem {
  const { id, name, mark } = find(world.products, sent.productId, '该产品不存在')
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

/** What every form may set. */
export const headOf = (sent: SentOrder) => ({
  businessId: Number(sent.businessId) || null,
  currencyKey: sent.currencyKey ?? '1',
  exchangeRate: sent.exchangeRate ?? 1,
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

/** Writes down a new order. Nobody has approved it yet. */
export function addOrder(world: World, me: Staff, sent: SentOrder) {
  const partner = partnerFor(world, me, sent)
  const owner = find(world.staff, sent.ownerId, '该同事不存在')
  const isSale = 'custType' in partner
  const isForCars = String(sent.orderBizType) === '1'
  const list = isForCars ? world.carOrders : world.orders
  const now = Date.now()
  const number = String(list.length + 1).padStart(5, '0')
  const order: Order = {
    id: world.newId(),
    no: `${isForCars ? 'QC' : 'GC'}${new Date(now).getFullYear()}${number}`,
    typeKey: isSale ? '0' : '1',
    statusKey: '0',
    orderBizType: isForCars ? '1' : '2',
    approvingParty: '1',
    ownerId: owner.id,
    ownerName: owner.name,
    creator: me.id,
    deptId: owner.deptId,
    createTime: now,
    updateTime: now,
    orderTime: now,
    customerId: isSale ? partner.id : undefined,
    supplierId: isSale ? undefined : partner.id,
    chanceIds: isSale ? chancesOf(world, partner.id, [Number(sent.chanceId)]) : [],
    creditedKey: String(sent.credited ?? 0),
    ...headOf(sent),
    items: (sent.items ?? []).map(item => lineOf(world, item, isSale)),
  }
  list.unshift(order)
  const kind = kindOfOrder(order)
  // Whoever writes an order for a colleague may go on with it.
  join(world, kind, order, me.id, 2)
  tell(world, me, kind, order.id, '新建了订单')
  const link = linkTo(kind, order.id, order.no)
  tell(world, me, isSale ? 'Customer' : 'Supplier', partner.id, `新建了订单 ${link}`)
  return order
}

/** Nobody approves products that lack something. */
export function checkLines(
  world: World,
  sent: SentOrder,
  /** What the form calls those who approve a line. */
  approver = 'CRM利润中心',
) {
  const { items = [], salesForm, currencyKey = '' } = sent
  const { deal } = wordsOf(sent)
  if (!items.length) refuseForm('请选择产品！')
  for (const [i, item] of items.entries()) {
    const nth = `第${i + 1}个产品`
    const price = salesForm ? item.salePrice : item.purchasePrice
    if (!(Number(item.num) > 0)) refuseForm(`${nth}的数量必须大于0！`)
    if (!(Number(price) >= 0)) refuseForm(`${nth}的${deal}单价不能小于0！`)
    if (!salesForm) continue
    if (!item.supplierId) refuseForm(`请选择${nth}的供应商！`)
    if (needsApprover(item.supplierId) && !item.auditer) refuseForm(`请选择${nth}的${approver}！`)
    const approvers = approversFor(world, item.supplierId, currencyKey)
    const isOffered = approvers.some(({ auditorCode }) => auditorCode === item.auditer)
    if (item.auditer && !isOffered) refuseForm(`${nth}的${approver}已变更，请重新选择`)
  }
}

/** Some companies sell without trade terms. */
const hasTradeTerms = (company?: string) =>
  companies.find(({ companyCode }) => companyCode === company)?.tradeRequired !== '0'

/** Nobody approves an order that lacks something. */
export function checkComplete(sent: SentOrder) {
  const { salesForm, purchaseForm } = sent
  const words = wordsOf(sent)
  const company = salesForm ? salesForm.sellerCompanyKey : purchaseForm?.buyerCompanyKey
  const address = salesForm ? salesForm.deliveryAddressStr : purchaseForm?.takeDeliveryAddress
  const needsTradeTerms = Boolean(salesForm) && hasTradeTerms(company)
  const head = headOf(sent)
  const isFetched = head.deliveryModeKey === '1'
  const isMissing: [boolean, string][] = [
    [!company, `请选择${words.company}！`],
    [!head.paymentTermsStr, '请输入付款条款！'],
    [!head.currencyKey, '请选择币种！'],
    [!head.deliveryTime, '请选择交货时间！'],
    [!head.deliveryModeKey, '请选择交货方式！'],
    [isFetched && !head.selfPlace, '请输入自提地点！'],
    [!isFetched && !address, `请选择${words.address}！`],
    [needsTradeTerms && !head.tradeClauseKey, '请选择贸易条件！'],
    [!head.businessId, '请选择商务人员！'],
  ]
  const first = isMissing.find(([broken]) => broken)
  if (first) refuseForm(first[1])
}

/** An opportunity leads to orders of its own customer alone. */
function mayOrder(world: World, me: Staff, { chanceId, salesForm }: SentOrder) {
  need(me, 'addOrder')
  if (!chanceId) return
  const { customerId } = recordSeenBy(world, me, 'Chance', chanceId)
  if (customerId !== Number(salesForm?.customerId)) refuseForm('该销售机会属于其他客户')
}

export const orderFormRoutes: Routes = (api, world) => {
  api.post('/order/getCompany', c => ok(c, companies))
  // Some currencies have no rate.
  api.post('/unit/getUnitByCode', c => {
    const rates = currencies.filter(({ code }) => code !== 'JPY')
    return ok(
      c,
      rates.map(({ number, rate }): CurrencyRate => ({ code: number, convertRate: rate })),
    )
  })
  api.post('/supplyAuditor/getAuditor', async c => {
    const { suppIds = [], currency = '' } = await body(c, { suppIds: [Number], currency: String })
    return ok(
      c,
      [...new Set(suppIds)].flatMap(id => approversFor(world, id, currency)),
    )
  })

  api.post('/engineerOrder/save', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    mayOrder(world, me, sent)
    return ok(c, addOrder(world, me, sent).id)
  })
  api.post('/engineerOrder/saveSubmit', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    mayOrder(world, me, sent)
    checkLines(world, sent)
    checkComplete(sent)
    const order = addOrder(world, me, sent)
    submitOrder(world, me, order)
    return ok(c, order.id)
  })

  // The new id travels as the message.
  api.post('/engineerOrder/copy', async c => {
    const { me } = c.var
    need(me, 'copyOrder')
    const { id } = addOrder(world, me, await sentOrder(c))
    return ok(c, null, String(id))
  })
}
