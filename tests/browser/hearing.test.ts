/*
 * Walks through the app by touch in a real browser and tests it as a screen reader or a keyboard
 * would meet it. The first test runs axe-core over a series of screens, dialogs and menus and
 * gathers the faults. The second follows the focus into what opens and back again when it closes.
 * Screens are found by their data-window attribute and buttons by their accessible name, so a
 * button that loses its name stops the walk too. The steps depend on their order, since each
 * starts from the screen that the one before has left in front.
 */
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
/**
 * The name must match as a whole, so that a longer label containing it is not hit. Where several
 * buttons match, the first in document order is tapped.
 */
const tap = (place: Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).first().tap()

/** Opens a module of the CRM tab. */
async function openModule(name: string) {
  await tap(window('Home').locator('nav'), 'CRM')
  await tap(window('CRMIndex'), name)
}
/**
 * Needs the customer's detail in front. The menu entry is looked for in the whole page, while the
 * button that opens the menu is looked for inside the window.
 */
async function choose(entry: string) {
  await tap(window('CustomerDetail'), '更多')
  await phone.page.getByRole('menuitem', { name: entry }).tap()
}

it('a screen of each kind stands up to the rules for those who hear it', async () => {
  const { page, server, signIn } = phone
  for (const report of server.world.visitReports) report.developStage = '0' // nothing but text
  const options: axe.RunOptions = {
    resultTypes: ['violations'],
    rules: { region: { enabled: false } }, // headers and the bars at the foot are no landmarks
  }
  // Defines axe as a global of the loaded document. A reload would lose it, so the walk moves on
  // by taps and goBack alone.
  await page.evaluate(axe.source)
  async function check(shown: Locator) {
    await shown.first().waitFor()
    await page.locator('[class*="-active"]').first().waitFor({ state: 'detached' }) // it slides in
    // Given as a string, the call is run as an expression in the page, and its promise is awaited
    // there. The options travel inside it as JSON.
    const { violations }: axe.AxeResults = await page.evaluate(
      `axe.run(${JSON.stringify(options)})`,
    )
    // One entry for each faulty element, made of the rule's id and the element's HTML, so that a
    // failure shows where to look. The soft expectation lets the walk go on and report the later
    // screens as well.
    const faults = violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
    expect.soft(faults, String(shown)).toEqual([])
  }
  const main = (name: string) => window(name).getByRole('main')

  await check(page.getByRole('main').getByPlaceholder('账号'))
  await signIn('admin')
  await check(main('Home'))
  await openModule('仪表盘')
  await tap(main('Instrumentlist'), '开发阶段统计')
  // Waiting for a button inside the screen, and not just for its main element, keeps axe from
  // judging a screen that is still empty.
  await check(main('Developmentstage').getByRole('button'))
  await page.goBack()
  await tap(window('Instrumentlist'), '返回')

  await tap(window('CRMIndex'), '客户管理')
  const rows = main('CustomerList').getByRole('listitem').getByRole('button')
  await check(rows)
  await tap(window('CustomerList'), '客户类型')
  await check(page.getByRole('dialog'))
  // The dialog is put away by a second tap on the button that opened it, not by goBack as the
  // others are.
  await tap(window('CustomerList'), '客户类型')
  await rows.first().tap()
  await check(main('CustomerDetail').getByRole('article'))
  await tap(window('CustomerDetail'), '更多')
  await check(page.getByRole('menu'))
  await page.goBack()
  await choose('新建联系人')
  await check(main('AddContact').getByRole('textbox'))
  await page.goBack()
  await choose('转移给其他人')
  await check(main('ChooseWorkmate').getByRole('checkbox'))
  await page.goBack()
  await tap(window('CustomerDetail'), '添加记录')
  await check(page.getByRole('dialog'))
  await page.goBack()
  await choose('删除')
  await check(page.getByRole('alertdialog'))
  // The first step back closes the question, the second leaves the customer for the list.
  await page.goBack()
  await page.goBack()
  await tap(window('CustomerList'), '返回')

  await tap(window('CRMIndex').locator('nav'), '办公')
  await tap(main('OfficeHome'), '客户拜访报告')
  await main('VisitReport').getByRole('listitem').getByRole('button').first().tap()
  await check(main('VisitReportDetail').getByText('拜访内容'))
  await page.goBack()
  await tap(window('VisitReport'), '返回')

  await tap(window('OfficeHome').locator('nav'), 'CRM')
  await tap(main('CRMIndex'), '销售机会')
  await main('SalesOpportunity').getByRole('listitem').getByRole('button').first().tap()
  await tap(main('SalesOpportunityDetail'), '试模申请')
  await main('TrialMoldList').getByRole('listitem').getByRole('button').first().tap()
  await check(main('TrialMoldDetail').getByText('试模结束时间'))
})

it('what opens has the focus and nothing else can be reached; what closes gives it back', async () => {
  const { page, server, signIn } = phone
  /** What has the focus, by its name or its role. */
  const focused = () =>
    page.evaluate(() => {
      const element = document.activeElement!
      // The body is the active element when nothing in the page has the focus, so the empty string
      // means "nowhere".
      if (element === document.body) return ''
      // The first of label, text and role attribute that is not empty counts. The label comes
      // first because it is also what a screen reader would say in place of the text.
      return element.ariaLabel || element.textContent.trim() || element.role
    })
  // Polled, because the focus may move some time after the tap that causes it.
  const expectFocus = (name: string) => expect.poll(focused).toBe(name)
  const sendNotice = () => server.world.sendNotice('car', { title: '提醒', text: '有客来访' })

  await signIn('car')
  await openModule('客户管理')
  const row = window('CustomerList').getByRole('listitem').getByRole('button').first()
  // Read before the tap, as this row must have the focus again at the end of the way back.
  const name = (await row.textContent())!.trim()
  await row.tap()
  await expectFocus('客户')
  await tap(window('CustomerDetail'), '更多')
  await expectFocus('操作')
  await page.getByRole('menuitem', { name: '删除' }).tap()
  await expectFocus('提示：您确定删除此客户吗？')
  const reached = []
  // Five steps go round once and begin again: the two buttons, one stop outside the page with an
  // empty name, and the two buttons once more. A control behind the dialog that could still be
  // reached would turn up among them.
  for (let i = 0; i < 5; i++) {
    await page.keyboard.press('Tab')
    reached.push(await focused())
  }
  expect(reached).toEqual(['取消', '确定', '', '取消', '确定']) // after the last one comes the browser's own bar

  // The fifth Tab has left the focus on 确定, so that button must get it back when the notice
  // closes. The further steps back then undo the question, the menu's button and the detail in
  // turn.
  sendNotice()
  await expectFocus('提醒：有客来访')
  await page.goBack()
  await expectFocus('确定')
  await page.goBack()
  await expectFocus('更多')
  await page.goBack()
  await expectFocus(name)

  // A text field would bring up the keyboard.
  await tap(window('CustomerList'), '搜索')
  await page.getByRole('searchbox').fill('恒泰')
  sendNotice()
  await expectFocus('提醒：有客来访')
  await page.goBack()
  await expectFocus('search')
})
