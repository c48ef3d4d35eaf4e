// What the lists have in common: how they tell of a refusal, and how they are narrowed.
import { expect, test, vi } from 'vitest'
import type { Address } from '@/platform/windows'
import { found, front, gone, see, sent, server, start, tap } from './screen'

/** Opens what the first customers of a filter are picked from. */
async function pickCustomers() {
  // The customers are not asked for until the section's .more is tapped, so the filter has to be
  // opened and its section found first.
  await tap('筛选')
  const sections = () => [...front().querySelectorAll('section')]
  const customers = await found(() =>
    sections().find(({ textContent }) => textContent!.startsWith('客户名称')),
  )
  customers.querySelector<HTMLElement>('.more')!.click()
}

test.each<[string, Address, Record<string, unknown>, string, (() => unknown)?]>([
  ['orders', 'Order/OrderList', {}, 'order/list'],
  ['pre-orders', 'Order/BudgetSheetList', {}, 'preOrder/list'],
  ['suppliers to pick from', 'Product/SupplierSearch', {}, 'supplier/list/all/fullname'],
  ['dictionary entries', 'CommonChoose', { CommonChooseObj: { Code: 'nature' } }, 'dict/list'],
  ['codes', 'CommonPage/CodeChoose', { CodeChooseObj: { Code: 'DATA.PayMode' } }, 'codeDetail'],
  ['approvers', 'Product/ApproverChoose', { modifyProductMsg: {} }, 'member/member/getMember'],
  ['customers to filter by', 'Order/OrderList', {}, 'order/list/cusname', pickCustomers],
  [
    'pools to filter by',
    'Customer/CustomerList',
    {},
    'custpool/list/filteruser',
    () => tap('筛选'),
  ],
])('refused %s give the reason, not "no data"', async (_, address, keys, path, show) => {
  start('List', address, keys, 'manager')
  // Set without waiting after the start, so that it is in place before the list asks. Where show
  // is given, it causes the request in question and therefore has to come after this line.
  server.nextCall(path, { status: 1, message: '服务器繁忙' })
  await show?.()
  await expect.poll(() => front().querySelector('.nothing')?.textContent).toBe('服务器繁忙')
})

/**
 * The dates are picked by year alone. Day and month stay at today's, so last year is certain to
 * lie before this one.
 */
const thisYear = new Date().getFullYear()
/** Picks today's day and month, of this year or of another one. */
async function pickDate(field: string, year = thisYear) {
  await tap(field)
  await tap(`${year}年`)
  await tap('确定')
  // Two picks follow each other in the tests, and the second must not meet the wheel of the first.
  await gone('选择日期')
}

// The last entry but one is the tab that opens the dates, the last the request that reads the
// list. Each list reads once when it opens; a refused range must add no request, and the corrected
// one makes it two.
test.each<[string, Address, string, string]>([
  ['customers', 'Customer/CustomerList', '创建日期', 'customer/list/1/15'],
  ['pool customers', 'ConsumerPool/ClientPoolList', '创建日期', 'custocean/list/1/15'],
  ['suppliers', 'Supplier/SupplierList', '创建日期', 'supplier/list/1/15'],
  ['orders', 'Order/OrderList', '创建日期', 'order/list/1/10'],
  ['pre-orders', 'Order/BudgetSheetList', '试模结束时间', 'preOrder/list/1/10'],
  ['opportunities', 'SalesOpportunity/SalesOpportunity', '筛选', 'chance/query'],
  ['activity records', 'ActivityRecord/ActivityRecord', '创建日期', 'DynamicNote/list/15/1'],
])('%s take no dates the wrong way round', async (_, address, tab, list) => {
  start('List', address, { goToOpportunity: { pageName: 'CRMIndex' } }, 'manager')
  await sent(`POST ${list}`)
  await tap(tab)
  await pickDate('开始时间')
  await pickDate('结束时间', thisYear - 1)
  await tap('确定')
  await see('结束时间需大于开始时间')
  await sent(`POST ${list}`)

  // The field of the end now shows the date picked before, so it has to be tapped by that text.
  // With this year chosen, both dates are the same day, which is accepted.
  await pickDate(front().querySelector('.dates > :last-child')!.textContent!.trim())
  await tap('确定')
  await sent(`POST ${list}`, 2)
  // The tab stays marked while its condition holds.
  await expect.poll(() => front().querySelector('.holds')?.textContent?.trim()).toBe(tab)
})

test('dates that are the wrong way round come before the conditions beside them', async () => {
  start('OrderList', 'Order/OrderList', {}, 'manager')
  await tap('创建日期')
  await pickDate('开始时间')
  await pickDate('结束时间', thisYear - 1)
  // Changing to the other tab tries to apply the dates first. They are refused, so the conditions
  // with their 重置 button must not open.
  await tap('筛选')
  await see('结束时间需大于开始时间')
  expect(front().textContent).not.toContain('重置')
})

test.each<[string, Address, string]>([
  ['a list', 'Customer/CustomerList', 'POST customer/list/1/15'],
  ['a dashboard', 'Instrument/Customerdevelopment', 'POST customer/statistics/allNum'],
  ['a record', 'Customer/CustomerDetail', 'GET customer/2001'],
])('%s loads again when it is seen on a new day', async (_, address, request) => {
  // Only Date is replaced, so requests and waiting go on in real time while the day changes.
  vi.useFakeTimers({ toFake: ['Date'] })
  start('Seen', address, { CusID: 2001 }, 'manager')
  await sent(request)
  // Being seen again on the same day must cause no request. The second one comes only after the
  // clock has moved by 86,400,000 ms, one day, and the page is seen once more.
  document.dispatchEvent(new Event('visibilitychange'))
  vi.setSystemTime(Date.now() + 86_400_000)
  await sent(request)
  document.dispatchEvent(new Event('visibilitychange'))
  await sent(request, 2)
  vi.useRealTimers()
})
