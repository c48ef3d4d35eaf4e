import { alert, closeToast, openToast } from '@/platform/alerts'
import { isIOS } from '@/platform/device'
import { setLocVal } from '@/platform/store'
import { downloadFile as fetchFile, saveFile } from '@/platform/transfers'
import { evaluate } from '@/platform/windows'

/** Saves an attachment on the phone and tells the file screen. Only the last part of its name counts. */
export async function downloadFile(url: string, fileName: string) {
  const name = fileName.split(/[\\/]/).at(-1) || 'file'
  try {
    if (!/^https?:\/\//.test(new URL(url, location.href).href)) throw new Error('address')
    saveFile(
      await fetchFile(url, (size, percent) =>
        openToast(`文件大小:${size}字节,下载进度:${percent}%`),
      ),
      name,
    )
    if (isIOS) return alert('下载成功!')
    setLocVal('savePath', name)
    evaluate('FileDetail', '', 'alertTip()')
  } catch {
    alert('下载失败')
  } finally {
    closeToast()
  }
}
