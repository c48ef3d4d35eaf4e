import { handOver } from '@/core/handOff'
import { alert, closeToast, openToast } from '@/platform/alerts'
import { isIOS } from '@/platform/device'
import { downloadFile as fetchFile, saveFile } from '@/platform/transfers'
import { evaluate } from '@/platform/windows'

const showProgress = (size: number, percent: number) =>
  openToast(`文件大小:${size}字节,下载进度:${percent}%`)

/** Saves an attachment on the phone and tells the file screen. Only the last part of its name counts. */
export async function downloadFile(url: string, fileName: string) {
  const name = fileName.split(/[\\/]/).at(-1) || 'file'
  try {
    if (!/^https?:\/\//.test(new URL(url, location.href).href)) throw new Error('address')
    saveFile(await fetchFile(url, showProgress), name)
    if (isIOS) return alert('下载成功!')
    handOver('savePath', name)
    evaluate('FileDetail', '', 'alertTip()')
  } catch {
    alert('下载失败')
  } finally {
    closeToast()
  }
}
