// Serves the installed package; what it lacks comes from the server. See src/platform/package.ts.

/** The server's own start page; without an answer the one that brought the app up last. */
async function serverPage(request) {
  const served = await caches.open('served')
  const kept = await served.match('/')
  if (!kept) return fetch(request)
  const tooLate = new Promise((_, giveUp) => setTimeout(giveUp, 10_000))
  return Promise.race([fetch(request), tooLate]).catch(() => kept)
}

async function startPage(event) {
  const start = await caches.open('start')
  const [fresh, kept] = [await start.match('/new'), await start.match('/')]
  await start.delete('/tried')
  if (!fresh && !kept) {
    // Nothing is installed, or not any more.
    for (const name of await caches.keys())
      if (name.startsWith('package ')) await caches.delete(name)
    return serverPage(event.request)
  }
  event.waitUntil(compareWithServer(start))
  if (!fresh) return kept
  await start.delete('/new')
  const isFull = await start.put('/tried', fresh.clone()).catch(() => true)
  return isFull ? (kept ?? serverPage(event.request)) : onTrial(fresh)
}

/** A new package has one try: the app keeps it once it has come up. */
async function onTrial(page) {
  const text = await page.text()
  return new Response(text.replace('<head>', '<head><script src="/trial.js"></script>'), page)
}

/** Another build on the server replaces what was installed over the one before; a maintenance page doesn't. */
async function compareWithServer(start) {
  const answer = await fetch('/index.html', { cache: 'no-store' }).catch(() => undefined)
  const now = await answer?.text()
  if (!now?.includes('<meta name="version"')) return
  const then = await start.match('/server')
  if (!then) await start.put('/server', new Response(now))
  else if ((await then.text()) !== now) await start.delete('/')
}

/** An answer that breaks off is none. */
async function fetchWhole(request) {
  const answer = await fetch(request)
  return new Response(await answer.blob(), answer)
}
/** What a server under maintenance answers to everything. */
const isPage = ({ ok, headers }) => ok && headers.get('content-type')?.includes('text/html')

/**
 * A browser that has missed the code of a screen once never asks for it again. So the request waits here until there is
 * a network and a server that answers, for as long as a browser lets it.
 */
async function fetchPatiently(request) {
  for (let seconds = 0; seconds < 240; seconds++) {
    const answer = await fetchWhole(request).catch(() => undefined)
    if (answer && answer.status < 500 && !isPage(answer)) return answer
    await new Promise(later => setTimeout(later, 1000))
  }
  return fetch(request)
}

/** What an installed package brings beside its screens. What the server has now must come from there. */
const isOwnFile = pathname =>
  /^\/[\w-]+\.\w+$/.test(pathname) && !['/index.html', '/files.json'].includes(pathname)

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', event => event.waitUntil(self.clients.claim()))
self.addEventListener('fetch', event => {
  const { method, url } = event.request
  const { origin, pathname } = new URL(url)
  if (method !== 'GET' || origin !== location.origin) return
  const kept = async fetchIt => (await caches.match(pathname)) ?? fetchIt(event.request)
  if (pathname === '/') event.respondWith(startPage(event))
  else if (pathname.startsWith('/assets/')) event.respondWith(kept(fetchPatiently))
  else if (isOwnFile(pathname)) event.respondWith(kept(fetch))
})
