// The built app and the business server behind one address.
import { getConnInfo } from '@hono/node-server/conninfo'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type MiddlewareHandler } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { compress } from 'hono/compress'
import type { createApp } from './app.ts'
import { body } from './http.ts'
import { createWorkflow } from './workflow.ts'

export const appFolder = 'dist'

/**
 * No other site shows the app in a frame, where its user could be led to tap what they don't see. What the app itself
 * frames says so.
 */
const unframed: MiddlewareHandler = async (c, next) => {
  await next()
  if (!c.res.headers.has('X-Frame-Options')) c.header('X-Frame-Options', 'DENY')
}

const cached: MiddlewareHandler = async (c, next) => {
  await next()
  if (!c.res.ok) return
  // The names of assets change with what is in them.
  const isAsset = c.req.path.startsWith('/assets/')
  c.header('Cache-Control', isAsset ? 'public, max-age=31536000, immutable' : 'no-cache')
}

/** Lets those pass who ask from this machine. */
const localOnly: MiddlewareHandler = async (c, next) => {
  const { address = '' } = getConnInfo(c).remote
  if (address !== '::1' && !/^(::ffff:)?127\./.test(address))
    return c.text('ask from the server', 403)
  await next()
}

export const createSite = ({ api, world }: ReturnType<typeof createApp>) =>
  new Hono()
    .use(unframed)
    .use(compress())
    .post('/config/GetConfigMasip', c => {
      const { origin } = new URL(c.req.url)
      return c.json({ Data: { Masip: `${origin}/web` } })
    })
    .all('/web/*', c => api.fetch(c.req.raw))
    // Sends a notice by hand. Other sites can't send this content type.
    .post('/notice', localOnly, bodyLimit({ maxSize: 10_000 }), async c => {
      if (c.req.header('content-type') !== 'application/json') return c.text('send JSON', 415)
      const notice = { account: String, title: String, text: String, tmaId: String }
      const { account = '', title = '', text = '', tmaId } = await body(c, notice)
      world.sendNotice(account, { title, text, tmaId })
      return c.text('sent\n')
    })
    .route('/workflow', createWorkflow(world))
    .use(cached)
    .use(serveStatic({ root: appFolder, precompressed: true }))
