import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

it('a contract is read in its preview, two fingers zoom a picture, and the back key closes both', async () => {
  const { context, page, server, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  const customer = server.world.customers.find(
    ({ credentials, ownerId, pooled }) => credentials?.includes(',') && ownerId === 1001 && !pooled,
  )!
  await page.getByText(customer.fullName).tap()
  await page.getByText('详细资料').tap()
  await page.getByText('购销合同.pdf').tap()
  await page.frameLocator('iframe').locator('canvas').nth(1).waitFor()

  // A page that follows links of its own leaves the back key to the app.
  await page
    .frameLocator('iframe')
    .locator('main')
    .evaluate(() => location.assign('#2'))
  await page.locator('[data-window=FileDetail]').getByLabel('返回').tap()
  await page.waitForFunction(() => history.state.depth === 2)
  await page.getByRole('tab', { name: '动态' }).tap()
  await page.getByLabel('图片1').first().tap()
  const picture = page.locator('[data-window=FileDetail] main img')
  const width = async () => Math.round((await picture.boundingBox())!.width)
  await expect.poll(width).toBe(375)
  await expect.poll(async () => (await picture.boundingBox())!.x).toBe(0) // the window has slid in

  const touch = await context.newCDPSession(page)
  async function pinch(from: number, to: number) {
    const fingers = (apart: number) => [
      { x: 180 - apart / 2, y: 400, id: 1 },
      { x: 180 + apart / 2, y: 400, id: 2 },
    ]
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', apart?: number) =>
      touch.send('Input.dispatchTouchEvent', { type, touchPoints: apart ? fingers(apart) : [] })
    await send('touchStart', from)
    for (let step = 1; step <= 5; step++) await send('touchMove', from + ((to - from) * step) / 5)
    await send('touchEnd')
  }
  await pinch(60, 300)
  await expect.poll(width).toBe(750)
  await pinch(300, 30)
  await expect.poll(width).toBe(187)

  await page.goBack()
  await picture.waitFor({ state: 'detached' })
})
