// Looking at a stored file.
import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { isIOS } from '@/platform/device'
import { browsePictures } from '@/platform/pictures'

export function useFiles() {
  const { openWin } = usePage()

  const openInFileScreen = (file: StoredRecords['FileObj']) =>
    openWin('Document/FileDetail', { FileObj: file, pageUrl: file.url })
  const openDocument = (url: string) =>
    openInFileScreen({ url, name: '文档详情', id: '', hasRight: 0 })
  /** Full screen, among the others that are given; iPhones show it in the file screen once it has been stored. */
  function openPicture(pictures: string[], at = 0) {
    const isStored = !pictures[at].startsWith('blob:')
    if (isIOS && isStored)
      openInFileScreen({ url: pictures[at], name: '图片详情', id: '', hasRight: 0 })
    else void browsePictures(pictures, at)
  }

  return { openInFileScreen, openDocument, openPicture }
}
