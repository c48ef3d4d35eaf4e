// Keeps one text encrypted in the browser's database, under a key that no script can read out.
// Where the browser has no such database, the text ends with the app.

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  text: ArrayBuffer
}

const answer = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((done, failed) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => failed(request.error)
  })

let database: Promise<IDBDatabase> | undefined
function openDatabase() {
  const opening = indexedDB.open('vault')
  opening.onupgradeneeded = () => opening.result.createObjectStore('entries')
  return answer(opening).catch(problem => {
    database = undefined // the next text gets another try
    throw problem
  })
}
const entries = async (mode: IDBTransactionMode) =>
  (await (database ??= openDatabase())).transaction('entries', mode).objectStore('entries')

const algorithm = 'AES-GCM'
async function encryptionKey() {
  const known: CryptoKey | undefined = await answer((await entries('readonly')).get('key'))
  if (known) return known
  const key = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await answer((await entries('readwrite')).put(key, 'key'))
  return key
}

async function seal(text: string) {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const sealed: Sealed = {
    iv,
    text: await crypto.subtle.encrypt(
      { name: algorithm, iv },
      await encryptionKey(),
      new TextEncoder().encode(text),
    ),
  }
  const store = await entries('readwrite')
  store.put(sealed, 'secret')
  await new Promise((done, failed) => {
    store.transaction.oncomplete = done
    store.transaction.onabort = failed
  })
}

let last = Promise.resolve()
/** Texts rest in the order in which they were given. */
export function keepSecret(text: string) {
  last = last.then(() => seal(text)).catch(() => {})
}

/** Ends once the text outlives the app. */
export const secretKept = () => last

export async function readSecret() {
  try {
    const sealed: Sealed | undefined = await answer((await entries('readonly')).get('secret'))
    if (!sealed) return ''
    return new TextDecoder().decode(
      await crypto.subtle.decrypt(
        { name: algorithm, iv: sealed.iv },
        await encryptionKey(),
        sealed.text,
      ),
    )
  } catch {
    return ''
  }
}
