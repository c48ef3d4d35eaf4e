/*
 * Checks what an order form is refused for, without opening a page. The builders head and line
 * give a complete order, and problem lays the faults of a row over it and runs orderProblem with
 * the named checklist, so that a row states just what differs. The remaining tests cover the price
 * a chosen product starts with, and how rate and trade terms follow the currency and the company.
 */
import { expect, test } from 'vitest'
import { formatDateTime } from '@/core/format'
import { checklists, orderProblem, type CheckedOrder } from '@/pages/order/form/orderChecks'
import {
  hasTradeTerms,
  headOf,
  takeCurrency,
  takeRate,
  type OrderHead,
} from '@/pages/order/form/orderHead'
import { lineOf } from '@/pages/order/new/chosenProducts'
import type { OrderRecord } from '@/records/order'
import type { LineApprover, OrderLine } from '@/records/orderForm'
import type { OfferedProduct } from '@/records/product'

/**
 * The given values come last and win over the defaults. The delivery day in 2099 keeps the date
 * from being a fault unless a row makes it one.
 */
const head = (values: Partial<OrderHead> = {}): OrderHead => ({
  ...headOf({ typeKey: '0', fullName: '恒泰' } as OrderRecord),
  partnerId: 2001,
  companyKey: '1000',
  paymentTermsStr: '月结',
  currencyKey: '1',
  exchangeRate: '1',
  deliveryTime: '2099-03-05',
  deliveryModeKey: '2',
  address: '上海',
  tradeClauseKey: 'CIF',
  businessId: 1201,
  ...values,
})
const line = (values: Partial<OrderLine> = {}): OrderLine => ({
  productId: 1,
  pName: 'PP',
  pMark: 'PP T20',
  num: '1',
  salePrice: '9.5',
  supplierName: '瑞丰',
  auditer: '7',
  ...values,
})
const choosy = { isRequired: '1', isModify: '1' } as LineApprover

interface Faults extends Omit<Partial<CheckedOrder>, 'head'> {
  head?: Partial<OrderHead>
}
/**
 * The head is merged after the faults are spread. In the other order the partial head of a row
 * would replace the complete one and bring faults of its own.
 */
const problem = (faults: Faults, checklist: keyof typeof checklists) =>
  orderProblem(
    {
      orderBizType: '2',
      lines: [line()],
      hasTradeTerms: true,
      reason: '改期',
      // This approver is required, so a line with an empty auditer is refused. A row that returns
      // an empty list here lets the same line pass.
      approversOf: () => [choosy],
      ...faults,
      head: head(faults.head),
    },
    checklists[checklist],
  )

const purchase = { typeKey: '1' }
/**
 * 86,400,000 ms are one day, so the date is past whenever the test runs.
 */
const yesterday = formatDateTime(Date.now() - 86_400_000, true)
// Rows with two faults pin down the order of the checks. A rate of 0 is told before a missing
// supplier, but an empty rate is not a zero and lets the supplier's message through. The bare word
// 必填 counts as nothing filled in, while a longer text that contains it is accepted.
test.each<[keyof typeof checklists, string | undefined, Faults]>([
  ['newSale', '请选择客户名称！', { head: { partnerId: '' } }],
  ['newSale', undefined, { head: { companyKey: '', address: '' }, lines: [] }],
  ['newPurchase', '汇率不能为0', { head: { ...purchase, exchangeRate: 0, partnerId: '' } }],
  ['newPurchase', undefined, { head: { ...purchase, exchangeRate: 7.12345 } }],
  ['newPurchase', '请选择供应商名称！', { head: { ...purchase, exchangeRate: '', partnerId: '' } }],

  ['newLines', '请选择产品！', { lines: [] }],
  ['newLines', '第1个产品的数量不是数字！', { lines: [line({ num: 'x', salePrice: 'x' })] }],
  ['newLines', '第2个产品的数量必须大于0！', { lines: [line(), line({ num: '' })] }],
  ['newLines', '第1个产品的数量销售单价不能小于0！', { lines: [line({ salePrice: '-1' })] }],
  [
    'newLines',
    '请选择第2个产品的CRM利润中心！',
    { lines: [line({ salePrice: '1.2345' }), line({ auditer: '' })] },
  ],
  ['newLines', '第1个产品的销售单价不能为空', { lines: [line({ salePrice: '' })] }],
  ['newLines', '第1个产品的数量最多6位整数，4位小数', { lines: [line({ num: '1234567' })] }],
  [
    'newLines',
    undefined,
    { head: purchase, lines: [line({ supplierName: '', salePrice: '0' })], approversOf: () => [] },
  ],

  ['draft', undefined, { head: { paymentTermsStr: '', address: '' }, lines: [] }],
  ['newLines', '交货时间不能早于今天！', { head: { deliveryTime: yesterday } }],
  ['submittedEdit', '交货时间不能早于今天！', { head: { deliveryTime: yesterday } }],
  ['change', undefined, { head: { deliveryTime: yesterday } }],
  ['submittedEdit', '请选择送货地址！', { head: { address: '' } }],
  ['submittedEdit', '请输入交提货地址！', { head: { ...purchase, address: '' } }],
  ['submittedEdit', '请选择贸易条件！', { head: { tradeClauseKey: '', paymentTermsStr: '' } }],
  [
    'submittedEdit',
    '请输入付款条款！',
    { head: { tradeClauseKey: '', paymentTermsStr: '必填' }, hasTradeTerms: false },
  ],
  [
    'submittedEdit',
    '请选择第2个产品的供应商！',
    { lines: [line({ num: '0' }), line({ supplierName: null })] },
  ],
  ['submittedEdit', '请选择商务人员！', { head: { businessId: '0', address: '' } }],
  ['submittedEdit', undefined, { head: { paymentTermsStr: '发票备注栏必填合同号' } }],

  ['change', '请输入修改原因！', { reason: '必填', head: { paymentTermsStr: '' } }],
  ['change', '送货地址不能为空！', { reason: '必填项有误', head: { address: '' } }],
  [
    'change',
    '请选择第1个产品的审批人！',
    { approverWord: '审批人', lines: [line({ auditer: '' })] },
  ],
  ['change', undefined, {}],
])('%s answers %s', (checklist, message, faults) => {
  expect(problem(faults, checklist)).toBe(message)
})

test.each([
  ['1', 23_620, 23_620],
  ['RMB', 23_620, 23_620],
  ['1', null, ''],
  ['2', 23_620, ''],
  ['', 23_620, ''],
])('in currency %s a product that costs %s yuan starts at %o', (currency, costPrice, price) => {
  // The cost is in yuan, so it serves as the first price for '1' and RMB alone. Another currency,
  // no currency or an unknown cost leaves the price empty.
  expect(lineOf({ costPrice } as OfferedProduct, currency).salePrice).toBe(price)
})

test('the rate follows the currency, and trade terms the company', () => {
  const companies = [
    { companyCode: '1000', companyName: '', tradeRequired: '0', currency: '1' },
    { companyCode: '2000', companyName: '', tradeRequired: '1', currency: '9' },
  ]
  const rates = [{ code: '1', convertRate: 1 }]
  const form = head({ companyKey: '2000', exchangeRate: 7 })

  // With no rates at hand the 7 has to stay, as there is nothing to replace it with.
  takeRate(form, [])
  expect(form.exchangeRate).toBe(7)
  takeCurrency(form, '9')
  expect([form.currencyKey, form.exchangeRate]).toEqual(['9', '']) // never the rate of another currency
  takeCurrency(form, '1')
  takeRate(form, rates)
  expect(form.exchangeRate).toBe(1)
  expect(hasTradeTerms(form, companies)).toBe(true)
  form.companyKey = '1000'
  expect(hasTradeTerms(form, companies)).toBe(false)
  // Company 1000 needs no trade terms for a sale, yet the same form as a purchase has them.
  expect(hasTradeTerms({ ...form, ...purchase }, companies)).toBe(true)
})
