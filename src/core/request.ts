// The one way to the business server.
import { alert, withdrawAlert } from '@/platform/alerts'
import { channel } from '@/platform/device'
import { sendHttp } from '@/platform/http'
import { packageVersion } from '@/platform/package'
import { settings } from '@/platform/settings'
import { getLocVal, openStore, setLocVal } from '@/platform/store'
import { openWindow } from '@/platform/windows'

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
export type Call = [method: Method, path: string, body?: object | string]

export interface ReplyEnvelope<Data = unknown> {
  status: number | string
  message: string
  data: Data
}

export const succeeded = (reply: ReplyEnvelope) => Number(reply.status) === 0

/** The record is no longer the user's to see. */
export const isOutOfSight = ({ status }: ReplyEnvelope) => Number(status) === 600
/** It has been removed, taken from the user or submitted: there is nothing left to change. */
export const isOutOfReach = ({ status }: ReplyEnvelope) => Number(status) === 9999

/** The server's own words for a refusal; refused form data carries them in its first entry, at times there alone. */
export function refusal({ status, data, message }: ReplyEnvelope) {
  const ofEntry = (data as { message?: string }[] | null)?.[0]?.message
  return (Number(status) === 400 && ofEntry) || message || ofEntry || ''
}

/** A service path whose values are percent-encoded: path`customer/${id}`. */
export const path = (texts: TemplateStringsArray, ...values: (string | number | undefined)[]) =>
  String.raw({ raw: texts }, ...values.map(value => encodeURIComponent(value ?? '')))

let lookup: Promise<string> | undefined

/** The business server's address: asked for once in an installation, the built-in one until that has worked. */
function serverBase() {
  const known = getLocVal('thismasip')
  if (known) return Promise.resolve(known)
  lookup ??= sendHttp('POST', `${settings.masipConfig}/GetConfigMasip`, {
    body: JSON.stringify({ CurrVersion: packageVersion(), Platform: channel }),
    timeout: 45_000,
  })
    .then(
      ({ reply }) => {
        const base = (reply as { Data?: { Masip?: unknown } } | null)?.Data?.Masip
        if (typeof base !== 'string' || !/^https?:\/\//.test(base)) return settings.ajaxUrl
        setLocVal('thismasip', base)
        return base
      },
      () => settings.ajaxUrl,
    )
    .finally(() => {
      lookup = undefined
    })
  return lookup
}

const asQuery = (fields: object) =>
  new URLSearchParams(
    Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]),
  ).toString()

/** What needs no session: a refusal here doesn't end one, and nobody waits for long. */
const sessionFree = /^(member\/ldap\/|member\/login\/out$|Pkg\/GetNewVersion$)/
export const patience = 15_000

/** A few paths answer their rows as they are. */
const inEnvelope = (reply: unknown) =>
  Array.isArray(reply) ? { status: 0, message: '', data: reply } : reply

const nobody = () => new Promise<never>(() => {})

const expired = '用户凭证已过期，请重新登录'

/** Those whom an ended session keeps waiting. */
const paused: (() => void)[] = []
/** Once somebody has signed in, here or where the app is open once more, what the same user had asked for is asked again. */
export function goOn() {
  withdrawAlert(expired)
  paused.splice(0).forEach(run => run())
}

/** Whether a session has ended, and its user is asked to sign in again. */
export const isPaused = () => paused.length > 0

/** The sign-in form stands over what is open, which the same user finds again as it was left. */
function endSession() {
  setLocVal('noLoginTime', '')
  alert(expired)
  openWindow('CRMLogin', undefined, true)
}

/** Waits until the user whose session has ended has signed in again. Whoever takes their place is never told. */
export async function nextSession(user: string, key: string) {
  if (getLocVal('userSessionID') === key) await openStore() // the app may be open twice, and have renewed the key there
  if (getLocVal('userSessionID') === key) {
    if (!isPaused() && key) endSession()
    await new Promise<void>(run => paused.push(run))
  }
  if (getLocVal('userCode') !== user) await nobody()
}

/** Takes over a renewed key, as long as the one that it replaces is still in use. */
export function renewSession(from: string, to: string | null) {
  if (to && getLocVal('userSessionID') === from) setLocVal('userSessionID', to)
}

async function sendToServer(
  method: Method,
  servicePath: string,
  data: object | string,
  key: string,
  tryKey?: string,
) {
  let query = ''
  let body: string | undefined
  if (typeof data === 'string') body = data || undefined
  else if (method === 'GET') query = `?${asQuery(data)}`
  else body = servicePath.includes('member/ldap/login') ? asQuery(data) : JSON.stringify(data)

  const base = await serverBase()
  return sendHttp(method, `${base}/${servicePath}${query}`, {
    body,
    headers: {
      'Content-Type': 'application/json',
      'X-user_session_key': key,
      crmversion: settings.crmversion,
      channel,
      'member-id': getLocVal('userId'),
      ...(tryKey && { 'Idempotency-Key': `"${tryKey}"` }),
    },
  })
}

/**
 * Asks the business server. Answers its reply, or nothing when the connection was lost or brought something else.
 * What one user has asked is never answered to another. Tries that carry the same key are one for the server.
 */
export async function callAjaxService<Data = unknown>(
  method: Method,
  servicePath: string,
  data: object | string = '',
  tryKey?: string,
): Promise<ReplyEnvelope<Data> | undefined> {
  const withoutSession = sessionFree.test(servicePath)
  const user = getLocVal('userCode')
  const key = getLocVal('userSessionID')
  const isSameUser = () => getLocVal('userCode') === user

  const request = sendToServer(method, servicePath, data, key, tryKey).catch(() => undefined)
  const tooLate = new Promise<undefined>(late => setTimeout(late, patience))
  const answer = await (withoutSession ? Promise.race([request, tooLate]) : request)
  if (!isSameUser()) return nobody()
  const reply = inEnvelope(answer?.reply) as ReplyEnvelope<Data> | null | undefined
  if (!answer || typeof reply !== 'object' || !reply || !('status' in reply)) return

  if (Number(reply.status) === 401 && !withoutSession) {
    await nextSession(user, key)
    return callAjaxService(method, servicePath, data, tryKey)
  }
  if (!withoutSession && (method === 'GET' || method === 'POST')) {
    renewSession(key, answer.headers.get('x-user_session_key'))
  }
  return reply
}
