// Serves the installed package; what it lacks comes from the server. See src/platform/package.ts.

/** The server's own start page; without a network the one that it sent last. Its assets are in the browser's cache. */
async function serverPage(request) {
  const served = await caches.open('served')
  try {
    const page = await fetch(request)
    if (page.ok) await served.put('/', page.clone())
    return page
  } catch {
    return (await served.match('/')) ?? Response.error()
  }
}

async function startPage(event) {
  const start = await caches.open('start')
  const [fresh, kept] = [await start.match('/new'), await start.match('/')]
  await start.delete('/tried')
  if (fresh) {
    // A new package has one try. The app keeps it once it has come up, or else the next start is the last package's.
    await start.put('/tried', fresh.clone())
    await start.delete('/new')
  } else if (kept) {
    event.waitUntil(compareWithServer(start))
  }
  if (fresh ?? kept) return fresh ?? kept
  // Nothing is installed, or not any more.
  for (const name of await caches.keys()) if (name.startsWith('package ')) await caches.delete(name)
  return serverPage(event.request)
}

/** Another build on the server replaces what was installed over the one before. */
async function compareWithServer(start) {
  const [then, now] = [
    await start.match('/server'),
    await fetch('/index.html', { cache: 'no-store' }),
  ]
  if (now.ok && (await then?.text()) !== (await now.text())) await caches.delete('start')
}

self.addEventListener('install', event => {
  self.skipWaiting()
  event.waitUntil(serverPage('/'))
})
self.addEventListener('fetch', event => {
  const { method, url } = event.request
  const { origin, pathname } = new URL(url)
  if (method !== 'GET' || origin !== location.origin) return
  if (pathname === '/') event.respondWith(startPage(event))
  else if (/\.\w+$/.test(pathname))
    event.respondWith(caches.match(pathname).then(file => file ?? fetch(event.request)))
})
