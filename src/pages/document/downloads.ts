import { alert, closeToast, openToast } from '@/platform/alerts'
import { isIOS } from '@/platform/device'
import { webAddress } from '@/platform/http'
import { downloadFile as fetchFile, saveFile } from '@/platform/transfers'

const showProgress = (size: number, percent: number) =>
  openToast(`文件大小:${size}字节,下载进度:${percent}%`)

const endingOf = (name: string) => /\.\w+$/.exec(name)?.[0] ?? ''

/** Saves an attachment among the phone's own downloads, whose folder a browser doesn't tell. Only the last part of its name counts. */
export async function downloadFile(url: string, fileName: string) {
  const title = fileName.split(/[\\/]/).at(-1) || 'file'
  const name = endingOf(title) ? title : title + endingOf(url) // a phone opens a file by its ending
  try {
    const address = webAddress(url)
    if (!address) throw new Error('address')
    openToast('下载进度:0%')
    saveFile(await fetchFile(address, showProgress), name)
    alert(isIOS ? '下载成功!' : `下载成功，下载路径：${name}`)
  } catch {
    alert('下载失败')
  } finally {
    closeToast()
  }
}
