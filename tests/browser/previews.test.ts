/*
 * Writes small PDFs as text, keeps them on the test server and opens their preview. What was drawn
 * is read from the points of the canvas. The PDFs have no cross-reference table, so their reader
 * has to find the objects by going through the file. The same quotation serves as a whole file
 * and, with one part spoilt, as a file that the preview can show only in part.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { startPhone } from './phone.ts'

let phone: Awaited<ReturnType<typeof startPhone>>
beforeEach(async () => {
  phone = await startPhone()
})
afterEach(() => phone.close())

/** A picture of 16 x 16 black points, as scanners store it. */
const picture = (filter: string, data: string, bits: number, more = '') =>
  `<</Subtype/Image/Width 16/Height 16/ColorSpace/DeviceGray/BitsPerComponent ${bits}
  /Filter[/ASCIIHexDecode/${filter}]${more}>> stream\n${data}\nendstream`
/**
 * The scans are written as hex digits, which the ASCIIHexDecode filter of each picture turns back
 * into bytes. The whole PDF can thus stay plain text.
 */
const jpeg2000 =
  'ff4fff510029000000000010000000100000000000000000000000100000001000000000000000000001070101' +
  'ff52000c00000001000404040001ff5c00104040484850484850484850484850ff90000a0000000000160001' +
  'ff93df78080780808080ffd9'
/**
 * Used twice: as the data of the fax picture itself and as the end of the JBIG2 one.
 */
const fax = '26a0bfffffffe0020020'
const jbig2 =
  `00000000300001000000130000001000000010${'00'.repeat(11)}` +
  `000000012600010000001c0000001000000010${'00'.repeat(8)}0001${fax}`

/** A page with "报价" in a font that every phone has to bring along, above three pictures. */
const quotation = (encoding: string, scan: string) => `%PDF-1.7
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 300 200]/Contents 4 0 R/Resources<<
  /Font<</F 5 0 R>>/XObject<</A 6 0 R/B 7 0 R/C 8 0 R>>>>>> endobj
4 0 obj <<>> stream
BT /F 100 Tf 50 110 Td <b1a8bcdb> Tj ET
q 100 0 0 100 0 0 cm /A Do Q q 100 0 0 100 100 0 cm /B Do Q q 100 0 0 100 200 0 cm /C Do Q
endstream endobj
5 0 obj <</Type/Font/Subtype/Type0/BaseFont/SimSun/Encoding/${encoding}/DescendantFonts[
  <</Type/Font/Subtype/CIDFontType2/BaseFont/SimSun/DW 1000
  /FontDescriptor<</Type/FontDescriptor/FontName/SimSun/Flags 4>>
  /CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 4>>>>]>> endobj
6 0 obj ${picture('JPXDecode', scan, 8)} endobj
7 0 obj ${picture('JBIG2Decode', jbig2, 1)} endobj
8 0 obj ${picture('CCITTFaxDecode', fax, 1, '/DecodeParms[null<</K -1/Columns 16>>]')} endobj
trailer <</Root 1 0 R>>`

/**
 * Turns the path of the kept file into that of its preview and loads it as a new page, without
 * signing in. Encoding as UTF-8 changes no byte here, because the PDFs are plain ASCII and give
 * their Chinese text as hex codes.
 */
async function preview(pdf: string) {
  const { page, server } = phone
  const data = new TextEncoder().encode(pdf)
  const { path } = server.world.keepFile('报价.pdf', 'application/pdf', data)
  await page.goto(new URL(`/web${path.replace('files', 'preview')}`, page.url()).href)
}

/** Whether there is anything to see of the text and of each picture. */
const drawn = () =>
  phone.page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
    const context = canvas.getContext('2d')!
    // The page of 300 by 200 is read as three columns and two rows of 100 points each. The text
    // starts at 50 in the upper row and is about 200 wide, so it fills the middle cell, and the
    // pictures take the three cells below.
    const [width, height] = [canvas.width / 3, canvas.height / 2]
    const isDrawn = (column: number, row: number) =>
      context
        .getImageData(column * width, row * height, width, height)
        .data.some((value, i) => i % 4 === 0 && value < 128)
    return [isDrawn(1, 0), isDrawn(0, 1), isDrawn(1, 1), isDrawn(2, 1)]
  })

it('a preview draws Chinese in fonts that a PDF lacks, and scans of every kind', async () => {
  await preview(quotation('GBK-EUC-H', jpeg2000))
  // Polled, since the fonts and decoders may arrive after the canvas is there. The four values are
  // the text and the pictures A, B and C.
  await expect.poll(drawn).toEqual([true, true, true, true])
  expect(await phone.page.locator('p').count()).toBe(0)
})

// The first file names an encoding that is not among the predefined ones, the second has its JPEG
// 2000 data cut short. Everything else is as in the file that is drawn whole.
it.each([
  ['a font', quotation('GBX-EUC-H', jpeg2000)],
  ['a scan', quotation('GBK-EUC-H', jpeg2000.slice(0, 200))],
])('a preview tells that it lacks %s', async (_, pdf) => {
  await preview(pdf)
  await phone.page.getByText('部分内容无法显示，请下载后查看').waitFor()
})

it('a preview of a long file holds only the pages near the one that is being read', async () => {
  // The pages are objects 3 to 42, as 1 and 2 are the catalogue and the page tree.
  const ids = Array.from({ length: 40 }, (_, i) => i + 3)
  const page = '<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 200]>>'
  await preview(`%PDF-1.7
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[${ids.map(id => `${id} 0 R`).join(' ')}]/Count 40>> endobj
${ids.map(id => `${id} 0 obj ${page} endobj`).join('\n')}
trailer <</Root 1 0 R>>`)
  const pages = phone.page.locator('main > div')
  // There is a place for each page from the start, which gives the file its full length to scroll
  // through, while a canvas is made only near the reader.
  await expect.poll(() => pages.count()).toBe(40)
  await expect.poll(() => pages.first().locator('canvas').count()).toBe(1)
  expect(await pages.last().locator('canvas').count()).toBe(0)
  await pages.last().scrollIntoViewIfNeeded()
  await expect.poll(() => pages.last().locator('canvas').count()).toBe(1)
  // The first page must give its canvas up again, or a long file would fill the memory as it is
  // read.
  await expect.poll(() => pages.first().locator('canvas').count()).toBe(0)
  expect(await phone.page.locator('p').count()).toBe(0)
})
