// How a picker window answers the screen that asked for it.
import { readJson, type HandOff } from './handOff'
import { once, usePage } from './page'

/** The window and the function that take the choice; pickers spell the two fields either way. */
interface Asker {
  PageName?: string
  pageName?: string
  FunName?: string
  funName?: string
}

/** The request that the picker was opened with, and the way to answer it. */
export function usePickRequest<Key extends keyof HandOff>(key: Key) {
  const { callText, closeWin, startFrom, ueppScript } = usePage()
  const request = readJson<Partial<HandOff[Key]>>(startFrom(key))
  const { PageName, pageName = PageName, FunName, funName = FunName } = request as Asker

  /** Hands the choice to the caller's function and closes the picker; a second tap does nothing. */
  const answerCaller = once((choice: unknown, closeDelay: number = 300) => {
    if (pageName && funName) ueppScript(pageName, 'content', callText(funName, choice))
    return closeWin(closeDelay)
  })
  return { request, answerCaller }
}
