// What can be wrong with an order, and what each step of a form looks at, in its order.
import { checkNumber } from '@/core/format'
import { blank, isEmpty } from '@/parts/form/forms'
import { isSale, orderKind } from '@/records/order'
import type { LineApprover, OrderLine } from '@/records/orderForm'
import { isRequired } from './lineApprovers'
import { dayToCome } from './orderHead'
import { needsSuppliers, type OrderForm } from './orderLines'

export interface CheckedOrder extends OrderForm {
  approversOf?: (line: OrderLine) => LineApprover[]
  /** Whether the company sells by trade terms. */
  hasTradeTerms?: boolean
  /** Why the order is to be changed. */
  reason?: string
  /** What the form calls those who approve a line. */
  approverWord?: string
}

/** What nobody has typed is a number. It may have more decimals: a price for a kilogram comes from that for a ton. */
export const problemOf = (figure: number | string, kind: '1' | '2') => {
  const result = checkNumber(typeof figure === 'number' ? Math.floor(figure) : figure, kind)
  return result === 'true' ? '' : result
}

/** Each answers what it complains of, or nothing. */
const headChecks = {
  products: ({ lines }: CheckedOrder) => !lines.length && '请选择产品！',
  /** Nobody types it. */
  rate: ({ head: { exchangeRate } }: CheckedOrder) =>
    !blank(exchangeRate) && !Number(exchangeRate) && '汇率不能为0',
  partner: ({ head }: CheckedOrder) =>
    isEmpty(head.partnerId) && `请选择${orderKind(head).partner}名称！`,
  company: ({ head }: CheckedOrder) =>
    isEmpty(head.companyKey) && `请选择${orderKind(head).company}！`,
  tradeTerms: ({ head, hasTradeTerms }: CheckedOrder) =>
    isSale(head) && hasTradeTerms && isEmpty(head.tradeClauseKey) && '请选择贸易条件！',
  paymentTerms: ({ head }: CheckedOrder) => isEmpty(head.paymentTermsStr) && '请输入付款条款！',
  deliveryMode: ({ head }: CheckedOrder) => isEmpty(head.deliveryModeKey) && '请选择交货方式！',
  deliveryTime: ({ head }: CheckedOrder) => isEmpty(head.deliveryTime) && '请选择交货时间！',
  dayToCome: ({ head: { deliveryTime } }: CheckedOrder) =>
    !blank(deliveryTime) && !dayToCome(deliveryTime) && '交货时间不能早于今天！',
  selfPlace: ({ head }: CheckedOrder) =>
    head.deliveryModeKey === '1' && isEmpty(head.selfPlace) && '请输入自提地点！',
  address: ({ head }: CheckedOrder) =>
    head.deliveryModeKey === '2' &&
    isEmpty(head.address) &&
    (isSale(head) ? '请选择送货地址！' : '请输入交提货地址！'),
  addressOfChange: ({ head }: CheckedOrder) =>
    head.deliveryModeKey === '2' && isEmpty(head.address) && `${orderKind(head).address}不能为空！`,
  businessPerson: ({ head }: CheckedOrder) => !Number(head.businessId) && '请选择商务人员！',
  reason: ({ reason }: CheckedOrder) => isEmpty(reason) && '请输入修改原因！',
}

type LineCheck = (line: OrderLine, nth: string, order: CheckedOrder) => string | false
const priceOf = ({ head }: CheckedOrder) => `${orderKind(head).deal}单价`

/** The same for one line; `nth` names it. */
const lineChecks = {
  quantity: ({ num }, nth) => Number.isNaN(Number(num)) && `${nth}的数量不是数字！`,
  price: ({ salePrice }, nth, order) =>
    Number.isNaN(Number(salePrice)) && `${nth}的${priceOf(order)}不是数字！`,
  someQuantity: ({ num }, nth) => !(Number(num) > 0) && `${nth}的数量必须大于0！`,
  noNegativePrice: ({ salePrice }, nth, order) =>
    Number(salePrice) < 0 && `${nth}的${priceOf(order)}不能小于0！`,
  noNegativeNewPrice: ({ salePrice }, nth, order) =>
    Number(salePrice) < 0 && `${nth}的数量${priceOf(order)}不能小于0！`,
  exactQuantity({ num }, nth) {
    const problem = problemOf(num, '2')
    return problem && `${nth}的数量${problem}`
  },
  exactPrice({ salePrice }, nth, order) {
    const problem = problemOf(salePrice, '1')
    return problem && `${nth}的${priceOf(order)}${problem}`
  },
  supplier: ({ supplierName }, nth, order) =>
    needsSuppliers(order) && blank(supplierName) && `请选择${nth}的供应商！`,
  approver: (line, nth, { approversOf, approverWord = 'CRM利润中心' }) =>
    isRequired(approversOf?.(line) ?? []) &&
    isEmpty(line.auditer) &&
    `请选择${nth}的${approverWord}！`,
} satisfies Record<string, LineCheck>

type HeadCheckName = keyof typeof headChecks
type LineCheckName = keyof typeof lineChecks
/** What is checked first stands first. What stands in a row of its own is checked of every line in turn. */
export type Checklist = (HeadCheckName | LineCheckName[])[]

export const checklists = {
  newSale: ['partner'],
  newPurchase: ['rate', 'partner'],
  newLines: [
    'products',
    ['quantity', 'price', 'someQuantity', 'noNegativeNewPrice', 'supplier', 'approver'],
    ['exactPrice', 'exactQuantity'],
    'dayToCome',
  ],
  /** A draft may lack anything, but it takes only numbers for numbers. */
  draft: [['quantity', 'price']],
  submittedEdit: [
    'products',
    'tradeTerms',
    'paymentTerms',
    'selfPlace',
    'deliveryTime',
    'dayToCome',
    'company',
    ['supplier'],
    ['quantity', 'someQuantity', 'exactQuantity', 'exactPrice', 'approver'],
    'partner',
    'businessPerson',
    'address',
  ],
  change: [
    'deliveryMode',
    'selfPlace',
    ['quantity', 'someQuantity', 'price', 'noNegativePrice', 'supplier'],
    'products',
    'reason',
    'paymentTerms',
    'addressOfChange',
    'partner',
    'tradeTerms',
    'deliveryTime',
    ['exactQuantity', 'exactPrice', 'approver'],
  ],
} satisfies Record<string, Checklist>

function lineProblem(order: CheckedOrder, names: LineCheckName[]) {
  for (const [i, line] of order.lines.entries()) {
    const checks: LineCheck[] = names.map(name => lineChecks[name])
    const nth = `第${i + 1}个产品`
    const problem = checks.map(check => check(line, nth, order)).find(Boolean)
    if (problem) return problem
  }
}

/** The first thing that is wrong. */
export function orderProblem(order: CheckedOrder, checklist: Checklist) {
  for (const step of checklist) {
    const problem = typeof step === 'string' ? headChecks[step](order) : lineProblem(order, step)
    if (problem) return problem
  }
}
