/*
 * Scrolls lists with touch input and reads from the server's record of requests which pages were
 * asked for. It covers loading ahead, a refused page, a fresh start from the top and the message
 * at the end. Both tests drag through the function that finger returns, which holds one debugging
 * session for all its touches.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

/** Moves a finger over the middle of the screen, from one height to another. */
async function finger() {
  const { context, page } = phone
  // Touches sent through the debugging protocol count as real input, so the browser scrolls by
  // them. Events dispatched by a script would not move the list.
  const touch = await context.newCDPSession(page)
  return async function drag(from: number, to: number) {
    await touch.send('Input.dispatchTouchEvent', {
      type: 'touchStart',
      touchPoints: [{ x: 180, y: from }],
    })
    // Ten moves share the way evenly: from 700 to 150 the finger goes 55 pixels at a time, to 645
    // first and to 150 last. The pause is about one frame.
    for (let step = 1; step <= 10; step++) {
      await touch.send('Input.dispatchTouchEvent', {
        type: 'touchMove',
        touchPoints: [{ x: 180, y: from + ((to - from) * step) / 10 }],
      })
      await page.waitForTimeout(16)
    }
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
}

it('a list goes on ahead of the finger, stops at a refusal, and is pulled to go on or to start again', async () => {
  const { page, server, signIn } = phone
  await signIn('admin')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  const list = page.locator('[data-window=CustomerList]')
  const readings = (page: number) =>
    server.received.filter(({ path }) => path.startsWith(`customer/list/${page}/`)).length

  const drag = await finger()
  await list.locator('li').nth(29).waitFor({ state: 'attached' })
  // Set after the first 30 rows have come, so that the refusal falls on page 3 and not on an
  // earlier one.
  server.nextCall('customer/list', { status: 1, message: '服务器繁忙' })
  while (!readings(3)) await drag(700, 150)
  await list.getByText('服务器繁忙').waitFor()
  // Leaves time for an unwanted second attempt to show up in the count.
  await page.waitForTimeout(300)
  expect(readings(3)).toBe(1)

  while (readings(3) < 2) await drag(700, 150)
  await list.locator('li').nth(44).waitFor({ state: 'attached' })

  const before = readings(1)
  // Several pulls may be needed, as the first ones just bring the list back to its top.
  while (readings(1) === before) await drag(200, 750)
  // The 31st row goes once the list has started again with fewer pages.
  await list.locator('li').nth(30).waitFor({ state: 'detached' })
})

it('whoever pulls at the end of a list is told that there is no more', async () => {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('供应商管理').tap()
  const list = page.locator('[data-window=SupplierList]')
  await list.locator('li').nth(19).scrollIntoViewIfNeeded()
  await list.locator('.area').evaluate(area => area.scrollTo(0, area.scrollHeight))
  const drag = await finger()
  await drag(700, 400)
  await list.getByText('暂无相关数据').waitFor()
})
