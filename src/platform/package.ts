// The screens as one package. The app starts from the newest one that was installed in the browser's own storage,
// and from the files of the server when there is none; public/package.js serves them.
import { clearLocVal } from './store'
import { downloadFile, type Part } from './transfers'

const versionOf = (page: Document) =>
  page.querySelector<HTMLMetaElement>('meta[name="version"]')?.content ?? ''

/** The version of the screens that are running. */
export const packageVersion = () => versionOf(document)

/** The development server always has the newest screens. */
export const canReplacePackage = () =>
  import.meta.env.MODE !== 'development' && 'serviceWorker' in navigator && 'caches' in window

/** An archive comes over a protected connection, or from this very machine. */
function isTrusted(address: string) {
  const { protocol, hostname } = new URL(address, location.href)
  return protocol === 'https:' || /^(localhost|127\.[\d.]+|\[::1\])$/.test(hostname)
}

/** An interrupted download goes on at the next try, if that asks for the same address. */
export async function downloadPackage(address: string, progress: (percent: number) => void) {
  if (!isTrusted(address)) throw new Error('the address is not protected')
  const folder = await caches.open('download')
  const kept = await folder.match('/part')
  const part: Part | undefined =
    kept?.headers.get('address') === address
      ? { data: await kept.blob(), changed: kept.headers.get('changed')! }
      : undefined
  await folder.delete('/part')
  return downloadFile(address, (_, percent) => progress(percent), {
    part,
    keep: ({ data, changed }) => {
      void folder.put('/part', new Response(data, { headers: { address, changed } }))
    },
  })
}

const types: Record<string, string> = {
  css: 'text/css',
  html: 'text/html',
  js: 'text/javascript',
  json: 'application/json',
  png: 'image/png',
  svg: 'image/svg+xml',
  webp: 'image/webp',
  woff2: 'font/woff2',
}
/** No other site shows the app in a frame, where its user could be led to tap what they don't see. */
const asFile = (name: string, data: BodyInit) =>
  new Response(data, {
    headers: {
      'Content-Type': types[name.split('.').at(-1)!] ?? 'application/octet-stream',
      'X-Frame-Options': 'DENY',
    },
  })

const leavesFolder = (name: string) => /^\/|^\w+:|\\|(^|\/)\.\.(\/|$)/.test(name)

/** Many times what the app needs, and still within what a phone can hold in its memory. */
const mostBytes = 100 * 2 ** 20

/** The files of an archive by name; nothing is unpacked before all that it announces has been checked. */
async function unpack(archive: Blob) {
  const { unzipSync } = await import('fflate')
  const data = new Uint8Array(await archive.arrayBuffer())
  let size = 0
  unzipSync(data, {
    filter: ({ name, originalSize }) => {
      if (leavesFolder(name)) throw new Error('the archive writes outside its folder')
      size += originalSize
      return false
    },
  })
  if (size > mostBytes) throw new Error('the archive is too large')
  return unzipSync(data) as Record<string, Uint8Array<ArrayBuffer>>
}

/** Unpacks an archive beside the running package, once all of it has been checked. The next start tries it. */
export async function installPackage(archive: Blob, version: string) {
  const files = await unpack(archive)
  const page = files['index.html']
  if (
    !page ||
    versionOf(new DOMParser().parseFromString(new TextDecoder().decode(page), 'text/html')) !==
      version
  ) {
    throw new Error(`the archive does not hold version ${version}`)
  }

  await navigator.serviceWorker.register('/package.js')
  await navigator.serviceWorker.ready
  const name = `package ${version}`
  await caches.delete(name)
  const folder = await caches.open(name)
  for (const [file, data] of Object.entries(files)) {
    if (file !== 'index.html' && !file.endsWith('/'))
      await folder.put(`/${file}`, asFile(file, data))
  }
  const start = await caches.open('start')
  await start.delete('/server') // the page that the server has now is noted at the next start
  await start.put('/new', asFile('index.html', page))
}

/** The app has come up: from now on it starts from what has brought it up, and also without a network. */
export async function keepPackage() {
  if (!canReplacePackage()) return
  const start = await caches.open('start')
  const tried = await start.match('/tried')
  if (tried) {
    await start.put('/', tried)
    await start.delete('/tried')
    clearLocVal('MainAppVersion')
    for (const name of await caches.keys()) {
      if (name.startsWith('package ') && name !== `package ${packageVersion()}`)
        await caches.delete(name)
    }
  }
  await navigator.serviceWorker.register('/package.js')
  const isInstalled = await start.match('/')
  if (!isInstalled) await keepServed()
}

/** Keeps the server's own screens: first what was needed to come up, then all others. */
async function keepServed() {
  const served = await caches.open('served')
  if (await keepStart(served)) await keepOthers(served)
}

/** The file that the running screens begin with; its name tells their build. */
const firstFile = () => document.querySelector('script[type="module"]')!.getAttribute('src')!

/** Answers whether they are kept as they run. */
async function keepStart(served: Cache) {
  const first = firstFile()
  const kept = await (await served.match('/'))?.text()
  if (kept?.includes(first)) return true
  const page = await (await fetch('/index.html', { cache: 'no-store' })).text()
  if (!page.includes(first)) return false // the server has something else by now

  const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
  await served.addAll(loaded.filter(name => name.startsWith(`${location.origin}/assets/`)))
  await served.put('/', asFile('index.html', page))
  await served.delete(fileList)
  return true
}

const fileList = '/files.json'

/** No file of a screen is a page: that is what a server under maintenance answers to everything. */
async function keepFile(served: Cache, file: string) {
  const answer = await fetch(file)
  const isPage = answer.headers.get('content-type')?.includes('text/html')
  if (!answer.ok || isPage) throw new Error('this is not the file')
  await served.put(file, answer)
}

/**
 * One after the other, so that the user's own requests go first, and once more what was lost on the way. The list comes
 * last: then all is there.
 */
async function keepOthers(served: Cache) {
  if (await served.match(fileList)) return
  const list = await fetch(fileList)
  const names: string[] = await list.clone().json()
  if (!names.includes(firstFile().slice(1))) return // those of another build
  const files = new Set(names.map(name => new URL(name, location.origin).href))
  // The former build makes room.
  for (const { url } of await served.keys()) {
    if (url !== `${location.origin}/` && !files.has(url)) await served.delete(url)
  }
  let lost = false
  for (const file of files) {
    if (await served.match(file)) continue
    await keepFile(served, file).catch(() => {
      lost = true
    })
  }
  if (lost) setTimeout(() => void keepOthers(served), 60_000)
  else await served.put(fileList, list)
}
