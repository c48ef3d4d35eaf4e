// How a picker window answers the screen that asked for it.
import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'

/** The window and the function that take the choice; pickers spell the two fields either way. */
interface Asker {
  PageName?: string
  pageName?: string
  FunName?: string
  funName?: string
}

/** The request that the picker was opened with, and the way to answer it. */
export function usePickRequest<Key extends keyof StoredRecords>(key: Key) {
  const { callText, closeWin, startFrom, ueppScript } = usePage()
  const request = startFrom(key) as Partial<StoredRecords[Key]>
  const { PageName, pageName = PageName, FunName, funName = FunName } = request as Asker

  let answered = false
  /** Hands the choice to the caller's function and closes the picker. A second tap does nothing. */
  function answerCaller(...choice: unknown[]) {
    if (answered) return
    answered = true
    if (pageName && funName) ueppScript(pageName, callText(funName, ...choice))
    closeWin()
  }
  return { request, answerCaller }
}
