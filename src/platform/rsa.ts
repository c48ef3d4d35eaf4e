import forge from 'node-forge/lib/forge'
import 'node-forge/lib/rsa'

/** Encrypts a text under a Base64 public key, padded by PKCS#1 v1.5, which browsers don't offer themselves. */
export function encrypt(publicKey: string, text: string) {
  const key = forge.pki.publicKeyFromAsn1(
    forge.asn1.fromDer(forge.util.decode64(publicKey)),
  ) as forge.pki.rsa.PublicKey
  return forge.util.encode64(key.encrypt(forge.util.encodeUtf8(text)))
}
