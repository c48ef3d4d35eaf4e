// The one way to the business server.
import { alert } from '@/platform/alerts'
import { channel, restartApp } from '@/platform/device'
import { sendHttp } from '@/platform/http'
import { packageVersion } from '@/platform/package'
import { settings } from '@/platform/settings'
import { getLocVal, setLocVal } from '@/platform/store'

export interface ReplyEnvelope<Data = unknown> {
  status: number | string
  message: string
  data: Data
}

export const succeeded = (reply: ReplyEnvelope) => Number(reply.status) === 0

/** The server's own words for a refusal; refused form data carries them in its first entry. */
export const refusal = ({ status, data, message }: ReplyEnvelope) =>
  (Number(status) === 400 && (data as { message: string }[] | null)?.[0]?.message) || message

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

/** What is asked before there is a session: a refusal here doesn't end one. */
const sessionFree = /^(member\/ldap\/|Pkg\/GetNewVersion$)/

/**
 * Asks the business server. Answers its reply, or nothing when the connection was lost or brought something else;
 * once the session has ended, nobody is answered.
 */
export async function callAjaxService<Data = unknown>(
  method: string,
  servicePath: string,
  data: object | string = '',
): Promise<ReplyEnvelope<Data> | undefined> {
  const type = method.toUpperCase()
  const signingIn = servicePath.includes('member/ldap/login')
  let query = ''
  let body: string | undefined
  if (typeof data === 'string') body = data || undefined
  else if (type === 'GET') query = asQuery(data)
  else body = signingIn ? asQuery(data) : JSON.stringify(data)

  const base = await serverBase()
  const answer = await sendHttp(type, `${base}/${servicePath}${query && `?${query}`}`, {
    body,
    headers: {
      'Content-Type': 'application/json',
      'X-user_session_key': getLocVal('userSessionID'),
      crmversion: settings.crmversion,
      channel,
      'member-id': getLocVal('userId'),
    },
  }).catch(() => undefined)
  const reply = answer?.reply as ReplyEnvelope<Data> | null | undefined
  if (!answer || typeof reply !== 'object' || !reply || !('status' in reply)) return

  if (Number(reply.status) === 401 && !sessionFree.test(servicePath)) {
    endSession()
    return new Promise<never>(() => {})
  }
  const renewed = answer.headers.get('x-user_session_key')
  if (renewed && !signingIn && (type === 'GET' || type === 'POST'))
    setLocVal('userSessionID', renewed)
  return reply
}

function endSession() {
  if (getLocVal('reLoginFlag') === 'Y') return
  setLocVal('reLoginFlag', 'Y')
  alert('用户凭证已过期，请重新登录')
  setLocVal('noLoginTime', '')
  setTimeout(restartApp, 1000)
}
