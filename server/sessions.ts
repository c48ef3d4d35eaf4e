// The sessions of the signed-in members. The key of a session is renewed from time to time.
import type { Staff } from './kept.ts'

interface Session {
  member: Staff
  key: string
  /** When the key was first used. */
  since: number
  /** Has been offered to the phone, which may never have had the reply. */
  nextKey?: string
  /** Requests that were under way when the key changed still carry the one before. */
  lastKey?: string
}

const renewAfter = 10 * 60_000
const graceTime = 60_000

export function createSessions() {
  /** Each session stands here under every key that it answers to. */
  const sessions = new Map<string, Session>()

  function open(member: Staff) {
    const key = crypto.randomUUID()
    sessions.set(key, { member, key, since: Date.now() })
    return key
  }

  function changeKey(session: Session, key: string) {
    if (session.lastKey) sessions.delete(session.lastKey)
    session.lastKey = session.key
    session.key = key
    session.nextKey = undefined
    session.since = Date.now()
  }

  function find(key: string) {
    const session = sessions.get(key)
    if (session?.nextKey === key) changeKey(session, key)
    const hasEnded = session?.lastKey === key && Date.now() > session.since + graceTime
    return hasEnded ? undefined : session
  }

  /** The key that the phone is to go on with, if it is time for another. */
  function keyToOffer(session: Session) {
    const hasEnded = !sessions.has(session.key) // while the request was under way
    if (hasEnded) return undefined
    if (!session.nextKey && Date.now() > session.since + renewAfter) {
      session.nextKey = crypto.randomUUID()
      sessions.set(session.nextKey, session)
    }
    return session.nextKey
  }

  function end(key: string) {
    const session = sessions.get(key)
    for (const [known, one] of sessions) if (one === session) sessions.delete(known)
  }

  return { open, find, keyToOffer, end }
}
