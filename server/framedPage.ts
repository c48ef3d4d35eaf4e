// A page that the app shows in a frame. It runs without the rights of this address.
import type { Context } from 'hono'
import { html } from 'hono/html'

/**
 * Written into the page itself, since the policy in allowFrame admits inline styles but no
 * stylesheet from elsewhere.
 */
const style = `
  body { margin: 0; background: #f4f6f8; color: #1f2329; font: 16px/1.6 system-ui, sans-serif }
  h1 { margin: 0; padding: 16px; font-size: 16px; overflow-wrap: anywhere }
  pre { margin: 0; padding: 16px; background: #fff; font: inherit; white-space: pre-wrap; overflow-wrap: anywhere }
  img, canvas { display: block; width: 100% }
  img, main > div { margin-bottom: 8px; background: #fff }
  main { height: 100vh; overflow: auto }
  p { padding: 64px 16px; color: #5c6470; text-align: center }
  ol { margin: 0; padding: 16px 16px 16px 40px; background: #fff }
  li { padding: 8px 0 }
  small { display: block; color: #5c6470 }
`

/** The app may frame the page, and nobody else. */
export function allowFrame(c: Context) {
  const { origin } = new URL(c.req.url)
  // Says the same as frame-ancestors below, for browsers that know only this older header.
  c.header('X-Frame-Options', 'SAMEORIGIN')
  // Scripts run, but without allow-same-origin the page gets an opaque origin and can't reach the
  // app's cookies, storage or document. WebAssembly may be compiled, while eval stays forbidden.
  c.header(
    'Content-Security-Policy',
    `sandbox allow-scripts; default-src 'none'; script-src ${origin} 'wasm-unsafe-eval'; connect-src ${origin}; img-src ${origin}; style-src 'unsafe-inline'; frame-ancestors 'self'`,
  )
}

/**
 * The headers are set before c.html builds the answer with them. The html tag escapes the title;
 * content was made with the same tag and goes in unchanged.
 */
export function framedPage(c: Context, title: string, content: ReturnType<typeof html>) {
  allowFrame(c)
  return c.html(
    html`<!doctype html>
      <html lang="zh-CN">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>${title}</title>
        <style>
          ${style}
        </style>
        ${content}
      </html>`,
  )
}
