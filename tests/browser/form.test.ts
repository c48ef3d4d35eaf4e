import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

it('a form shows the field that is typed in above the keyboard, and goes back to what it lacks', async () => {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  for (const key of ['新建客户', '手工输入', '贸易商'])
    await page
      .getByText(key, { exact: true })
      .or(page.getByLabel(key, { exact: true }))
      .last()
      .tap()

  const form = page.locator('[data-window=AddCustomer]')
  const inSight = (label: string) =>
    form.getByRole('textbox', { name: label }).evaluate(field => {
      const [{ top, bottom }, area] = [field, field.closest('main')!].map(element =>
        element.getBoundingClientRect(),
      )
      return top >= area.top && bottom <= area.bottom
    })
  await form.getByRole('textbox', { name: '员工人数' }).tap()
  await page.setViewportSize({ width: 375, height: 480 })
  await expect.poll(() => inSight('员工人数')).toBe(true)

  await form.getByText('下一步').tap()
  await form.getByText('请填写客户名称').waitFor()
  await expect.poll(() => inSight('客户名称')).toBe(true)
})
