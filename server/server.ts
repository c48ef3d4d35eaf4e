// The business server in memory: how it is spoken to. What it knows stands in the other files of this folder.
import { Hono, type Context } from 'hono'
import { HTTPException } from 'hono/http-exception'
import type { Staff } from './people.ts'
import { createWorld, type World } from './world.ts'

export interface Env {
  Variables: { me: Staff }
}
export type Api = Hono<Env>

export const ok = (c: Context, data: unknown = null, message = '') =>
  c.json({ status: 0, message, data })
export const refuse = (c: Context, message: string, status: number | string = 1) =>
  c.json({ status, message, data: null })
/** Form data that the server does not take. */
export const invalid = (c: Context, message: string) =>
  c.json({ status: 400, message: '提交的数据有误', data: [{ message }] })

/** Ends the request with a refusal, wherever it stands. */
export class Refusal extends HTTPException {
  constructor(message: string, status: number | string = 1) {
    super(200, { res: Response.json({ status, message, data: null }) })
  }
}

/** Stops whoever does not hold one of the rights. */
export function need(c: Context<Env>, ...rights: number[]) {
  if (!rights.some(right => c.var.me.rights.includes(right)))
    throw new Refusal('您没有该操作的权限')
}

/** The body of a request; an empty one is an empty record. */
export async function body<Fields = Record<string, unknown>>(c: Context): Promise<Partial<Fields>> {
  const text = await c.req.text()
  return text ? JSON.parse(text) : {}
}

export const pageOf = <Row>(rows: Row[], page: number | string, size: number | string) =>
  Number(size) ? rows.slice((Number(page) - 1) * Number(size), Number(page) * Number(size)) : rows

export const nextId = (rows: { id: number }[]) =>
  rows.reduce((highest, { id }) => Math.max(highest, id), 0) + 1

interface Session {
  member: Staff
  since: number
  ends: number
}

/** What a test can make of the next call of a path. */
export interface Trouble {
  status?: number | string
  message?: string
  data?: unknown
  drop?: boolean
  delay?: number
}

const renewAfter = 10 * 60_000
const graceTime = 60_000
/** Called before there is a session, with one that has ended, or by a picture. */
const sessionFree = /^\/(Pkg\/GetNewVersion|member\/ldap\/(getKey|login)|files\/[^/]+)$/

/** One record kind: its routes, over the whole world. */
export type Family = (
  api: Api,
  world: World & { openSession(member: Staff): string; endSession(key: string): void },
) => void

export function createServer(families: Family[], world = createWorld()) {
  const sessions = new Map<string, Session>()
  const troubles: { path: string; trouble: Trouble }[] = []
  const received: { method: string; path: string; body: string }[] = []

  const openSession = (member: Staff) => {
    const key = crypto.randomUUID()
    sessions.set(key, { member, since: Date.now(), ends: Infinity })
    return key
  }

  const api: Api = new Hono<Env>({
    getPath: request =>
      new URL(request.url).pathname.replace(/\/{2,}/g, '/').replace(/^\/web(?=\/)/, ''),
  })

  api.use(async (c, next) => {
    const path = c.req.path
    received.push({
      method: c.req.method,
      path: path.slice(1),
      body: c.req.header('content-type')?.startsWith('multipart') ? '' : await c.req.text(),
    })
    const at = troubles.findIndex(entry => path.slice(1).startsWith(entry.path))
    if (at >= 0) {
      const [{ trouble }] = troubles.splice(at, 1)
      if (trouble.delay) await new Promise(later => setTimeout(later, trouble.delay))
      if (trouble.drop) throw new HTTPException(502, { message: 'dropped' })
      if (trouble.status !== undefined)
        return c.json({
          status: trouble.status,
          message: trouble.message ?? '',
          data: trouble.data ?? null,
        })
    }
    if (sessionFree.test(path)) return next()

    const key = c.req.header('x-user_session_key') || c.req.query('_s') || ''
    const session = sessions.get(key)
    if (!session || session.ends < Date.now())
      return c.json({ status: 401, message: '登录已过期', data: null })
    c.set('me', session.member)
    await next()
    if (
      ['GET', 'POST'].includes(c.req.method) &&
      session.ends === Infinity &&
      Date.now() - session.since > renewAfter
    ) {
      session.ends = Date.now() + graceTime // requests under way still carry the old key
      c.header('x-user_session_key', openSession(session.member))
    }
  })
  api.notFound(c => refuse(c, '该功能暂未开放', 404))
  api.onError((error, c) => {
    if (error instanceof HTTPException) return error.getResponse()
    console.error(error)
    return refuse(c, '服务器繁忙，请稍后重试', 500)
  })
  const endSession = (key: string) => {
    sessions.delete(key)
  }
  for (const family of families) family(api, { ...world, openSession, endSession })

  return {
    api,
    world,
    received,
    openSession,
    /** The next call of a path fails, is slow or is lost. */
    nextCall: (path: string, trouble: Trouble) => {
      troubles.push({ path, trouble })
    },
    endSessions: () => sessions.clear(),
  }
}
