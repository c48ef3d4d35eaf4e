/*
 * Makes one order unusually long and looks at it in the list, the detail and the form. The setup
 * leaves that order as the only one on the server, and each test changes the same object before
 * openOrders signs in, so that the app reads it as changed.
 */
import type { Locator } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { Order } from '../../server/kept.ts'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
let order: Order
beforeEach(async () => {
  phone = await startPhone()
  const { orders } = phone.server.world
  order = orders.find(({ id }) => id === 52_027)!
  order.deliveryTime = Date.now()
  // Emptied and refilled in place, so that whoever holds this array sees the single order too.
  orders.splice(0, Infinity, order)
})
afterEach(() => phone.close())

async function openOrders() {
  const { page, signIn } = phone
  await signIn('engineering')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('工程料订单').tap()
  await page.getByText(order.no).waitFor()
}
/**
 * By how many pixels the content is wider than its box; 0 means that nothing is cut off at the
 * side.
 */
const overflow = (element: Locator) =>
  element.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)

it('long numbers are read whole, and long amounts leave the mark its room', async () => {
  const { page } = phone
  order.no = 'GC202600012026000120260001202600012026'
  Object.assign(order.items[0], { pMark: 'PA66', num: 123_456, salePrice: 98_765_432.1 })
  await openOrders()
  await page.locator('summary').first().tap()
  expect((await page.getByText('PA66', { exact: true }).boundingBox())!.height).toBeLessThan(30)

  await page.getByText(order.no).tap()
  const number = page.locator('[data-window=OrderDetail] h2').getByText(order.no)
  await number.waitFor()
  expect(await overflow(number)).toBe(0)
})

it('an order of 200 products draws those near the screen, and goes to the one that lacks something', async () => {
  const { page } = phone
  const [line] = order.items
  // The copies are shallow but separate objects, so that a new quantity in one leaves the other
  // 199 as they are.
  order.items = Array.from({ length: 200 }, (_, i) => ({ ...line, id: i + 1 }))
  // Index 149 is the 150th product, the number that the message names.
  order.items[149].num = 0
  await openOrders()
  await page.getByText(order.no).tap()
  await page.getByText('编辑订单').tap()

  const form = page.locator('[data-window=EditOrder]')
  const quantities = form.getByRole('textbox', { name: '产品数量' })
  await quantities.first().waitFor()
  expect(await quantities.count()).toBeLessThan(20)

  await form.getByText('保存并提交').tap()
  await page.getByText('第150个产品的数量必须大于0！').waitFor()
  // This field lies far beyond the few that were drawn at first, so it exists only after the form
  // has moved there.
  const lacking = form.locator('.missing').getByRole('textbox', { name: '产品数量' })
  await expect.poll(() => lacking.inputValue()).toBe('0')
  const { y } = (await lacking.boundingBox())!
  // The viewport is 812 pixels high, so the field's upper edge must lie on the screen.
  expect(y).toBeGreaterThan(0)
  expect(y).toBeLessThan(812)
})
