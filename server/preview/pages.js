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
function tellLack() {
  if (!place.querySelector('p')) place.prepend(noteOf('部分内容无法显示'))
}

/** The library leaves out what it can't read: in place of a picture it has nothing then, in place of a font the reason. */
const lacksParts = ({ objs, commonObjs }) =>
  [...objs, ...commonObjs].some(([, part]) => !part || typeof part === 'string')

/** Draws a page, and answers how to take it away again. */
function draw(page, sheet) {
  const { width } = page.getViewport({ scale: 1 })
  const density = Math.max(2, devicePixelRatio) // small print is read with two fingers
  const viewport = page.getViewport({ scale: (sheet.clientWidth * density) / width })
  const canvas = document.createElement('canvas')
  canvas.width = viewport.width
  canvas.height = viewport.height
  sheet.append(canvas)

  const drawing = page.render({ canvas, viewport })
  const lack = () => {
    if (canvas.isConnected) tellLack()
  }
  const look = () => {
    if (lacksParts(page)) lack()
    page.cleanup()
  }
  drawing.promise.then(look, lack)
  return () => {
    canvas.remove()
    drawing.cancel()
    canvas.width = 0 // or some phones hold its memory for long
  }
}

/** A phone lacks the memory for all pages of a long file: only those near what is being read are drawn. */
const pages = new Map()
const drawn = new Map()
const reading = new IntersectionObserver(
  sheets => {
    for (const { target: sheet, isIntersecting } of sheets) {
      drawn.get(sheet)?.()
      drawn.delete(sheet)
      if (isIntersecting) drawn.set(sheet, draw(pages.get(sheet), sheet))
    }
  },
  { root: place, rootMargin: '100% 0px' },
)

function add(page) {
  const { width, height } = page.getViewport({ scale: 1 })
  const sheet = document.createElement('div')
  sheet.style.aspectRatio = `${width} / ${height}`
  place.append(sheet)
  pages.set(sheet, page)
  reading.observe(sheet)
}

try {
  const pdf = await getDocument({
    url: place.dataset.pdf,
    cMapUrl: folder('cmaps'),
    wasmUrl: folder('wasm'),
  }).promise
  for (let number = 1; number <= pdf.numPages; number++) add(await pdf.getPage(number))
} catch {
  place.replaceChildren(noteOf('该文件无法预览'))
}
