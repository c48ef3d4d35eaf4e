// Signing in, and what the store holds of the signed-in member for every screen.
import { alert } from '@/platform/alerts'
import { isIOS } from '@/platform/device'
import { clearStore, getLocVal, setLocVal } from '@/platform/store'
import type { DictEntry } from '@/records/codes'
import type { CustomerPool, MemberRecord } from '@/records/member'
import { callAjaxService, refusal, succeeded, type ReplyEnvelope } from './request'

const lost = '网络异常，请稍后重试！'
const tell = (reply?: ReplyEnvelope) =>
  alert((reply && !succeeded(reply) && refusal(reply)) || lost)

/** The server's address, the last installed package and each user's order drafts; all else ends with its user. */
const outlivesUser = /^(thismasip|MainAppVersion)$|comeBackValueBy/

/** Answers whether the user is signed in; if not, he has been told why. */
export async function signIn(userCode: string, password: string) {
  const [rsa, key] = await Promise.all([
    import('@/platform/rsa').catch(() => undefined),
    callAjaxService<string>('GET', 'member/ldap/getKey'),
  ])
  let encrypted = ''
  try {
    if (rsa && key && succeeded(key)) encrypted = rsa.encrypt(key.data, password)
  } catch {
    /* no key that could be used */
  }
  if (!encrypted) return void tell(key)

  const login = await callAjaxService<string>('POST', 'member/ldap/login', {
    username: userCode,
    password: encrypted,
    platform: isIOS ? 2 : 3,
  })
  if (!login?.data || !succeeded(login)) return void tell(login)
  clearStore(outlivesUser)
  setLocVal('userCode', userCode)
  setLocVal('userSessionID', login.data)
  setLocVal('noLoginTime', Math.floor(Date.now() / 1000) * 1000)
  return true
}

/** Loads the profile, the rights and the small dictionaries. Answers that come after the member has left are dropped. */
export async function loadMember() {
  const since = getLocVal('noLoginTime')
  const ask = async <Data>(method: string, path: string) => {
    const reply = await callAjaxService<Data>(method, path)
    return getLocVal('noLoginTime') === since ? reply : new Promise<never>(() => {})
  }

  const profile = await ask<MemberRecord>('GET', 'member/member/select/now')
  if (!profile) return tell()
  if (!succeeded(profile) || !profile.data) return
  setLocVal('userName', profile.data.name)
  setLocVal('userId', profile.data.id)
  setLocVal('userInfo', JSON.stringify(profile.data))

  void ask<{ rights: number[]; isAdmin: boolean }>('GET', 'member/member/getRoleAndStation').then(
    reply => {
      if (!reply?.data || !succeeded(reply)) return tell()
      setLocVal('UserRole', JSON.stringify(reply.data.rights))
      setLocVal('isAdmin', reply.data.isAdmin)
    },
  )
  void ask<DictEntry[]>('GET', 'dict/getAll/priceUnit').then(reply => {
    if (reply && succeeded(reply))
      setLocVal(
        'currencyInfo',
        JSON.stringify(
          Object.fromEntries((reply.data ?? []).map(({ code, desc }) => [code, desc])),
        ),
      )
  })
  void ask('GET', 'order/queryDept').then(reply => {
    if (!reply) return
    setLocVal('userDeptType', reply.message)
    setLocVal('orderBizTypeFlag', reply.message)
  })
  void ask<CustomerPool[]>('POST', '/custpool/list/filteruser').then(reply => {
    if (reply && succeeded(reply) && reply.data?.[0]) setLocVal('CRMindexcode', reply.data[0].code)
  })
}
