// Looking at a stored file: pictures full screen, everything else in the file screen.
import { isIOS } from '@/platform/device'
import { browsePictures } from '@/platform/pictures'
import { setLocVal } from '@/platform/store'
import { hasPage } from '@/platform/windows'
import { fileKind } from '@/records/attach'
import { handOver, type HandOff } from './handOff'
import { usePage } from './page'

export function useFiles() {
  const { openWin } = usePage()

  function openInFileScreen(file: HandOff['FileObj']) {
    // As long as there is no file screen, a picture is still to be seen.
    if (!hasPage('Document/FileDetail') && fileKind(file.url) === 'picture')
      return void browsePictures([file.url])
    handOver('FileObj', file)
    setLocVal('pageUrl', file.url)
    openWin('FileDetail', 'Document/FileDetail')
  }
  const openDocument = (url: string) =>
    openInFileScreen({ url, name: '文档详情', id: '', hasRight: 0 })
  /** Full screen, among the others that are given; iPhones show it in the file screen. */
  const openPicture = (pictures: string[], at = 0) =>
    isIOS
      ? openInFileScreen({ url: pictures[at], name: '图片详情', id: '', hasRight: 0 })
      : void browsePictures(pictures, at)

  return { openInFileScreen, openDocument, openPicture }
}
