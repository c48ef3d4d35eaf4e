// The screens as one package. The app starts from the newest one that was installed in the browser's own storage,
// and from the files of the server when there is none; public/package.js serves them.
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
const asFile = (name: string, data: Uint8Array<ArrayBuffer>) =>
  new Response(data, {
    headers: { 'Content-Type': types[name.split('.').at(-1)!] ?? 'application/octet-stream' },
  })

const leavesFolder = (name: string) => /^\/|^\w+:|\\|(^|\/)\.\.(\/|$)/.test(name)

/** Unpacks an archive beside the running package, once all of it has been checked. The next start tries it. */
export async function installPackage(archive: Blob, version: string) {
  const { unzipSync } = await import('fflate')
  const files = unzipSync(new Uint8Array(await archive.arrayBuffer())) as Record<
    string,
    Uint8Array<ArrayBuffer>
  >
  const page = files['index.html']
  if (Object.keys(files).some(leavesFolder))
    throw new Error('the archive writes outside its folder')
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
  await start.put('/server', await fetch('/index.html', { cache: 'no-store' }))
  await start.put('/new', asFile('index.html', page))
}

/** The app has come up: from now on it starts from the package that it was tried with, and also without a network. */
export async function keepPackage() {
  if (!canReplacePackage()) return
  await navigator.serviceWorker.register('/package.js')
  const start = await caches.open('start')
  const page = await start.match('/tried')
  if (!page) return
  await start.put('/', page)
  await start.delete('/tried')
  for (const name of await caches.keys()) {
    if (name.startsWith('package ') && name !== `package ${packageVersion()}`)
      await caches.delete(name)
  }
}
