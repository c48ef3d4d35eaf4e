// What an order must say before anybody approves it.
import { refuseForm } from '../http.ts'
import { dayText, earliestToday } from '../time.ts'
import type { World } from '../world.ts'
import { companies } from './codes.ts'
import { approversFor, needsApprover } from './lineApprovers.ts'
import { headOf } from './orderContent.ts'
import { wordsOf, type SentOrder } from './sentOrder.ts'

/** Nobody approves products that lack something. */
export function checkLines(
  world: World,
  sent: SentOrder,
  /** What the form calls those who approve a line. */
  approver = 'CRM利润中心',
) {
  // An empty list is refused first, since the loop below would let an order without products
  // through. The first fault found ends the check, so lines are judged in the order they were
  // sent.
  const { items = [], salesForm, currencyKey = '', orderBizType } = sent
  const { deal } = wordsOf(sent)
  if (!items.length) refuseForm('请选择产品！')
  for (const [i, item] of items.entries()) {
    const nth = `第${i + 1}个产品`
    const price = salesForm ? item.salePrice : item.purchasePrice
    // Negating the comparison also catches a missing or unreadable number: NaN > 0 is false, just
    // as 0 > 0 is.
    if (!(Number(item.num) > 0)) refuseForm(`${nth}的数量必须大于0！`)
    // This has to come before the next check, because Number('') is 0 and would pass there. A
    // price of 0 that was really typed is accepted.
    if ((price ?? '') === '') refuseForm(`${nth}的${deal}单价不能为空`)
    if (!(Number(price) >= 0)) refuseForm(`${nth}的${deal}单价不能小于0！`)
    if (!salesForm) continue
    const isForCars = orderBizType === '1'
    // A car material line may go without a supplier, but once it names one it meets the same
    // checks as any other sale.
    if (!item.supplierId && isForCars) continue
    if (!item.supplierId) refuseForm(`请选择${nth}的供应商！`)
    const supplier = world.suppliers.find(({ id }) => id === Number(item.supplierId))
    if (supplier?.delFlag === '1') refuseForm(`${nth}的供应商已被删除，请重新选择！`)
    if (needsApprover(item.supplierId) && !item.auditer) refuseForm(`请选择${nth}的${approver}！`)
    // The choice depends on supplier and currency, so an approver picked before either changed may
    // no longer be offered. One that was sent without being needed is checked too.
    const approvers = approversFor(world, item.supplierId, currencyKey)
    const isOffered = approvers.some(({ auditorCode }) => auditorCode === item.auditer)
    if (item.auditer && !isOffered) refuseForm(`${nth}的${approver}已变更，请重新选择`)
  }
}

/** Some companies sell without trade terms. */
const hasTradeTerms = (company?: string) =>
  companies.find(({ companyCode }) => companyCode === company)?.tradeRequired !== '0'

/** Turning only the month of a date may have led to last year. */
export function checkDelivery({ deliveryTime }: SentOrder) {
  // A missing date passes here; checkComplete is what asks for it.
  const isPast = deliveryTime && dayText(deliveryTime) < earliestToday()
  if (isPast) refuseForm('交货时间不能早于今天！')
}

/** Nobody approves an order that lacks something. */
export function checkComplete(sent: SentOrder) {
  const { salesForm, purchaseForm } = sent
  const words = wordsOf(sent)
  const company = salesForm ? salesForm.sellerCompanyKey : purchaseForm?.buyerCompanyKey
  const address = salesForm ? salesForm.deliveryAddressStr : purchaseForm?.takeDeliveryAddress
  const needsTradeTerms = Boolean(salesForm) && hasTradeTerms(company)
  const head = headOf(sent)
  const isFetched = head.deliveryModeKey === '1'
  // Only the first broken entry is reported, so the order matters: without a delivery mode
  // isFetched is false, and the mode must be asked for before the address.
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
