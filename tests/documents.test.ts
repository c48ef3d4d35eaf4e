import { describe, expect, it, vi } from 'vitest'
import { saveFile } from '@/platform/transfers'
import { stack } from '@/platform/windows'
import { back, front, gone, see, sent, server, start, tap, type, type Account } from './screen'

let chosen: File | undefined
vi.mock('@/platform/camera', async () => ({
  ...(await import('./pictures')),
  pickFile: () => chosen,
}))
vi.mock('@/platform/transfers', async load => ({
  ...(await load<object>()),
  ...(await import('./pictures')),
  saveFile: vi.fn(),
}))

/** The first opportunity of a salesperson has fifteen files, the second one none. */
const openList = (hasRight: 0 | 1 = 1, id = 40_001, account?: Account) => {
  const documentObj = { srcType: 2, id, hasRight }
  start('ProductFileList', 'Document/ProductFileList', { documentObj }, account)
}
const openFile = (file: object, address = 'http://server/web/files/a') => {
  const FileObj = { url: address, name: '合同', id: '', hasRight: 0, ...file }
  start('FileDetail', 'Document/FileDetail', { FileObj, pageUrl: address })
}
const buttons = (label: string) => front().querySelectorAll(`[aria-label="${label}"]`).length

describe('the files of a record', () => {
  it('are found by a part of their name', async () => {
    openList()
    await see('第12次试模记录.txt')
    await type('请输入文件名', ' 合同 ')
    await tap('搜索')
    await gone('试模记录')
    await see('购销合同.pdf')
    expect(await sent('POST Attach/GetList/10/1', 2)).toEqual({
      creator: 0,
      resourceType: 2,
      resourceId: 40_001,
      orgName: '合同',
    })
  })

  it('are only looked at without the right to change them', async () => {
    openList(0)
    await see('购销合同.pdf')
    expect([buttons('更多'), buttons('删除')]).toEqual([0, 0])
    await tap('购销合同.pdf')
    await vi.waitFor(() => expect(front().querySelector('iframe')).toBeTruthy())
    expect(buttons('更多')).toBe(0)
  })

  const largest = 5 * 1024 * 1024
  it.each([
    ['notes.md', 10, '上传文档只支持 xls、xlsx 、doc 、docx、txt、pdf、rar、zip格式'],
    ['plan.pdf', largest + 1, '上传文档大小不能超过5MB'],
    ['plan.final.PDF', largest, 'plan.final.PDF'],
  ])('take up %s of %i bytes, or tell why not', async (name, size, text) => {
    chosen = new File([new Uint8Array(size)], name)
    openList()
    await tap('更多')
    await tap('上传文件')
    await see(text)
    expect(server.world.files.filter(file => file.name === name)).toHaveLength(
      text === name ? 1 : 0,
    )
  })

  it('go on being listed when one could not be deleted', async () => {
    openList()
    await see('报价说明.docx')
    server.nextCall('Attach/Del', { drop: true })
    for (const answer of ['删除失败，请稍后重试！', '']) {
      front().querySelector<HTMLElement>('[aria-label=删除]')!.click()
      await tap('确定')
      await see(answer)
    }
    await gone('报价说明.docx')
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
  it.each([
    [{ attachExt: 'PNG', pageName: list }, 'img'],
    [{ attachExt: 'gif', pageName: 'ActivityRecord' }, 'img'],
    [{ attachExt: 'pdf', pageName: list }, 'iframe'],
    [{ attachExt: 'png' }, 'iframe'],
  ])('%o is shown in an %s', async (file, element) => {
    openFile(file)
    server.nextCall('Attach/docsview', { status: 0, data: 'https://docs.example.com/1' })
    await vi.waitFor(() => expect(front().querySelector(`main ${element}`)).toBeTruthy())
  })

  it.each([
    ['https://docs.example.com/1', 'allow-scripts allow-same-origin'],
    [`${location.origin}/web/preview/1`, 'allow-scripts'],
    ['javascript:alert(1)', undefined],
    ['data:text/html,1', undefined],
  ])('is previewed at %s with the rights "%s"', async (address, rights) => {
    openFile({})
    server.nextCall('Attach/docsview', { status: 0, data: address })
    const frame = () => front().querySelector('iframe')
    if (rights) await vi.waitFor(() => expect(frame()?.getAttribute('sandbox')).toBe(rights))
    else await see('该地址无法打开')
    expect(Boolean(frame())).toBe(Boolean(rights))
  })

  it('whose preview is lost or refused is tried again, or tells why', async () => {
    openFile({})
    server.nextCall('Attach/docsview', { drop: true })
    server.nextCall('Attach/docsview', { status: 1, message: '该文件不存在' })
    await tap('网络不给力，请点击重试!')
    await see('该文件不存在')
  })

  it('is saved under the last part of its name, as long as it is there', async () => {
    openList()
    const file = server.world.files.find(({ name }) => name === '报价说明.docx')!
    file.name = '下半年/报价.docx'
    await tap(file.name)
    await tap('更多')
    await tap('下载')
    await see('下载成功，下载路径：报价.docx')
    const [[saved, name]] = vi.mocked(saveFile).mock.calls
    expect([saved.size, name]).toEqual([file.data.length, '报价.docx'])

    back()
    server.world.files.length = 0
    await tap('更多')
    await tap('下载')
    await see('下载失败')
    expect(saveFile).toHaveBeenCalledOnce()
  })
})
