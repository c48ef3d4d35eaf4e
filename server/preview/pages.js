// Draws the pages of a PDF in its preview, where the browser's own viewer is not allowed to run.
import { getDocument } from './legacy/build/pdf.min.mjs'
import './legacy/build/pdf.worker.min.mjs' // a preview may start no worker of its own

const place = document.querySelector('main')
const folder = name => new URL(`${name}/`, import.meta.url).href

function noteOf(text) {
  const note = document.createElement('p')
  note.textContent = `${text}，请下载后查看`
  return note
}

async function draw(page) {
  const { width } = page.getViewport({ scale: 1 })
  const density = Math.max(2, devicePixelRatio) // small print is read with two fingers
  const viewport = page.getViewport({ scale: (place.clientWidth * density) / width })
  const canvas = document.createElement('canvas')
  canvas.width = viewport.width
  canvas.height = viewport.height
  place.append(canvas)
  await page.render({ canvas, viewport }).promise
}

/** The library leaves out what it can't read: in place of a picture it has nothing then, in place of a font the reason. */
const lacksParts = ({ objs, commonObjs }) =>
  [...objs, ...commonObjs].some(([, part]) => !part || typeof part === 'string')

try {
  const pdf = await getDocument({
    url: place.dataset.pdf,
    cMapUrl: folder('cmaps'),
    wasmUrl: folder('wasm'),
  }).promise
  for (let number = 1; number <= pdf.numPages; number++) {
    const page = await pdf.getPage(number)
    await draw(page)
    const isTold = place.querySelector('p')
    if (!isTold && lacksParts(page)) place.prepend(noteOf('部分内容无法显示'))
  }
} catch {
  place.replaceChildren(noteOf('该文件无法预览'))
}
