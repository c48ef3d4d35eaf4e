// Signing in and out, and who the signed-in member is.
import { generateKeyPairSync } from 'node:crypto'
import forge from 'node-forge'
import { invalid, ok, refuse, type Family } from './server.ts'
import { settings } from './settings.ts'

let keys: { publicKey: string; privateKey: string } | undefined
/** One pair for the life of the process; making it takes a moment. */
const keyPair = () => keys ??= generateKeyPairSync('rsa', {
  modulusLength: 2048,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
})

function decrypt(text: string) {
  try {
    return forge.util.decodeUtf8(forge.pki.privateKeyFromPem(keyPair().privateKey).decrypt(forge.util.decode64(text)))
  } catch {
    return ''
  }
}

export const sessionApi: Family = (api, world) => {
  api.get('/member/ldap/getKey', c => ok(c, keyPair().publicKey.replace(/-----[^-]+-----|\s/g, '')))
  api.post('/member/ldap/login', async c => {
    const form = new URLSearchParams(await c.req.text())
    if (!form.get('username')) return invalid(c, '请输入用户名')
    const member = world.staff.find(({ account }) => account === form.get('username'))
    if (!member || decrypt(form.get('password') ?? '') !== settings.demoPassword) return refuse(c, '用户名或密码错误')
    return ok(c, world.openSession(member))
  })
}
