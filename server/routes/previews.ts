// Shows a stored file as a page of its own: a text, a picture or a PDF. The app's header tells its name.
import { serveStatic } from '@hono/node-server/serve-static'
import { cors } from 'hono/cors'
import { html } from 'hono/html'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { fileHost } from '../business/files.ts'
import { allowFrame, framedPage } from '../framedPage.ts'
import { body, ok, refuse, type Routes } from '../http.ts'
import type { StoredFile } from '../kept.ts'

/** Texts from Windows come in the old Chinese encoding. */
function textOf(data: Uint8Array) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(data)
  } catch {
    return new TextDecoder('gb18030').decode(data)
  }
}

function contentOf({ path, data }: StoredFile, address: string) {
  switch (path.split('.').at(-1)) {
    case 'txt':
      return html`<pre>${textOf(data)}</pre>`
    case 'jpg':
    case 'jpeg':
    case 'png':
    case 'gif':
      return html`<img src="${address}" alt="" />`
    case 'pdf':
      return html`<main data-pdf="${address}"></main>
        <script type="module" src="scripts/pages.js"></script>`
    default:
      return html`<p>这种格式的文件没有预览，请下载后查看</p>`
  }
}

const pages = `${import.meta.dirname}/../preview/pages.js`
/** The library that draws a PDF, with its character maps, fonts and decoders. */
const library = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))

export const previewRoutes: Routes = (api, world) => {
  api.post('/Attach/docsview', async c => {
    const { furl = '' } = await body(c, { furl: String })
    const file = world.files.find(({ path }) => furl.endsWith(path))
    if (!file) refuse('该文件不存在')
    return ok(c, fileHost(c) + file.path.replace('/files/', '/preview/'))
  })

  const scripts = '/preview/scripts'
  api.use(`${scripts}/*`, cors()) // a preview is a stranger to this address
  api.get(`${scripts}/pages.js`, serveStatic({ path: pages }))
  api.get(
    `${scripts}/*`,
    serveStatic({ root: library, rewriteRequestPath: path => path.slice(scripts.length) }),
  )

  api.get('/preview/:name', c => {
    const path = `/files/${c.req.param('name')}`
    const file = world.files.find(stored => stored.path === path)
    if (!file) {
      allowFrame(c)
      return c.text('该文件不存在', 404)
    }
    return framedPage(c, file.name, contentOf(file, fileHost(c) + path))
  })
}
