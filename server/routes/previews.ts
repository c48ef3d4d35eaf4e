// Shows a stored file as a page of its own: a text, a picture or a PDF. The app's header tells its name.
import { html } from 'hono/html'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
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
    const { furl = '' } = await body(c, { furl: String })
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
