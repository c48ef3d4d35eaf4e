// Draws the pages of a PDF in its preview, where the browser's own viewer is not allowed to run.
import { getDocument } from './pdf.js'

const place = document.querySelector('main')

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

try {
  const pdf = await getDocument({ url: place.dataset.pdf }).promise
  for (let number = 1; number <= pdf.numPages; number++) await draw(await pdf.getPage(number))
} catch {
  const note = document.createElement('p')
  note.textContent = '该文件无法预览'
  place.replaceChildren(note)
}
