// What only some phones do: their keyboards, their cameras, their home screens.
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

/**
 * Leaves the customer list in front. It expects the sign-in screen, so a test that reloads the
 * page does so first.
 */
async function openCustomers() {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
}

it('a form stands above a keyboard that lies over the page, and shows long texts whole', async () => {
  const { page } = phone
  // Runs before the page's own scripts at the next load, hence the reload. Any feature the app
  // asks for through CSS.supports then counts as lacking.
  await page.addInitScript(() => {
    CSS.supports = () => false
  })
  await page.reload()
  // Stops text areas from growing by CSS alone, so their height has to come from the app. It is
  // added after the reload, which would drop it.
  await page.addStyleTag({ content: 'textarea { field-sizing: fixed !important }' })
  await openCustomers()
  for (const name of ['新建客户', '手工输入', '贸易商'])
    await page
      .getByText(name, { exact: true })
      .or(page.getByLabel(name, { exact: true }))
      .last()
      .tap()

  const form = page.locator('[data-window=AddCustomer]')
  const field = form.getByRole('textbox', { name: '客户名称' })
  // The name is filled last, which leaves the focus in it as if its keyboard were up. Each text
  // has 12 times 13, or 156, characters, and a difference of 0 means that no line is hidden.
  for (const long of [form.getByRole('textbox', { name: '简介' }), field]) {
    await long.fill('上海恒泰汽车零部件有限公司'.repeat(12))
    expect(
      await long.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight),
    ).toBe(0)
  }

  // Plays a keyboard by giving the visual viewport values of its own and announcing them with a
  // resize event. They are configurable, because the second call has to define them again.
  const cover = (height: number, pageTop: number) =>
    page.evaluate(
      place => {
        for (const [name, value] of Object.entries(place))
          Object.defineProperty(visualViewport, name, { value, configurable: true })
        visualViewport!.dispatchEvent(new Event('resize'))
      },
      { height, pageTop },
    )
  const next = form.getByText('下一步')
  await cover(450, 120)
  const { y, height } = (await next.boundingBox())!
  // The part in sight ends at 120 + 450 = 570, so the button must end at or just above that
  // height.
  expect(y + height).toBeGreaterThan(500)
  expect(y + height).toBeLessThanOrEqual(570)
  await field.blur()
  await cover(812, 0)
  expect((await next.boundingBox())!.y).toBeGreaterThan(700)
})

it('a picture is white where it was transparent, and its full view can be closed', async () => {
  const { page } = phone
  await openCustomers()
  await page.locator('[data-window=CustomerList]').getByText('上海恒泰').tap()

  const png = await page.evaluate(() => {
    const canvas = document.createElement('canvas')
    canvas.width = canvas.height = 600
    const paper = canvas.getContext('2d')!
    // Fills the upper right quarter with changing colours, which compress worse than a plain area.
    // Point 450, for example, lands at x 450 and y 1.5. The rest, with the upper left corner,
    // stays transparent.
    for (let i = 0; i < 90_000; i++) {
      paper.fillStyle = `rgb(${i % 256} ${(i * 7) % 256} ${(i * 31) % 256})`
      paper.fillRect(300 + (i % 300), i / 300, 1, 1)
    }
    // A data URL has its base64 content after the comma.
    return canvas.toDataURL().split(',')[1]
  })
  await page.getByLabel('发送图片').tap()
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByText('相册').tap(),
  ])
  await chooser.setFiles({
    name: 'sketch.png',
    mimeType: 'image/png',
    buffer: Buffer.from(png, 'base64'),
  })
  const newest = page.locator('article').first().getByLabel('图片1')
  const corner = () =>
    newest.locator('img').evaluate(async (image: HTMLImageElement) => {
      // Without waiting for the decoding, the picture might be drawn before it has any points.
      await image.decode()
      const paper = document.createElement('canvas').getContext('2d')!
      paper.drawImage(image, 0, 0)
      return [...paper.getImageData(9, 9, 1, 1).data]
    })
  await newest.waitFor()
  // Opaque white. A corner still transparent would end in 0, and one turned black would begin with
  // zeros.
  expect(await corner()).toEqual([255, 255, 255, 255])

  await page.getByText('公司资质').tap()
  await page.locator('[data-window=aptitude]').getByLabel('图片1').tap()
  const close = page.locator('.van-image-preview__close-icon')
  expect((await close.boundingBox())!.x).toBeGreaterThan(300)
  await close.tap()
  await close.waitFor({ state: 'hidden' })
})

it('keeps the buttons of a header and the names of a feed whole on an enlarged page', async () => {
  const { page } = phone
  // Roughly the usual 375 by 812 at the same proportions, as if enlarged 1.875 times.
  await page.setViewportSize({ width: 200, height: 433 })
  await openCustomers()
  const list = page.locator('[data-window=CustomerList]')
  await list.getByText('上海恒泰').waitFor()
  // Boxes measured while the window slides in would be shifted.
  await page.locator('.window-enter-active').waitFor({ state: 'detached' })
  const [title, search, add] = await Promise.all(
    ['全部客户', '搜索', '新建客户'].map(name =>
      list.locator('header').getByRole('button', { name }).boundingBox(),
    ),
  )
  expect(title!.x + title!.width).toBeLessThanOrEqual(search!.x)
  expect(add!.x + add!.width).toBeLessThanOrEqual(200)

  await list.getByText('上海恒泰').tap()
  const author = page.locator('article h3').first()
  await author.waitFor()
  // About 1 for a name on one line and about 2 once it wraps, so 1.5 tells them apart.
  const lines = await author.evaluate(
    name => name.clientHeight / parseFloat(getComputedStyle(name).lineHeight),
  )
  expect(lines).toBeLessThan(1.5)
})

it('can be put on the home screen', async () => {
  const { page, context } = phone
  const session = await context.newCDPSession(page)
  const { installabilityErrors } = await session.send('Page.getInstallabilityErrors')
  // A context made by Playwright counts as incognito, so this error remains even when the other
  // conditions are met.
  expect(installabilityErrors.map(({ errorId }) => errorId)).toEqual(['in-incognito'])
})
