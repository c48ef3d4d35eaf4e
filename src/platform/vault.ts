// Keeps one text in the plain store, sealed under a key that no script can read out. That key stands in the browser's
// database, which an iPhone loses while the app is in the background: it is read once, at the start.
// Where the browser has no such database, the text ends with the app.

/** Where the sealed text stands; it is empty when there is none. */
const place = 'sealed'
const algorithm = 'AES-GCM'
const ivLength = 12

interface Former {
  iv: Uint8Array
  text: ArrayBuffer
}
const asText = (iv: Uint8Array, data: ArrayBuffer) =>
  JSON.stringify([...iv, ...new Uint8Array(data)])

const answer = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((done, failed) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => failed(request.error)
  })

let key: CryptoKey | undefined

async function readKey() {
  const opening = indexedDB.open('vault')
  opening.onupgradeneeded = () => opening.result.createObjectStore('entries')
  const database = await answer(opening)
  const fresh = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  // In one go, or the app that is open twice would have two keys.
  const entries = database.transaction('entries', 'readwrite').objectStore('entries')
  const known: CryptoKey | undefined = await answer(entries.get('key'))
  if (!known) await answer(entries.put(fresh, 'key'))
  key = known ?? fresh

  // Former versions kept the sealed text here, too.
  const former: Former | undefined = await answer(entries.get('secret'))
  if (former && localStorage.getItem(place) === null)
    localStorage.setItem(place, asText(former.iv, former.text))
  entries.delete('secret')
}

/** The start doesn't wait for a database that never answers. */
const keyRead = Promise.race([
  readKey().catch(() => {}),
  new Promise(tooLate => setTimeout(tooLate, 3000)),
])

async function seal(text: string) {
  if (!text || !key) return ''
  const iv = crypto.getRandomValues(new Uint8Array(ivLength))
  const data = new TextEncoder().encode(text)
  return asText(iv, await crypto.subtle.encrypt({ name: algorithm, iv }, key, data))
}

async function keep(text: string) {
  const sealed = await seal(text)
  localStorage.setItem(place, '') // where there is no room, a former text must not come back either
  localStorage.setItem(place, sealed)
}

let last = Promise.resolve()
/** Texts rest in the order in which they were given. */
export function keepSecret(text: string) {
  last = last.then(() => keep(text)).catch(() => {})
}

/** Ends once the text outlives the app. */
export const secretKept = () => last

/** The text as it stands now: the app may be open twice. */
export async function readSecret() {
  await keyRead
  const sealed = localStorage.getItem(place)
  if (!sealed || !key) return ''
  try {
    const bytes = Uint8Array.from<number>(JSON.parse(sealed))
    const [iv, data] = [bytes.subarray(0, ivLength), bytes.subarray(ivLength)]
    return new TextDecoder().decode(await crypto.subtle.decrypt({ name: algorithm, iv }, key, data))
  } catch {
    return '' // sealed under a key that the browser has lost for good
  }
}
