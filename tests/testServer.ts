// The business server as the tests have it: it keeps what it was asked, and its calls can fail, wait or get lost.
import type { MiddlewareHandler } from 'hono'
import { createApp } from '../server/app.ts'
import type { Staff } from '../server/kept.ts'

/** What becomes of a call. */
export interface Trouble {
  status?: number | string
  message?: string | null
  data?: unknown
  /** The call is lost on its way, or only its answer is. */
  drop?: boolean | 'answer'
  delay?: number
  /** The call waits for this. */
  held?: Promise<void>
}

export function createTestServer() {
  const received: { method: string; path: string; body: string }[] = []
  const troubles: { path: string; trouble: Trouble }[] = []
  const keys = new Set<string>()

  const watch: MiddlewareHandler = async (c, next) => {
    const path = c.req.path.slice(1)
    keys.add(c.req.header('x-user_session_key') ?? '')
    const isUpload = c.req.header('content-type')?.startsWith('multipart')
    received.push({ method: c.req.method, path, body: isUpload ? '' : await c.req.text() })

    const at = troubles.findIndex(entry => path.startsWith(entry.path))
    if (at < 0) return next()
    const [{ trouble }] = troubles.splice(at, 1)
    const { status, message = '', data = null, drop, delay, held } = trouble
    if (delay) await new Promise(later => setTimeout(later, delay))
    await held
    if (drop === 'answer') await next()
    if (drop) {
      c.res = c.text('dropped', 502)
      return
    }
    if (status === undefined) return next()
    return c.json({ status, message, data })
  }

  /** The next call of a path fails, is slow or is lost. */
  function nextCall(path: string, trouble: Trouble) {
    troubles.push({ path, trouble })
  }

  const { api, world } = createApp(watch)
  return {
    api,
    world,
    received,
    openSession(member: Staff) {
      const key = world.sessions.open(member)
      keys.add(key)
      return key
    },
    endSessions() {
      for (const key of keys) world.sessions.end(key)
    },
    nextCall,
    /** The same, but not before the test lets it go, however long it takes until then. */
    holdNextCall(path: string, trouble: Trouble = {}) {
      let letGo = () => {}
      const held = new Promise<void>(go => {
        letGo = go
      })
      nextCall(path, { ...trouble, held })
      return letGo
    },
  }
}
