// Signing in and out, and what the app asks about the signed-in member.
import { generateKeyPairSync } from 'node:crypto'
import forge from 'node-forge'
import type { MemberRecord } from '../src/records/member.ts'
import type { Staff } from './people.ts'
import { invalid, ok, refuse, type Family } from './server.ts'
import { settings } from './settings.ts'

/**
 * Filled at the first call of keyPair. A restart makes another pair, so a password encrypted with
 * a public key fetched before it no longer decrypts.
 */
let keys: { publicKey: string; privateKey: string } | undefined
/** One pair for the life of the process; making it takes a moment. */
const keyPair = () =>
  (keys ??= generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  }))

/**
 * Takes Base64 to bytes, undoes RSA with forge's default PKCS#1 v1.5 padding, and reads the result
 * as UTF-8.
 */
function decrypt(text: string) {
  try {
    return forge.util.decodeUtf8(
      forge.pki.privateKeyFromPem(keyPair().privateKey).decrypt(forge.util.decode64(text)),
    )
  } catch {
    // Forge throws on text made for another key. Caught here, it goes on to the password
    // comparison instead of ending as a server error.
    return ''
  }
}

const priceUnits = [
  { code: 'CNY', desc: '人民币' },
  { code: 'USD', desc: '美元' },
  { code: 'EUR', desc: '欧元' },
  { code: 'HKD', desc: '港币' },
  { code: 'JPY', desc: '日元' },
]

/** What everybody may know of a member. */
export const profileOf = ({
  id,
  name,
  deptId,
  deptName,
  idPath,
  deptCenterId,
  busiFlag,
  secondarySector,
  email,
  mobile,
}: Staff): MemberRecord => ({
  id,
  name,
  deptId,
  deptName,
  idPath,
  deptCenterId,
  busiFlag,
  secondarySector,
  email,
  mobile,
})

export const sessionApi: Family = (api, world) => {
  // Strips the PEM header, footer and line breaks, leaving the bare Base64 of the key.
  api.get('/member/ldap/getKey', c => ok(c, keyPair().publicKey.replace(/-----[^-]+-----|\s/g, '')))
  api.post('/member/ldap/login', async c => {
    const form = new URLSearchParams(await c.req.text())
    if (!form.get('username')) return invalid(c, '请输入用户名')
    const member = world.staff.find(({ account }) => account === form.get('username'))
    // An unknown account and a wrong password get the same answer, so it doesn't tell which of the
    // two was wrong.
    if (!member || decrypt(form.get('password') ?? '') !== settings.demoPassword)
      return refuse(c, '用户名或密码错误')
    return ok(c, world.openSession(member))
  })
  api.patch('/member/login/out', c => {
    world.endSession(c.req.header('x-user_session_key')!)
    return ok(c)
  })

  api.get('/member/member/select/now', c => ok(c, profileOf(c.var.me)))
  api.get('/member/member/select/detail/:id', c => {
    // An id that is no number becomes NaN, which equals nothing, and ends in the refusal.
    const member = world.staff.find(({ id }) => id === Number(c.req.param('id')))
    return member ? ok(c, profileOf(member)) : refuse(c, '该人员不存在')
  })
  api.get('/member/member/getRoleAndStation', c =>
    ok(c, { rights: c.var.me.rights, isAdmin: c.var.me.isAdmin }),
  )
  api.get('/dict/getAll/priceUnit', c => ok(c, priceUnits))
  // The department type travels as the message.
  api.get('/order/queryDept', c => ok(c, null, c.var.me.deptType))
  // Whole pools, in the order of the member's own list of ids.
  api.post('/custpool/list/filteruser', c =>
    ok(
      c,
      c.var.me.pools.map(id => world.pools.find(pool => pool.id === id)),
    ),
  )
}
