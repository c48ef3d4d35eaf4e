// What is sent again after its answer was lost is stored once: all tries of it carry the same key.
import type { MiddlewareHandler } from 'hono'
import { refuse, type Env } from './http.ts'

interface Try {
  request: string
  /** What a success was answered with; nothing after a refusal. */
  answer: Promise<string | undefined>
}

const mostKept = 1000

/** Answers a key that is known with its first answer, also while the first try is still under way. */
export function answerOnce(): MiddlewareHandler<Env> {
  const tries = new Map<string, Try>()

  return async (c, next) => {
    const sentKey = c.req.header('idempotency-key')
    if (!sentKey) return next()
    const key = `${c.get('me').id} ${sentKey}`
    const request = `${c.req.method} ${c.req.path} ${await c.req.text()}`

    for (let earlier = tries.get(key); earlier; earlier = tries.get(key)) {
      const answer = await earlier.answer
      if (!answer) continue
      if (earlier.request === request) return c.json(JSON.parse(answer))
      refuse('先前提交的内容已保存，请先在列表中查看；如需另存一份，请再次提交')
    }

    let tell: (answer?: string) => void
    const answer = new Promise<string | undefined>(told => {
      tell = told
    })
    tries.set(key, { request, answer })
    if (tries.size > mostKept) tries.delete(tries.keys().next().value!)
    await next()
    const reply = await c.res.clone().text()
    const isStored = Number(JSON.parse(reply).status) === 0
    if (!isStored) tries.delete(key)
    tell!(isStored ? reply : undefined)
  }
}
