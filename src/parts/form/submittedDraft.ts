import { useHost } from '@/core/host'
import { usePage } from '@/core/page'
import { reloadWindows } from '@/core/refresh'
import type { KindName } from '@/records/kinds'

/**
 * Ends the form of a draft that has been submitted before: by another phone, or by a try whose answer was lost. The lists
 * below still show the draft.
 */
export function useSubmittedDraft(kind: KindName) {
  const { closeWin, noticeMsg } = usePage()
  const { window } = useHost()
  return function leaveSubmitted(reason: string) {
    noticeMsg.ShowPromptMsg(reason)
    reloadWindows([kind], window, true)
    closeWin()
  }
}
