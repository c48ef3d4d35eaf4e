// Looking at a stored file: pictures full screen, everything else in the file screen.
import { isIOS } from '@/platform/device'
import { browsePictures } from '@/platform/pictures'
import { setLocVal } from '@/platform/store'
import { handOver, type HandOff } from './handOff'
import { usePage } from './page'

export function useFiles() {
  const { openWin } = usePage()

  function openInFileScreen(file: HandOff['FileObj']) {
    handOver('FileObj', file)
    setLocVal('pageUrl', file.url)
    openWin('FileDetail', 'Document/FileDetail')
  }
  const openDocument = (url: string) => openInFileScreen({ url, name: '文档详情', id: '', hasRight: 0 })
  /** iPhones show pictures in the file screen too. */
  const openPicture = (url: string) =>
    isIOS ? openInFileScreen({ url, name: '图片详情', id: '', hasRight: 0 }) : void browsePictures([url])

  return { openInFileScreen, openDocument, openPicture }
}
