/*
 * Writes a visit record with two photos and a place, then opens that place on the map. The
 * browser's location is granted and set before signing in, so that the form can find where it is
 * without a question from the browser.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

it('a record takes several photos of the album at once, and its place is found on the map', async () => {
  const { context, page, server, signIn } = phone
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 121.6012, latitude: 31.2503 })
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  await page.getByText('上海恒泰汽车零部件有限公司').first().tap()
  await page.getByLabel('添加记录').tap()
  await page.getByText('拜访记录', { exact: true }).tap()

  const form = page.locator('[data-window=AddActivityRecord]')
  await form.getByPlaceholder('请输入......').fill('两种颜色的样板')
  await form.getByText('添加图片').tap()
  // Listening starts before the tap and is awaited after it; otherwise the event could pass
  // unheard.
  const chooser = page.waitForEvent('filechooser')
  await form.getByText('相册').tap()
  // The paths are relative to the directory that the tests are run from.
  const samples = ['pellets', 'licence'].map(name => `server/samples/${name}.jpg`)
  await (await chooser).setFiles(samples)
  // The place has to be found before the record goes out, as it is tapped in the record later.
  await form.getByText('恒泰酒店').waitFor()
  await form.getByText('发布').tap()

  const detail = page.locator('[data-window=CustomerDetail]')
  const record = detail.locator('article', { hasText: '两种颜色的样板' })
  await expect.poll(() => record.locator('img').count()).toBe(2)
  // Two photos chosen in one go are still two uploads.
  expect(server.received.filter(({ path }) => path === 'Attach/createByApp/0/0')).toHaveLength(2)

  await record.getByText('恒泰酒店').tap()
  const map = page.locator('[data-window=SignInDetails]')
  await map.getByText('上海市 浦东新区').waitFor()
  await map.locator('.leaflet-tile-loaded').first().waitFor()
  async function middleOfPin() {
    const pin = await map.locator('.leaflet-marker-icon').boundingBox()
    return Math.round(pin!.x + pin!.width / 2)
  }
  // The pin belongs in the middle of a screen 375 pixels wide: 187.5, which rounds to 188. Polled,
  // because the map may still be moving.
  await expect.poll(middleOfPin).toBe(188)
})
