import forge from 'node-forge/lib/forge'
import 'node-forge/lib/rsa'

/** Encrypts a text under a public key, padded by PKCS#1 v1.5, which browsers don't offer themselves. */
export function encrypt(publicKey: string, text: string) {
  const bare = publicKey.replace(/-----[^-]+-----|\s/g, '') // it comes with or without the lines of a PEM file
  const der = forge.asn1.fromDer(forge.util.decode64(bare))
  const key = forge.pki.publicKeyFromAsn1(der)
  return forge.util.encode64(key.encrypt(forge.util.encodeUtf8(text)))
}
