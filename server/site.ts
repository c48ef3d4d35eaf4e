// The built app and the business server behind one address.
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import type { createApp } from './app.ts'
import type { Notice } from './push.ts'

export const createSite = ({ api, world }: ReturnType<typeof createApp>) =>
  new Hono()
    .post('/config/GetConfigMasip', c =>
      c.json({ Data: { Masip: `${new URL(c.req.url).origin}/web` } }),
    )
    .all('/web/*', c => api.fetch(c.req.raw))
    // Sends a notice by hand. Other sites can't send this content type.
    .post('/notice', async c => {
      if (c.req.header('content-type') !== 'application/json') return c.text('send JSON', 415)
      const { account, ...notice } = await c.req.json<Notice & { account: string }>()
      world.sendNotice(account, notice)
      return c.text('sent\n')
    })
    .use('/*', async (c, next) => {
      await next()
      // The names of assets change with what is in them.
      if (c.res.ok)
        c.header(
          'Cache-Control',
          c.req.path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
        )
    })
    .use('/*', serveStatic({ root: './dist' }))
