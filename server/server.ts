// The frame of the business server: who asks, how much they may send, and how errors are told.
import { Hono, type MiddlewareHandler } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { HTTPException } from 'hono/http-exception'
import { refuse, type Api, type Env, type Routes } from './http.ts'
import { answerOnce } from './tries.ts'
import type { World } from './world.ts'

/** Called before there is a session, with one that has ended, by a picture or a frame, or of the map service. */
const sessionFree =
  /^\/(Pkg\/GetNewVersion|member\/ldap\/(getKey|login)|(files|waybill)\/[^/]+|(preview|map)\/.+)$/

/** Addresses may start with /web, and some callers double a slash. */
const getPath = (request: Request) =>
  new URL(request.url).pathname.replace(/\/{2,}/g, '/').replace(/^\/web(?=\/)/, '')

/** Nothing of a user is left on the phone after the sign-out. */
const noStore: MiddlewareHandler = async (c, next) => {
  await next()
  c.header('Cache-Control', 'no-store')
}

/** Whoever is cut off while still sending never reads why they were refused. */
const hearOut: MiddlewareHandler = async (c, next) => {
  await next()
  const { body, bodyUsed } = c.req.raw
  if (body && !bodyUsed && !body.locked) await body.pipeTo(new WritableStream())
}

const megabyte = 1024 * 1024
const limitTo = (maxSize: number) =>
  bodyLimit({ maxSize, onError: () => refuse('提交的内容太大', 413) })
const uploadLimit = limitTo(50 * megabyte)
const requestLimit = limitTo(megabyte)
const limitBody: MiddlewareHandler = (c, next) => {
  const limit = c.req.path.startsWith('/Attach/createByApp/') ? uploadLimit : requestLimit
  return limit(c, next)
}

/** Lets members pass. Answers may carry a new key for the requests to come. */
const requireSession =
  ({ sessions }: World): MiddlewareHandler<Env> =>
  async (c, next) => {
    if (sessionFree.test(c.req.path)) return next()
    const key = c.req.header('x-user_session_key') || c.req.query('_s') || ''
    const session = sessions.find(key)
    if (!session) refuse('登录已过期', 401)
    c.set('me', session.member)
    await next()
    // The app reads the header of these alone.
    const takesKey = c.req.method === 'GET' || c.req.method === 'POST'
    const newKey = takesKey && sessions.keyToOffer(session)
    if (newKey) c.header('x-user_session_key', newKey)
  }

/** A watcher sees every call before it is answered, and may answer in its place. */
export function createServer(world: World, families: Routes[], watch?: MiddlewareHandler) {
  const api: Api = new Hono<Env>({ getPath })
  api.use(noStore)
  api.use(hearOut)
  api.use(limitBody)
  if (watch) api.use(watch)
  api.use(requireSession(world))
  api.use(answerOnce())
  for (const addRoutes of families) addRoutes(api, world)

  api.notFound(c => c.json({ status: 404, message: '该功能暂未开放', data: null }))
  api.onError((error, c) => {
    if (error instanceof HTTPException) return error.getResponse()
    console.error(error)
    return c.json({ status: 500, message: '服务器繁忙，请稍后重试', data: null })
  })

  return { api, world }
}
