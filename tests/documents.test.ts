/*
 * Drives the file list of a record and the screen of a single file as a user would, against the
 * simulated server's world. Picking and saving a file are replaced: a test puts its file in a
 * shared variable before it taps, and reads afterwards what the save function was called with. Two
 * helpers open the screens, and the tests then tap, wait for text and compare the requests or the
 * stored files. Answers for a particular call are queued before the step that triggers it, and
 * several for one path are used in their order. Since the save function keeps its calls across
 * tests, a test that counts them has to clear it first.
 */
import pageConsole from 'node:console'
import { describe, expect, it, vi } from 'vitest'
import { saveFile } from '@/platform/transfers'
import { stack } from '@/platform/windows'
import { back, found, front, gone, see, sent, server, start, tap, type } from './screen'

/**
 * vi.mock is hoisted above this declaration, which works because pickFile reads the variable when
 * it is called, not when the mock is made.
 */
let chosen: File | undefined
vi.mock('@/platform/camera', async () => ({
  ...(await import('./pictures')),
  pickFile: () => chosen,
}))
// The order of the spreads matters: the real module comes first, the shared replacements cover
// parts of it, and saveFile comes last so that the spy wins.
vi.mock('@/platform/transfers', async load => ({
  ...(await load<object>()),
  ...(await import('./pictures')),
  saveFile: vi.fn(),
}))

// Frames stay empty here, which the page would tell each time on a console of its own.
vi.spyOn(pageConsole, 'error').mockReturnValue()

const opportunity = 40_001
const openList = (hasRight: 0 | 1 = 1) =>
  start('ProductFileList', 'Document/ProductFileList', {
    documentObj: { srcType: 2, id: opportunity, hasRight },
  })
/**
 * The given fields are spread last and so replace the defaults; without any, the file has neither
 * an id nor the right to change it.
 */
function openFile(file: object = {}) {
  const url = 'http://server/web/files/a'
  const FileObj = { url, name: '合同', id: '', hasRight: 0, ...file }
  start('FileDetail', 'Document/FileDetail', { FileObj, pageUrl: url })
}
const element = (selector: string) =>
  found(() => front().querySelector<HTMLElement>(selector), selector)
/**
 * Counts at once without waiting, so something of the screen has to be seen first, or zero would
 * prove nothing.
 */
const buttons = (label: string) => front().querySelectorAll(`[aria-label="${label}"]`).length

describe('the files of a record', () => {
  it('are found by a part of their name', async () => {
    openList()
    await see('第12次试模记录.txt')
    // The blanks around the word are there to be cut off: the request below carries 合同 alone.
    await type('请输入文件名', ' 合同 ')
    await tap('搜索')
    await gone('试模记录')
    await see('购销合同.pdf')
    // The first request came from opening the list, the second from the search.
    expect(await sent('POST Attach/GetList/10/1', 2)).toEqual({
      creator: 0,
      resourceType: 2,
      resourceId: opportunity,
      orgName: '合同',
    })
    await type('请输入文件名', '') // an emptied field hides nothing
    await see('试模记录')
  })

  it('are only looked at without the right to change them', async () => {
    openList(0)
    await see('购销合同.pdf')
    expect([buttons('添加文件'), buttons('删除')]).toEqual([0, 0])
    await tap('购销合同.pdf')
    await tap('更多')
    // Seeing 下载 first makes sure that the menu is open before 删除 is found to be absent from it.
    await see('下载')
    await gone('删除')
  })

  // The limit is 5,242,880 bytes and is itself allowed: the row with one byte more is refused, the
  // one with exactly this size is taken up, although its name has two dots and its ending is in
  // capitals.
  const largest = 5 * 1024 * 1024
  it.each([
    ['notes.md', 10, '上传文档只支持 xls、xlsx 、doc 、docx、txt、pdf、rar、zip格式'],
    ['plan.pdf', largest + 1, '上传文档大小不能超过5MB'],
    ['plan.final.PDF', largest, ''],
  ])('take up %s of %i bytes, or tell why not', async (name, size, problem) => {
    chosen = new File([new Uint8Array(size)], name)
    openList()
    await tap('添加文件')
    await tap('上传文件')
    // An empty problem means success, and then the file's own name has to turn up in the list.
    // Waiting for either text also lets the upload finish before the world is searched.
    await see(problem || name)
    const stored = server.world.files.find(file => file.name === name)
    if (problem) expect(stored).toBeUndefined()
    else expect(stored).toMatchObject({ kind: 'Chance', of: opportunity })
  })

  it('are deleted after a question, the tapped one alone', async () => {
    openList()
    // Takes the first delete button of the list, which belongs to 报价说明.docx; the checks below rely
    // on that order.
    const remove = async () => (await element('li [aria-label=删除]')).click()
    // The first attempt gets lost on its way, so the file has to be still listed afterwards and
    // the second attempt has to work.
    server.nextCall('Attach/Del', { drop: true })
    await remove()
    await tap('确定')
    await see('删除失败，请稍后重试！')
    await see('报价说明.docx')
    await remove()
    await tap('确定')
    await gone('报价说明.docx')
    await see('产品图纸.png')
    expect(stack).toHaveLength(1)
  })

  it('lose the one that is deleted from its own screen', async () => {
    openList()
    await tap('产品图纸.png')
    await tap('更多')
    await tap('删除')
    await tap('确定')
    await see('购销合同.pdf')
    await gone('产品图纸.png')
  })
})

describe('a file', () => {
  const list = 'ProductFileList'
  // Two things together make a picture: an image ending, in capitals or not, and one of the named
  // pages it was opened from. The last row has the ending without the page and goes to the frame.
  it.each([
    [{ attachExt: 'PNG', pageName: list }, 'img'],
    [{ attachExt: 'gif', pageName: 'ActivityRecord' }, 'img'],
    [{ attachExt: 'pdf', pageName: list }, 'iframe'],
    [{ attachExt: 'png' }, 'iframe'],
  ])('%o is shown in an %s', async (file, shown) => {
    openFile(file)
    server.nextCall('Attach/docsview', { status: 0, data: 'https://docs.example.com/1' })
    await element(`main ${shown}`)
  })

  // A frame from the page's own origin that had both allow-scripts and allow-same-origin could
  // take away its own sandbox, so a preview at our origin goes without the latter. One at a
  // foreign origin may keep it.
  it.each([
    ['https://docs.example.com/1', 'allow-scripts allow-forms allow-same-origin'],
    [`${location.origin}/web/preview/1`, 'allow-scripts allow-forms'],
  ])('is previewed at %s with the rights "%s"', async (address, rights) => {
    openFile()
    server.nextCall('Attach/docsview', { status: 0, data: address })
    expect((await element('iframe')).getAttribute('sandbox')).toBe(rights)
  })

  it.each(['javascript:alert(1)', 'data:text/html,1'])('is never previewed at %s', async data => {
    openFile()
    server.nextCall('Attach/docsview', { status: 0, data })
    await see('该地址无法打开')
    expect(front().querySelector('iframe')).toBeNull()
  })

  it('whose preview is lost or refused is tried again, or tells why', async () => {
    openFile()
    // The two answers are used up in turn: the lost one brings the line to tap for another try,
    // and that try gets the refusal with its message.
    server.nextCall('Attach/docsview', { drop: true })
    server.nextCall('Attach/docsview', { status: 1, message: '该文件不存在' })
    await tap('网络不给力，请点击重试!')
    await see('该文件不存在')
  })

  it('that is shown without its name is saved with its ending', async () => {
    // The name has no ending, so the one of the address is added: a.docx and 文档详情 give 文档详情.docx.
    openFile({ url: 'http://server/web/files/a.docx', name: '文档详情' })
    server.nextCall('files/a.docx', { status: 0 })
    await tap('更多')
    await tap('下载')
    await see('下载成功，下载路径：文档详情.docx')
  })

  it('is saved under the last part of its name, as long as it is there', async () => {
    // Earlier tests may have saved a file already, and the count at the end of this one would
    // include their calls.
    vi.mocked(saveFile).mockClear()
    openList()
    const file = server.world.files.find(({ name }) => name === '报价说明.docx')!
    // Renamed before anything is awaited, so that the list shows the name with the slash. What
    // follows the last slash, 报价.docx, is the name to save under.
    file.name = '下半年/报价.docx'
    await tap(file.name)
    await tap('更多')
    await tap('下载')
    await see('下载成功，下载路径：报价.docx')
    const [[saved, name]] = vi.mocked(saveFile).mock.calls
    expect([saved.size, name]).toEqual([file.data.length, '报价.docx'])

    back()
    // With the files gone from the server the second download fails, and the count of one below
    // shows that nothing was saved for it.
    server.world.files.length = 0
    await tap('更多')
    await tap('下载')
    await see('下载失败')
    expect(saveFile).toHaveBeenCalledOnce()
  })
})
