// Serves the built app together with the business server in memory.
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { createApp } from './app.ts'
import { settings } from './settings.ts'

const { api } = createApp()
const site = new Hono()
  .post('/config/GetConfigMasip', c => c.json({ Data: { Masip: `${new URL(c.req.url).origin}/web` } }))
  .all('/web/*', c => api.fetch(c.req.raw))
  .use('/assets/*', async (c, next) => { await next(); c.header('Cache-Control', 'public, max-age=31536000, immutable') })
  .use('/*', serveStatic({ root: './dist' }))

serve({ fetch: site.fetch, hostname: settings.host, port: settings.port }, ({ port }) => {
  console.log(`http://localhost:${port}  car, engineering, manager, admin: ${settings.demoPassword}`)
})
