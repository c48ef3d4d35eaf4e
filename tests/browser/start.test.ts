/*
 * Tests how the app comes up and keeps its session: after a reload, without its database, open
 * several times, offline, and from newer packages. Pages of one browser context share their
 * storage, so a second page there is the app open twice. The server runs in the test's own
 * process, which lets a test end sessions, delay a call, move the clock or replace the start page.
 * Published packages lie on disk and outlive a phone, so they are removed after each test.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { packages } from '../../server/package.ts'
import { publish } from '../../server/publish.ts'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(async () => {
  await phone.close()
  rmSync(packages, { recursive: true, force: true })
})

it('comes back without a password until the session expires, and never stores its key in the plain', async () => {
  const { page, server, signIn } = phone
  const home = page.locator('[data-window=Home] nav')
  await signIn('car')
  await home.waitFor()
  // One step back from the home screen leaves the app altogether, for the blank page where the tab
  // began. Going forward must bring the signed-in app back.
  await page.goBack()
  expect(page.url()).toBe('about:blank')
  await page.goForward()
  await home.waitFor()
  expect(await page.evaluate(() => Object.keys(localStorage))).not.toContain('userSessionID')

  server.endSessions()
  await page.reload()
  await page.getByText('用户凭证已过期，请重新登录').waitFor()
  // The version stands on the sign-in screen, so the app has come up behind the message as well.
  await page.getByText(/^版本/).waitFor()
  await page.getByText('确定').tap()
  await signIn('manager')
  await home.waitFor()
})

it('starts without a database that never answers, and the next start finds nobody signed in', async () => {
  const { page, context, signIn } = phone
  const home = page.locator('[data-window=Home] nav')
  await signIn('car')
  await home.waitFor()
  // From the next load on, opening the database gives an object that fires no event, so code that
  // waits for one without a limit would hang.
  await page.addInitScript(() =>
    Object.defineProperty(window, 'indexedDB', { value: { open: () => ({}) } }),
  )
  await page.reload()
  await signIn('manager')
  await home.waitFor()

  // The script above belongs to the first page. This one has the real database, where no earlier
  // sign-in may be left over.
  const next = await context.newPage()
  await next.goto(page.url())
  await next.getByText(/^版本/).waitFor()
})

it('comes back without a password when the browser has lost its database after the start', async () => {
  const { page, signIn } = phone
  await page.getByText(/^版本/).waitFor()
  await page.evaluate(() => {
    const lost = () => {
      throw new DOMException('Connection to Indexed Database server lost', 'UnknownError')
    }
    // Replacing the methods on the prototypes also breaks a connection that is already open. It
    // holds for this document alone, so the database works again after the reload.
    IDBFactory.prototype.open = lost
    IDBDatabase.prototype.transaction = lost
  })
  const home = page.locator('[data-window=Home] nav')
  await signIn('car')
  await home.waitFor()
  await page.reload()
  await home.waitFor()
})

it('can be open twice: a key that one of them has renewed is good for both', async () => {
  const { page, context, signIn } = phone
  await signIn('manager')
  await page.locator('[data-window=Home] nav').waitFor()
  const other = await context.newPage()
  await other.goto(page.url())
  await other.locator('[data-window=Home] nav').waitFor()

  const start = Date.now()
  // Moves the server's clock but not the browser's, as the spy works in the process of the test.
  const now = vi.spyOn(Date, 'now')
  // Goes back after each list, because the next tile is on the screen before it. The selector
  // takes any window whose name ends in "List".
  async function openLists(where: typeof page, ...tiles: string[]) {
    await where.locator('[data-window=Home] nav').getByText('CRM').tap()
    for (const tile of tiles) {
      await where.getByText(tile).tap()
      await where.locator('[data-window$=List] li').first().waitFor()
      await where.goBack()
    }
  }
  now.mockReturnValue(start + 11 * 60_000)
  await openLists(page, '客户管理', '供应商管理') // is offered another key, and uses it
  // By now the first page has renewed the key, and the other must get its list without being asked
  // to sign in.
  now.mockReturnValue(start + 13 * 60_000)
  await openLists(other, '客户管理')
  now.mockRestore()
})

it('asks in both places when the session of an app that is open twice ends, and one answer serves both', async () => {
  const { page, context, server, signIn } = phone
  await signIn('manager')
  const [other, unread] = [await context.newPage(), await context.newPage()]
  const places = [page, other, unread]
  // Each page is brought to the CRM tab while the session still holds, so that the next tap is
  // what finds it ended.
  for (const place of places) {
    if (place !== page) await place.goto(page.url())
    await place.locator('[data-window=Home] nav').getByText('CRM').tap()
    await place.getByText('客户管理').waitFor()
  }
  server.endSessions()
  for (const place of places) {
    await place.bringToFront()
    await place.getByText('客户管理').tap()
    await place.getByText('用户凭证已过期，请重新登录').waitFor()
    // This page keeps its message unanswered, to see whether a sign-in elsewhere takes it away.
    if (place === unread) continue
    await place.getByRole('button', { name: '确定' }).tap()
    await place.getByPlaceholder('密码').waitFor()
  }
  // Signing in happens in the first page alone. The lists that were tapped before must then open
  // in all three.
  await signIn('manager')
  for (const place of places) await place.locator('[data-window$=List] li').first().waitFor()
  await unread.getByRole('alertdialog').waitFor({ state: 'detached' })
})

it('signs out once everything has been sent where the app is open, too, and waits for no question there', async () => {
  const { page, context, server, signIn } = phone
  const home = '[data-window=Home] nav'
  await signIn('admin')
  await page.locator(home).waitFor()
  async function openFirst(tile: string) {
    const place = await context.newPage()
    await place.goto(page.url())
    await place.locator(home).getByText('CRM').tap()
    await place.getByText(tile).tap()
    await place.locator('[data-window$=List] li button').first().tap()
    return place
  }
  // Left standing at an open question, which must not hold up the sign-out.
  const asking = await openFirst('客户公海池')
  await asking.locator('[data-window=ClientPoolDetail]').getByLabel('更多').tap()
  await asking.getByRole('menuitem', { name: '分配' }).tap()
  await asking.getByText('王伟').tap()
  await asking.getByText('请确认是否将客户').waitFor()

  const other = await openFirst('客户管理')
  // Keeps the note on its way for three seconds, so that the sign-out in the first page finds
  // something still being sent in another.
  server.nextCall('DynamicNote/Create', { delay: 3000 })
  await other.getByPlaceholder('快速记录').fill('样板已寄')
  await other.getByLabel('发送', { exact: true }).tap()
  await other.locator('[data-window=CustomerDetail]').getByLabel('更多').tap()

  await page.bringToFront()
  await page.locator(home).getByText('个人').tap()
  await page.getByText('设置').tap()
  await page.getByText('退出登录').tap()
  await page.getByText('正在提交中，请稍候！').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  for (const place of [page, other, asking]) await place.getByPlaceholder('密码').waitFor()
  // The note has reached the server although its page was signed out from elsewhere.
  expect(server.world.notes.some(({ operContent }) => operContent === '样板已寄')).toBe(true)
})

it('asks for little before the first list stands again', async () => {
  const { page, signIn } = phone
  // A home screen that lies behind another window does not count.
  const home = page.locator('[data-window=Home]:not(.behind) nav')
  await signIn('car')
  await home.waitFor()

  // The wait is set up together with the reload, so that a quick answer is not missed.
  await Promise.all([page.waitForResponse(/schedule\/query$/), page.reload()])
  await home.waitFor()
  const asked = await page.evaluate(() => {
    const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const list = requests.find(({ name }) => name.endsWith('schedule/query'))!
    // Counts what was asked for before the list's answer was complete. Later requests do not delay
    // the list.
    return requests.filter(({ startTime }) => startTime < list.responseEnd).length
  })
  expect(asked).toBeLessThan(24) // and the page itself
})

it('leaves what takes a slow phone long until the first picture stands', async () => {
  const { page } = phone
  await page.addInitScript(() => {
    // Notes what happens too soon. The proxy still builds a working number format but writes down
    // that one was made.
    const early: string[] = []
    Intl.NumberFormat = new Proxy(Intl.NumberFormat, {
      construct(Format, how) {
        early.push('a number format')
        return new Format(...how)
      },
    })
    /** Runs just before a picture is laid out and painted. */
    function look() {
      // Looks again at each frame until the first window is in the document, and then once at the
      // focus.
      if (!document.querySelector('[data-window]')) return void requestAnimationFrame(look)
      if (document.activeElement !== document.body) early.push('the focus')
      // Empty when nothing came too early. Until this line has run the attribute is missing and
      // reads as null, so the test cannot pass before the look.
      document.documentElement.dataset.early = early.join()
    }
    requestAnimationFrame(look)
  })
  await page.reload()
  await expect.poll(() => page.locator('html').getAttribute('data-early')).toBe('')
  // The focus still has to come, just after the first picture.
  await page.locator('[data-window]:focus-within').waitFor()
})

it('starts without a network from the app that it has had, never from a maintenance page', async () => {
  const { page, context, startPage } = phone
  const isKept = () => page.evaluate(async () => Boolean(await caches.match('/')))
  // The start page must be in the cache before the server begins to answer with something else.
  await expect.poll(isKept).toBe(true)
  startPage.instead = '<p>系统维护中</p>'
  await page.reload()
  await page.getByText('系统维护中').waitFor()

  await context.setOffline(true)
  // A page that starts offline takes itself for connected here, as no phone does.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false }))
  // The maintenance page was the last answer seen, so this start shows that it has not taken the
  // place of the kept app.
  await page.reload()
  await page.getByText(/^版本/).waitFor()
})

it('opens a screen that was asked for without a network as soon as there is one again', async () => {
  const { page, context, signIn } = phone
  await signIn('manager')
  const crm = page.locator('[data-window=Home] nav').getByText('CRM')
  await crm.waitFor()
  // Waits until the service worker controls the page; before that, requests do not pass through
  // it.
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await context.setOffline(true)
  await crm.tap()
  await page.getByText('产品管理').tap()
  // Gives the opening time to fail without a network before the connection returns.
  await page.waitForTimeout(1000)
  await context.setOffline(false)
  await page.locator('[data-window=ProductManagement] h1').waitFor()
  await page.goBack()

  const isKept = (file: string) =>
    page.evaluate(async name => Boolean(await caches.match(name)), file)
  // The longer limit is needed because polling otherwise gives up after a second.
  await expect.poll(() => isKept('/files.json'), { timeout: 20_000 }).toBe(true)
  expect(await isKept('/index.html')).toBe(false) // or a newer one would never be seen
  await context.setOffline(true)
  await page.getByText('仪表盘').tap()
  await page.getByText('产品采销分析').tap()
  // This screen has not been opened before in the test, so its code has to come from what was
  // kept.
  await page.locator('[data-window=Productmentc]').getByText('供应商名称').waitFor()
})

it('starts from a newer package, and from the last one at once when a package does not come up', async () => {
  const { page, startPage } = phone
  const update = async () => {
    await page.reload()
    await page.getByText('立即更新').click()
  }
  publish('dist', '1.0.10')
  await update()
  await page.getByText('版本 1.0.10').waitFor()

  // A package whose start page names a script that does not exist, so it can be installed but not
  // come up.
  const broken = mkdtempSync(join(tmpdir(), 'package-'))
  writeFileSync(
    join(broken, 'index.html'),
    readFileSync('dist/index.html', 'utf8').replace(/src="[^"]*"/, 'src="/assets/none.js"'),
  )
  publish(broken, '1.0.11')
  rmSync(broken, { recursive: true })
  await update()
  await page.getByText('升级完成').waitFor()
  await page.getByText('下次再说').click()
  // The app is back on the package before the broken one, not on the server's own version 1.0.0.
  await page.getByText('版本 1.0.10').waitFor()

  // The server's own screens count again once there is another build of them, not during maintenance.
  const startAgain = async (times: number) => {
    const installed = await page.reload()
    expect(await installed!.headerValue('x-frame-options')).toBe('DENY')
    await page.getByText('下次再说').click()
    await expect.poll(() => startPage.shown).toBe(times)
  }
  startPage.instead = '<p>系统维护中</p>'
  await startAgain(1)
  await startAgain(2)
  await page.getByText('版本 1.0.10').waitFor()
  // The same page with a comment added: the text differs, but it still starts the app.
  startPage.instead = readFileSync('dist/index.html', 'utf8') + '<!-- another build -->'
  await startAgain(3)
  // The third start still came from the package while it met the new build. The one after it shows
  // the server's own version.
  await page.reload()
  await page.getByText('下次再说').click()
  await page.getByText('版本 1.0.0').waitFor()
})
