import { useHost } from '@/core/host'
import { usePage } from '@/core/page'
import { reloadWindows } from '@/core/refresh'
import type { KindName } from '@/records/kinds'

/** What becomes of the form when its draft isn't one any more. The lists below still show the draft. */
export function useFormerDraft(kind: KindName) {
  const { closeWin, noticeMsg } = usePage()
  const { window } = useHost()
  const reloadLists = () => reloadWindows([kind], window, true)
  return {
    /** It has been deleted elsewhere. */
    refused: reloadLists,
    /** It has been submitted before, by another phone or by a try whose answer was lost: the form ends. */
    gone(reason: string) {
      noticeMsg.ShowPromptMsg(reason)
      reloadLists()
      closeWin()
    },
  }
}
