import axe from 'axe-core'
import type { Locator } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

const window = (name: string) => phone.page.locator(`[data-window=${name}]`)
const button = (place: Locator, name: string) => place.getByRole('button', { name, exact: true })
const openModule = async (name: string) => {
  await window('Home').locator('nav').getByText('CRM').tap()
  await phone.page.getByText(name).tap()
}

it('a screen of each kind can be heard and used without a finger', async () => {
  const { page, signIn } = phone
  /** A screen's header and the bars at its foot are no landmarks. */
  const options: axe.RunOptions = {
    resultTypes: ['violations'],
    rules: { region: { enabled: false }, 'color-contrast': { enabled: false } },
  }
  async function hear(shown: Locator) {
    await shown.waitFor()
    await page.waitForTimeout(300) // it slides in
    const found: axe.AxeResults = await page.evaluate(`axe.run(${JSON.stringify(options)})`)
    const faults = found.violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => [id, html]))
    expect.soft(faults, String(shown)).toEqual([])
  }

  await page.evaluate(axe.source)
  await hear(page.getByRole('main').getByPlaceholder('账号'))
  await signIn('manager')
  await hear(window('Home').getByRole('main'))
  await openModule('客户管理')
  const list = window('CustomerList')
  const rows = list.getByRole('main').getByRole('listitem')
  await hear(rows.first())
  await button(list, '客户类型').tap()
  await hear(page.getByRole('dialog'))
  await button(list, '客户类型').tap()
})
