// The office workflow, where orders are approved: a page of its own beside the app.
import { Hono } from 'hono'
import { basicAuth } from 'hono/basic-auth'
import { bodyLimit } from 'hono/body-limit'
import { csrf } from 'hono/csrf'
import { html } from 'hono/html'
import type { Env } from './http.ts'
import type { Staff } from './kept.ts'
import { decide, ordersToApprove } from './orderApprovals.ts'
import { orderRecord } from './routes/orders.ts'
import { settings } from './settings.ts'
import type { World } from './world.ts'

const style = `
  body { margin: 0 auto; max-width: 720px; padding: 16px; background: #f4f6f8; color: #1f2329; font: 16px/1.6 system-ui, sans-serif }
  h1 { font-size: 20px }
  form { margin: 16px 0; padding: 16px; border-radius: 8px; background: #fff }
  p { margin: 4px 0 12px; color: #5c6470 }
  input, button { min-height: 44px; padding: 0 12px; border: 1px solid #c9d0d8; border-radius: 6px; background: #fff; font: inherit }
  input { box-sizing: border-box; width: 100%; margin-bottom: 12px }
  button { min-width: 88px; color: #1668b0 }
`

function pageFor(world: World, me: Staff) {
  const waiting = ordersToApprove(world, me).map(({ order, what, type, reason }) => {
    const { fullName, countPrice, currencyValue } = orderRecord(world, order)
    return html`<form method="post">
      <strong>${what} ${order.no}</strong>
      <p>${type}，${order.ownerName}，${fullName}，${countPrice} ${currencyValue}</p>
      ${reason && html`<p>申请原因：${reason}</p>`}
      <input type="hidden" name="id" value="${order.id}" />
      <input name="opinion" placeholder="审批意见" aria-label="审批意见" required maxlength="200" />
      <button name="decision" value="approve" formnovalidate>同意</button>
      <button name="decision" value="refuse">驳回</button>
    </form>`
  })
  return html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>订单审批</title>
      <style>
        ${style}
      </style>
      <h1>${me.name}的订单审批（${waiting.length}）</h1>
      ${waiting}
    </html>`
}

export function createWorkflow(world: World) {
  const signIn = basicAuth({
    verifyUser(name, password, c) {
      const member = world.staff.find(({ account }) => account === name)
      c.set('me', member)
      return Boolean(member) && password === settings.demoPassword
    },
  })

  return new Hono<Env>()
    .use(csrf(), signIn, bodyLimit({ maxSize: 10_000 }))
    .get('/', c => c.html(pageFor(world, c.var.me)))
    .post('/', async c => {
      const { id, decision, opinion = '' } = await c.req.parseBody<Record<string, string>>()
      decide(world, c.var.me, id, decision === 'approve', opinion.trim())
      return c.redirect('/workflow', 303)
    })
}
