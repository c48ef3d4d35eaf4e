/*
 * Checks typing in a real browser, where layout, focus, input methods and text size count. The
 * keyboard is played by making the page lower, and positions are measured against the scrolling
 * main area. Two tests share the way to a new customer form; all of them use the phone that is
 * started before each test.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

async function beginCustomer() {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  // Each step is found by its text or its label, whichever it has, and the last match is tapped,
  // as the same words may also stand further up in the document.
  for (const key of ['新建客户', '手工输入', '贸易商'])
    await page
      .getByText(key, { exact: true })
      .or(page.getByLabel(key, { exact: true }))
      .last()
      .tap()
  return page.locator('[data-window=AddCustomer]')
}

it('a form shows the field that is typed in above the keyboard, and goes back to what it lacks', async () => {
  const { page } = phone
  const form = await beginCustomer()
  const inSight = (label: string) =>
    form.getByRole('textbox', { name: label }).evaluate(field => {
      // The whole field has to lie within the main area; one that is partly cut off does not
      // count.
      const [{ top, bottom }, area] = [field, field.closest('main')!].map(element =>
        element.getBoundingClientRect(),
      )
      return top >= area.top && bottom <= area.bottom
    })
  await form.getByRole('textbox', { name: '员工人数' }).tap()
  // Takes away the height that a keyboard would cover.
  await page.setViewportSize({ width: 375, height: 480 })
  await expect.poll(() => inSight('员工人数')).toBe(true)

  // The name was left empty and is now out of sight further up, so the form has to scroll back to
  // it.
  await form.getByText('下一步').tap()
  await form.getByText('请填写客户名称').waitFor()
  await expect.poll(() => inSight('客户名称')).toBe(true)
})

it('the line that is typed in stands above the keyboard, however long its text is', async () => {
  const { page } = phone
  const form = await beginCustomer()
  const text = form.getByRole('textbox', { name: '简介' })
  await text.fill('1\n'.repeat(100))
  /** Where a point far down in the text stands in the part that is in sight. */
  const place = () =>
    text.evaluate(field => {
      const area = field.closest('main')!.getBoundingClientRect()
      // Gives the height as a share of the visible area: 0 is its top edge, 1 its bottom edge, and
      // a negative number lies above it.
      return (field.getBoundingClientRect().top + 500 - area.top) / area.height
    })
  // Filling has left the field focused. It is blurred and scrolled to its start so that the tap
  // below is what begins the typing.
  await text.evaluate(field => {
    field.blur()
    field.scrollIntoView()
  })
  await page.touchscreen.tap(100, (await text.boundingBox())!.y + 500)
  await page.setViewportSize({ width: 375, height: 480 })
  await expect.poll(place).toBeLessThan(1)
  // The lower bound matters too: scrolling too far would push the line out at the top.
  expect(await place()).toBeGreaterThan(0)
})

it('Enter leaves a field, but not where it ends a composed word', async () => {
  const { page, context } = phone
  const typedIn = () => page.evaluate(() => document.activeElement!.getAttribute('placeholder'))
  await page.getByPlaceholder('账号').press('Enter')
  expect(await typedIn()).toBe('密码')

  const form = await beginCustomer()
  const name = form.getByRole('textbox', { name: '客户名称' })
  await name.tap()
  const keyboard = await context.newCDPSession(page)
  // Leaves the word in composition, as an input method does; the insertText after it makes the
  // word final.
  await keyboard.send('Input.imeSetComposition', {
    text: 'ABS',
    selectionStart: 3,
    selectionEnd: 3,
  })
  await keyboard.send('Input.insertText', { text: 'ABS' })
  // Some browsers tell of this Enter once the word stands.
  await name.dispatchEvent('keydown', { key: 'Enter', keyCode: 229 })
  // These characters reach the name only if the Enter with key code 229 has left the focus there.
  // The real Enter then moves on, so the 2 must not end up in the name.
  await page.keyboard.type('-1')
  await page.keyboard.press('Enter')
  await page.keyboard.type('2')
  expect(await name.inputValue()).toBe('ABS-1')
})

it('a pasted list is taken whole, grows in its field, and is posted by Enter with its lines', async () => {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  await page.getByText('上海恒泰汽车零部件有限公司').first().tap()
  const field = page.getByPlaceholder('快速记录')
  await field.tap()
  const height = () => field.evaluate(({ clientHeight }) => clientHeight)
  const before = await height()
  const list = 'PA66\n5吨\n230℃'
  // The list has 12 characters with its line breaks, which makes 312 in all, above the limit of
  // 250.
  const long = list + '长'.repeat(300)
  await page.keyboard.insertText(long)
  await page.keyboard.press('Enter')
  await page.getByText('记录内容不能超过250个字符').waitFor()
  // The refused text stays uncut in the field, so nothing is lost and it can be shortened by hand.
  expect(await field.inputValue()).toBe(long)
  expect(await height()).toBeGreaterThan(before * 2)

  await field.fill(list)
  await page.keyboard.press('Enter')
  const posted = page.locator('.said').first()
  await expect.poll(() => posted.innerText()).toBe(list)
  // After posting, the field is empty and back at its first height.
  expect([await field.inputValue(), await height()]).toEqual(['', before])
})

it('a time can be read while it is chosen, with large letters on a small page, and is heard with its row', async () => {
  const { page, signIn } = phone
  await page.setViewportSize({ width: 320, height: 568 })
  // Doubles the size of the text, as a phone set to large letters does.
  await page.addStyleTag({ content: 'html { text-size-adjust: 200% !important }' })
  await signIn('car')
  await page.getByRole('button', { name: '新建日程' }).tap()
  await page.getByRole('button', { name: '开始 请选择' }).tap()
  const figures = page.locator('.van-picker-column .van-ellipsis')
  await figures.first().waitFor()
  // A text wider than its box is cut off, so this counts the figures that cannot be read in full.
  const cut = (texts: Element[]) => texts.filter(text => text.scrollWidth > text.clientWidth).length
  expect(await figures.evaluateAll(cut)).toBe(0)
  await page.getByRole('button', { name: '确定' }).tap()
  // The accessible name now holds the label and the chosen date together, so a screen reader
  // speaks both.
  await page.getByRole('button', { name: /^开始 \d{4}-\d\d-\d\d/ }).waitFor()
})
