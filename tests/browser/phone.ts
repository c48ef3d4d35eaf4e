// The built app in a real browser, over a business server of its own.
import { serve } from '@hono/node-server'
import { execFileSync } from 'node:child_process'
import type { AddressInfo } from 'node:net'
import { chromium } from 'playwright-core'
import { settings } from '../../server/settings.ts'
import { createSite } from '../../server/site.ts'
import { createTestServer } from '../testServer.ts'

export async function startPhone() {
  const server = createTestServer()
  // The list begins with a customer of the salesperson for car material.
  server.world.customers.find(({ id }) => id === 2001)!.createTime = Date.now()
  const app = createSite(server)
  /** What the server answers in place of the start page, if anything, and how often it has. */
  const startPage = { instead: '', shown: 0 }
  const answer = (request: Request) => {
    const isAsked = /^\/(index\.html)?$/.test(new URL(request.url).pathname)
    if (!startPage.instead || !isAsked) return app.fetch(request)
    startPage.shown++
    return new Response(startPage.instead, {
      headers: { 'content-type': 'text/html; charset=utf-8' },
    })
  }
  const site = serve({ fetch: answer, port: 0, hostname: '127.0.0.1' })
  await new Promise(listening => site.once('listening', listening))
  const executablePath = execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim()
  const browser = await chromium.launch({
    executablePath,
    args: ['--no-sandbox', '--disable-background-networking', '--disable-component-update'],
  })
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  page.setDefaultTimeout(20_000)
  await page.goto(`http://localhost:${(site.address() as AddressInfo).port}`)

  return {
    server,
    startPage,
    page,
    context,
    async signIn(account: string) {
      await page.getByPlaceholder('账号').fill(account)
      await page.getByPlaceholder('密码').fill(settings.demoPassword)
      await page.getByRole('button', { name: '登录' }).click()
    },
    async close() {
      await browser.close()
      site.close()
    },
  }
}
