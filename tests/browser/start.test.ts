import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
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
  await page.goBack()
  expect(page.url()).toBe('about:blank')
  await page.goForward()
  await home.waitFor()
  expect(await page.evaluate(() => Object.keys(localStorage))).not.toContain('userSessionID')

  server.endSessions()
  await page.reload()
  await page.getByText('用户凭证已过期，请重新登录').waitFor()
  await page.getByText(/^版本/).waitFor()
  await page.getByText('确定').tap()
  await signIn('manager')
  await home.waitFor()
})

it('starts without a network once it has been there', async () => {
  const { page, context } = phone
  await page.evaluate(() => navigator.serviceWorker.ready)
  await context.setOffline(true)
  await page.reload()
  await page.getByText(/^版本/).waitFor()
})

it('starts from a newer package, and from the last one when a package does not come up', async () => {
  const { page } = phone
  const update = async () => {
    await page.reload()
    await page.getByText('立即更新').click()
  }
  publish('dist', '1.0.10')
  await update()
  await page.getByText('版本 1.0.10').waitFor()

  const broken = mkdtempSync(join(tmpdir(), 'package-'))
  writeFileSync(
    join(broken, 'index.html'),
    readFileSync('dist/index.html', 'utf8').replace(/src="[^"]*"/, 'src="/assets/none.js"'),
  )
  publish(broken, '1.0.11')
  rmSync(broken, { recursive: true })
  await update()
  await page.waitForFunction(
    () => document.querySelector<HTMLMetaElement>('[name=version]')?.content === '1.0.11',
  )
  await page.reload()
  await page.getByText('下次再说').click()
  await page.getByText('版本 1.0.10').waitFor()
})
