// Looking at a stored file: pictures full screen, everything else in the file screen.
import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { isIOS } from '@/platform/device'
import { browsePictures } from '@/platform/pictures'
import { hasPage } from '@/platform/windows'
import { fileKind } from '@/records/attach'

export function useFiles() {
  const { openWin } = usePage()

  function openInFileScreen(file: StoredRecords['FileObj']) {
    // As long as there is no file screen, a picture is still to be seen.
    const shownHere = !hasPage('Document/FileDetail') && fileKind(file.url) === 'picture'
    if (shownHere) void browsePictures([file.url])
    else openWin('Document/FileDetail', { FileObj: file, pageUrl: file.url })
  }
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
