// Signing in, and what the store holds of the signed-in member for every screen.
import { alert } from '@/platform/alerts'
import { isIOS, restartApp } from '@/platform/device'
import { clearStore, getLocVal } from '@/platform/store'
import { secretKept } from '@/platform/vault'
import type { DictEntry } from '@/records/codes'
import type { CustomerPool, MemberRecord } from '@/records/member'
import { handOver, received, type Key } from './handOff'
import {
  callAjaxService,
  patience,
  refusal,
  succeeded,
  type Method,
  type ReplyEnvelope,
} from './request'

const lost = '网络异常，请稍后重试！'
const tell = (reply?: ReplyEnvelope) =>
  alert((reply && !succeeded(reply) && refusal(reply)) || lost)

/**
 * The server's address, the last installed package, who of the commercial staff was chosen last, and each user's order
 * drafts; all else ends with its user.
 */
const outlivesUser = /^(thismasip|MainAppVersion|BusinessCheckHistory)$|comeBackValueBy/

/** Comes while the user types; null once it has been missed. */
export const loadEncryption = () => import('@/platform/rsa').catch(() => null)

let misses = 0

async function encrypt(password: string) {
  const tooLate = new Promise<undefined>(late => setTimeout(late, patience))
  const [rsa, key] = await Promise.all([
    Promise.race([loadEncryption(), tooLate]),
    callAjaxService<string>('GET', 'member/ldap/getKey'),
  ])
  try {
    if (rsa && key && succeeded(key)) return rsa.encrypt(key.data, password)
  } catch {
    // no key that could be used
  }
  tell(key)
  // The browser never asks again for code that it has missed; after a start it does.
  if (rsa === null && key && ++misses > 1) restartApp()
}

/** After a sign-out nothing of the user is left on the phone. */
export const forgetUser = () => clearStore(outlivesUser)

/** Answers whether the user is signed in; if not, they know why. Another user than the last finds an empty store. */
export async function signIn(userCode: string, password: string) {
  const encrypted = await encrypt(password)
  if (!encrypted) return false
  const login = await callAjaxService<string>('POST', 'member/ldap/login', {
    username: userCode,
    password: encrypted,
    platform: isIOS ? 2 : 3,
  })
  if (!login?.data || !succeeded(login)) {
    tell(login)
    return false
  }
  if (received('userCode') !== userCode) forgetUser()
  handOver('userCode', userCode)
  handOver('userSessionID', login.data)
  await secretKept() // whoever leaves the app now is still signed in after the next start
  handOver('noLoginTime', Math.floor(Date.now() / 1000) * 1000)
  return true
}

/** Those who wait for another try. */
const waits = new Set<() => void>()
const pause = (time: number) =>
  new Promise<void>(resolve => {
    const end = () => {
      waits.delete(end)
      resolve()
    }
    waits.add(end)
    setTimeout(end, time)
  })
/** Whoever opens a screen that may lack something doesn't wait for the next try. */
export const askAgain = () => waits.forEach(end => end())

let isTold = false
/** Without a profile, rights and a pool the member misses half of the app, and is told once. */
function tellLoss(key?: Key) {
  if (isTold || !key || getLocVal(key)) return
  isTold = true
  tell()
}

/** Asks until the connection holds. Answers nothing when another session has begun. */
async function askUntilAnswered<Data>(method: Method, path: string, key?: Key) {
  const session = received('noLoginTime')
  for (let wait = 3000; ; wait = Math.min(wait * 2, 60_000)) {
    const reply = await callAjaxService<Data>(method, path)
    if (received('noLoginTime') !== session) return
    if (reply) return reply
    tellLoss(key)
    await pause(wait)
  }
}

async function loadProfile() {
  const profile = await askUntilAnswered<MemberRecord>(
    'GET',
    'member/member/select/now',
    'userInfo',
  )
  if (!profile?.data || !succeeded(profile)) return
  handOver('userName', profile.data.name)
  handOver('userId', profile.data.id)
  handOver('userInfo', profile.data)
}

async function loadRights() {
  const reply = await askUntilAnswered<{ rights: number[]; isAdmin: boolean }>(
    'GET',
    'member/member/getRoleAndStation',
    'UserRole',
  )
  if (!reply) return
  if (!reply.data || !succeeded(reply)) return tell()
  handOver('UserRole', reply.data.rights)
  handOver('isAdmin', reply.data.isAdmin)
}

async function loadCurrencies() {
  const reply = await askUntilAnswered<DictEntry[]>('GET', 'dict/getAll/priceUnit')
  if (!reply?.data || !succeeded(reply)) return
  const names = reply.data.map(({ code, desc }) => [code, desc])
  handOver('currencyInfo', Object.fromEntries(names))
}

/** The department type travels as the message. */
async function loadDepartmentType() {
  const reply = await askUntilAnswered('GET', 'order/queryDept')
  if (reply) handOver('userDeptType', reply.message)
}

async function loadPools() {
  const reply = await askUntilAnswered<CustomerPool[]>(
    'POST',
    '/custpool/list/filteruser',
    'CRMindexcode',
  )
  if (!reply?.data?.[0] || !succeeded(reply)) return
  const [first, ...others] = reply.data.map(({ code }) => code)
  handOver('CRMindexcode', first)
  handOver('furtherPoolCodes', others.join())
}

/** Loads the profile, the rights and the small dictionaries. */
export async function loadMember() {
  isTold = false
  const profile = loadProfile()
  // The server wants to know who asks; after a sign-in only the profile tells.
  if (!received('userId')) await profile
  void loadRights()
  void loadCurrencies()
  void loadDepartmentType()
  void loadPools()
}
