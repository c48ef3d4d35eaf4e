// Signing in and out, and the notices for a phone whose member has signed in.
import { generateKeyPairSync } from 'node:crypto'
import forge from 'node-forge'
import { body, ok, refuse, refuseForm, type Routes } from '../http.ts'
import { settings } from '../settings.ts'

let keys: { publicKey: string; privateKey: string } | undefined

/** One pair for the life of the process; making it takes a moment. */
function keyPair() {
  keys ??= generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  })
  return keys
}

/** The password that the phone has encrypted; nothing when it can't be read. */
function decrypt(text: string) {
  const key = forge.pki.privateKeyFromPem(keyPair().privateKey)
  try {
    return forge.util.decodeUtf8(key.decrypt(forge.util.decode64(text)))
  } catch {
    return undefined
  }
}

export const signInRoutes: Routes = (api, world) => {
  api.get('/member/ldap/getKey', c => {
    const withoutFrame = keyPair().publicKey.replace(/-----[^-]+-----|\s/g, '')
    return ok(c, withoutFrame)
  })

  api.post('/member/ldap/login', async c => {
    const form = new URLSearchParams(await c.req.text())
    const account = form.get('username')
    if (!account) refuseForm('请输入用户名')
    const member = world.staff.find(one => one.account === account)
    const password = decrypt(form.get('password') ?? '')
    if (!member || password !== settings.demoPassword) refuse('用户名或密码错误')
    return ok(c, world.sessions.open(member))
  })

  api.patch('/member/login/out', c => {
    world.sessions.end(c.req.header('x-user_session_key')!)
    return ok(c)
  })

  api.put('/push/bind', async c => {
    const { account } = await body(c, { account: String })
    if (account !== c.var.me.account) refuse('只能绑定本人的账号')
    const isAndroid = c.req.header('channel') === 'Android'
    return c.body(world.listen({ account, isAndroid }), 200, {
      'Content-Type': 'application/x-ndjson',
    })
  })
}
