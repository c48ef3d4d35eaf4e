/*
 * Plays a phone in a real browser and checks that the browser's history and the app's windows stay
 * in step, whether a window closes by the back key, by its own button or by a swipe. Each test
 * gets a fresh phone and closes it afterwards. Going back is asynchronous, so the tests wait for a
 * window, an element or history.state.depth before the next step.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

it('the back key closes one panel or window after the other, and leaves the app from a tab', async () => {
  const { page, server, signIn } = phone
  const front = () =>
    page.evaluate(() => document.querySelector<HTMLElement>('.window:not(.behind)')!.dataset.window)
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  await page.locator('[data-window=CustomerList] li').first().tap()
  await page.locator('[data-window=CustomerDetail]').getByRole('button', { name: '更多' }).tap()
  await page.getByRole('menu').waitFor()
  // The notice arrives while the menu is open and lies above it, so there are three layers to
  // close: the dialog, the menu and the window.
  server.world.sendNotice('car', { title: '提醒', text: '今天有客户来访' })
  await page.getByRole('alertdialog').waitFor()

  await page.goBack()
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })
  expect(await page.getByRole('menu').count()).toBe(1)
  await page.goBack()
  await page.getByRole('menu').waitFor({ state: 'detached' })
  expect(await front()).toBe('CustomerDetail')
  await page.goBack()
  expect(await front()).toBe('CustomerList')
  await page.locator('[data-window=CustomerList] li').first().tap()
  // The second tap of the double one comes when the detail is already closing. It must not reach
  // the list below and close that too.
  await page
    .locator('[data-window=CustomerDetail]')
    .getByRole('button', { name: '返回' })
    .last()
    .dblclick()
  expect(await front()).toBe('CustomerList')
  await page.waitForTimeout(300) // the next tap is no part of the double one
  // A window that closes by its own button takes its place in the history with it.
  await page.locator('[data-window=CustomerList]').getByRole('button', { name: '返回' }).tap()
  // The history entry goes a moment after the window. Going back before the depth is zero could
  // merely use up that entry instead of leaving the app.
  await page.waitForFunction(() => !history.state?.depth)
  expect(await front()).toBe('CRMIndex')
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

it('the back key keeps to the app when it comes just as a window closes with its question', async () => {
  const { page, signIn } = phone
  await signIn('engineering')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('工程料订单').tap()
  await page.getByLabel('新建订单').tap()
  await page.getByText('销售订单').tap()
  // A filled field makes the form ask before it closes, so going back brings up the question
  // first.
  await page.locator('[data-window=AddOrder]').getByLabel('付款条款').fill('月结')
  await page.goBack()
  await page.evaluate(() => {
    const { go } = history
    // Catches the next history.go of the app. It puts the real function back first, so that this
    // happens once, then adds a back step just ahead of the steps the app asked for, as if the key
    // were pressed at that moment.
    history.go = steps => {
      history.go = go
      history.back()
      history.go(steps)
    }
  })
  await page.getByRole('button', { name: '不保存' }).tap()
  await page.waitForTimeout(500)
  // The extra step must not take the order list with it. The next back then leads to CRMIndex,
  // which shows that no history entry is missing or left over.
  await page.locator('[data-window=OrderList]:not(.behind)').waitFor()
  await page.goBack()
  await page.locator('[data-window=CRMIndex]:not(.behind)').waitFor()
})

it('whoever goes back just as a lost form comes back finds it as it was', async () => {
  const { page, server, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  await page.locator('[data-window=CustomerList] li').first().tap()
  await page.locator('[data-window=CustomerDetail]').getByText('联系人').tap()
  await page.getByLabel('新建联系人').tap()
  const form = page.locator('[data-window=AddContact]')
  await form.getByPlaceholder('请输入姓名（必填）').fill('宋雅')
  await form.getByPlaceholder('请输入对接部门').fill('技术部')
  // The two ways are the back key and a tap in the top left corner of the page.
  const ways = [() => page.goBack(), () => page.mouse.click(22, 22)]
  for (const goBack of ways) {
    // The save takes a second and then fails. In the meantime the user leaves, the form hides, and
    // the failure brings it back with its text.
    server.nextCall('contact/create', { drop: true, delay: 1000 })
    await form.getByText('完成').tap()
    await page.goBack()
    await page.locator('[data-window=AddContact]:not(.behind)').waitFor({ state: 'hidden' })
    await page.locator('[data-window=AddContact]:not(.behind)').waitFor()
    // Comes right after the form has reappeared. The form has to stay, which also lets the second
    // round start from it.
    await goBack()
    await page.waitForTimeout(600)
    expect(await form.getByPlaceholder('请输入姓名（必填）').inputValue()).toBe('宋雅')
  }
})

it('the back key leaves nothing that the sign-in form covers', async () => {
  const { page, server, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  await page.getByText('客户管理').tap()
  await page.locator('[data-window=CustomerList]').getByRole('button', { name: '搜索' }).tap()
  const search = page.locator('[data-window=Search]').getByRole('searchbox')
  await search.fill('恒泰')
  // The search that follows is refused for want of a session, which brings up the dialog and then
  // the sign-in form over the search window.
  server.endSessions()
  await search.press('Enter')
  await page.getByRole('alertdialog').getByText('确定').tap()

  // This back must close nothing underneath: after signing in, the search window is still there
  // with its text.
  await page.goBack()
  await signIn('car')
  await search.waitFor()
  expect(await search.inputValue()).toBe('恒泰')
})

it('a window that a swipe has slid out already does not slide once more', async () => {
  const { page, signIn } = phone
  await signIn('car')
  await page.locator('[data-window=Home] nav').getByText('CRM').tap()
  async function slidesOut(isSwiped: boolean) {
    await page.getByText('客户管理').tap()
    await page.locator('[data-window=CustomerList] li').first().waitFor()
    // The slide on opening has to be over before the listener is added, or it would count as one
    // on closing.
    await page.locator('.window-enter-active').waitFor({ state: 'detached' })
    return page.evaluate(
      value =>
        new Promise<boolean>(closed => {
          const list = document.querySelector('[data-window=CustomerList]')!
          let slides = false
          list.addEventListener('transitionrun', event => {
            const { propertyName } = event as TransitionEvent
            // Transitions of inner elements bubble up to the list, so the target is checked as
            // well as the property.
            if (event.target === list && propertyName === 'transform') slides = true
          })
          new MutationObserver(() => {
            if (!list.isConnected) closed(slides)
          }).observe(document.body, { childList: true, subtree: true })
          // The browser sets this flag on popstate when it has already shown the move itself. It
          // is overridden on the prototype, and has to be configurable because the function runs
          // three times on the same page.
          Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', {
            value,
            configurable: true,
          })
          history.back()
        }),
      isSwiped,
    )
  }
  expect(await slidesOut(false)).toBe(true)
  expect(await slidesOut(true)).toBe(false)
  // The third run shows that skipping the slide once does not switch it off for later.
  expect(await slidesOut(false)).toBe(true)
})
