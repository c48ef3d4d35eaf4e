/*
 * Checks files in a real browser: reading a contract and zooming a picture in the FileDetail
 * window, and shrinking pictures before they are uploaded. The tests choose their records from the
 * server's data, then reach them by tapping through the app. What was uploaded is read back from
 * server.world.files and from the picture on the page.
 */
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
  await page.getByText('全部客户').tap()
  await page.getByText('我负责的客户').tap()
  // A comma in credentials means more than one file, and owner and pool are checked so that the
  // customer appears under 我负责的客户.
  const customer = server.world.customers.find(
    ({ credentials, ownerId, pooled }) => credentials?.includes(',') && ownerId === 1001 && !pooled,
  )!
  await page.getByText(customer.fullName).tap()
  await page.getByText('详细资料').tap()
  await page.getByText('购销合同.pdf').tap()
  // Waiting for the second canvas shows that the preview draws more than the first one.
  await page.frameLocator('iframe').locator('canvas').nth(1).waitFor()

  // A page that follows links of its own leaves the back key to the app.
  await page
    .frameLocator('iframe')
    .locator('main')
    .evaluate(() => location.assign('#2'))
  await page.locator('[data-window=FileDetail]').getByLabel('返回').tap()
  // Depth 2 stands for the customer list and the detail above it. The link followed inside the
  // frame added a history entry, which must be gone as well.
  await page.waitForFunction(() => history.state.depth === 2)
  await page.getByRole('tab', { name: '动态' }).tap()
  await page.getByLabel('图片1').first().tap()
  const picture = page.locator('[data-window=FileDetail] main img')
  const width = async () => Math.round((await picture.boundingBox())!.width)
  await expect.poll(width).toBe(375)
  await expect.poll(async () => (await picture.boundingBox())!.x).toBe(0) // the window has slid in

  // Playwright's touchscreen can only tap with one finger, so the two fingers are sent through the
  // DevTools protocol.
  const touch = await context.newCDPSession(page)
  // Moves two fingers on one level, centred on x 180, in five equal steps. From 60 to 300 they
  // stand 108, 156, 204, 252 and 300 pixels apart. The end is sent without points, as both fingers
  // are lifted.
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
  // The fingers spread fivefold, but the picture stops at twice its first width of 375.
  await expect.poll(width).toBe(750)
  await pinch(300, 30)
  // Closing them to a tenth stops at about half the first width.
  await expect.poll(width).toBe(187)

  await page.goBack()
  await picture.waitFor({ state: 'detached' })
})

it('pictures fit what their record takes, and a long screenshot keeps its letters', async () => {
  const { page, server, signIn } = phone
  await signIn('car')
  const product = server.world.products.find(({ ownerId }) => ownerId === 1001)!
  product.audited = '2'
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('产品管理').tap()
  await page.getByText(product.mark, { exact: true }).first().tap()
  await page.getByLabel('更多').tap()
  await page.getByText('编辑', { exact: true }).tap()

  /** A screenshot of a chat, with a line every so many pixels. */
  const chat = (type: string, height: number, every: number) =>
    page.evaluate(
      async ([type, height, every]) => {
        const canvas = document.createElement('canvas')
        Object.assign(canvas, { width: 1080, height })
        const paper = canvas.getContext('2d')!
        paper.fillStyle = '#fff'
        paper.fillRect(0, 0, 1080, height)
        paper.fillStyle = '#111'
        paper.font = '42px sans-serif'
        // A height of 12,000 with a line every 300 gives 39 lines. The closer the lines, the more
        // bytes the picture takes, and y in the text keeps them from being alike.
        for (let y = every; y < height; y += every) {
          paper.fillText(`报价 23,500元/吨，${y}日前到货，含税含运费，款到发货`, 20, y)
        }
        return canvas.toDataURL(type).split(',')[1]
      },
      [type, height, every] as const,
    )
  const sizeOf = (path: string) =>
    page
      .locator(`img[src$="${path}"]`)
      .evaluate(({ naturalWidth, naturalHeight }: HTMLImageElement) => [
        naturalWidth,
        naturalHeight,
      ])

  const phoneDraws = 4096 * 4096
  // The last number is the smallest width allowed after shrinking. At 1080 by 12,000 a picture has
  // 12.96 million pixels, under the limit of 16.78 million, and keeps its width. At 20,000 it has
  // 21.6 million and must shrink to about 950 wide, so 900 is asked.
  for (const [name, type, height, every, least] of [
    ['long.png', 'image/png', 12_000, 300, 1080],
    ['longer than a phone draws.png', 'image/png', 20_000, 300, 900],
    ['larger than a product takes.png', 'image/png', 6000, 60, 700],
    ['short.webp', 'image/webp', 600, 60, 1080],
    ['short.jpeg', 'image/jpeg', 600, 60, 1080],
  ] as const) {
    const buffer = Buffer.from(await chat(type, height, every), 'base64')
    const count = server.world.files.length
    // The wait begins before the taps, or the event could pass unnoticed, and is awaited only once
    // they are done.
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('点击拍照').tap()
    await page.getByText('相册').tap()
    await (await chooser).setFiles({ name, mimeType: type, buffer })
    await expect.poll(() => server.world.files.length, { message: name }).toBe(count + 1)
    const file = server.world.files.at(-1)!
    // Whatever type went in, the name ends in jpg: short.webp becomes short.jpg.
    expect(file.name).toBe(name.replace(/\w+$/, 'jpg'))
    expect(file.data.length).toBeLessThanOrEqual(1024 * 1024)
    // The natural width is 0 until the picture has loaded, hence the polling.
    await expect.poll(async () => (await sizeOf(file.path))[0]).toBeGreaterThanOrEqual(least)
    const [width, tall] = await sizeOf(file.path)
    expect(width * tall).toBeLessThanOrEqual(phoneDraws)
  }
})
