// The library in parts: the whole of it is more than twice as large, and its own types bring those of Node.js along.
declare module 'node-forge/lib/forge' {
  interface PublicKey {
    encrypt(text: string): string
  }
  const forge: {
    asn1: { fromDer(der: string): object }
    pki: { publicKeyFromAsn1(der: object): PublicKey }
    util: {
      encode64(text: string): string
      decode64(text: string): string
      encodeUtf8(text: string): string
    }
  }
  export default forge
}
declare module 'node-forge/lib/rsa'
