// Shows a stored file as a page of its own: a text, a picture or a PDF. The app's header tells its name.
import type { Context } from 'hono'
import { html } from 'hono/html'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { body, ok, refuse, type Routes } from '../http.ts'
import type { StoredFile } from '../kept.ts'
import { fileHost } from './files.ts'

const style = `
  body { margin: 0; background: #f4f6f8; color: #1f2329; font: 16px/1.6 system-ui, sans-serif }
  pre { margin: 0; padding: 16px; background: #fff; font: inherit; white-space: pre-wrap; overflow-wrap: anywhere }
  img, canvas { display: block; width: 100%; margin-bottom: 8px; background: #fff }
  p { padding: 64px 16px; color: #5c6470; text-align: center }
`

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
        <script type="module" src="pages.js"></script>`
    default:
      return html`<p>这种格式的文件没有预览</p>`
  }
}

/** What the page of a PDF runs, by the names that it loads. */
const scripts = {
  'pages.js': `${import.meta.dirname}/../preview/pages.js`,
  'pdf.js': createRequire(import.meta.url).resolve('unpdf/pdfjs'),
}

export const previewRoutes: Routes = (api, world) => {
  api.post('/Attach/docsview', async c => {
    const { furl = '' } = await body<{ furl: string }>(c)
    const file = world.files.find(({ path }) => furl.endsWith(path))
    if (!file) refuse('该文件不存在')
    return ok(c, fileHost(c) + file.path.replace('/files/', '/preview/'))
  })

  for (const [name, source] of Object.entries(scripts)) {
    api.get(`/preview/${name}`, c =>
      c.body(readFileSync(source), 200, {
        'Content-Type': 'text/javascript',
        // A preview is a stranger to this address.
        'Access-Control-Allow-Origin': '*',
      }),
    )
  }

  /** The app may frame the page, and nobody else. It runs without the rights of this address. */
  function allowFrame(c: Context) {
    const { origin } = new URL(c.req.url)
    c.header('X-Frame-Options', 'SAMEORIGIN')
    c.header(
      'Content-Security-Policy',
      `sandbox allow-scripts; default-src 'none'; script-src ${origin}; connect-src ${origin}; img-src ${origin}; style-src 'unsafe-inline'; frame-ancestors 'self'`,
    )
  }

  api.get('/preview/:name', c => {
    const path = `/files/${c.req.param('name')}`
    const file = world.files.find(stored => stored.path === path)
    allowFrame(c)
    if (!file) return c.text('该文件不存在', 404)
    return c.html(
      html`<!doctype html>
        <html lang="zh-CN">
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width, initial-scale=1" />
          <title>${file.name}</title>
          <style>
            ${style}
          </style>
          ${contentOf(file, fileHost(c) + path)}
        </html>`,
    )
  })
}
