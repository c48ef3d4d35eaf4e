// The message boxes of a window: one at a time, a new box replaces the one shown.
import { shallowRef } from 'vue'
import { openToast } from '@/platform/alerts'
import { stack, type OpenWindow } from '@/platform/windows'

export type BoxIcon = 'Y' | 'N' | 'W' | ''

/** Something that a question lets the user add to the answer. */
export interface Check {
  id: string
  text: string
  on: boolean
}

export interface Box {
  icon?: BoxIcon
  title?: string
  text: string
  spinner?: boolean
  /** Nothing else can be touched while the box shows. */
  cover?: boolean
  /** A tap anywhere closes a prompt early. */
  passing?: boolean
  buttons?: { text: string; run: () => void }[]
  checks?: Check[]
  /** Runs once the box has gone, by a button, by the back key or because another has taken its place. */
  gone?: () => void
}

export interface Confirmation {
  icon?: BoxIcon
  ok?: string
  cancel?: string
  /** Reactive: the box ticks them as the user does. */
  checks?: Check[]
}

export function createBoxes(page: OpenWindow) {
  const { panels } = page
  const box = shallowRef<Box | null>(null)
  let timer = 0

  /** Out of sight, a question counts as declined, and a last word stands for a moment over the next screen. */
  function tellElsewhere({ passing, text, icon, gone }: Box) {
    if (passing) openToast(text, 1500, icon)
    gone?.()
  }
  function show(next: Box | null, time = 0) {
    if (next && !stack.includes(page)) return tellElsewhere(next)
    // A question waits for its answer, whatever else there is to tell.
    if (next && !next.gone && box.value?.gone) return tellElsewhere(next)
    clearTimeout(timer)
    const gone = box.value?.gone
    // A box with buttons takes the back key as a panel does.
    if (gone) panels.splice(panels.indexOf(HideMsg), 1)
    if (next?.gone) panels.push(HideMsg)
    box.value = next
    if (time) timer = window.setTimeout(HideMsg, time)
    gone?.()
  }
  const HideMsg = () => show(null)
  function leave() {
    const last = box.value
    HideMsg()
    // A text without an icon concerns this window alone.
    if (last?.passing && last.icon) tellElsewhere(last)
  }
  const prompt = (icon: BoxIcon, time = 3000) => ({
    ShowPromptMsg: (text: string, duration = time) => show({ icon, text, passing: true }, duration),
    HideMsg,
  })

  return {
    box,
    leave,
    successMsg: prompt('Y'),
    noticeMsg: prompt('N'),
    warningMsg: prompt('W'),
    /** A text alone, without icon. */
    plainMsg: prompt('', 2000),
    loadingMsg: {
      /** A prompt that stands, such as a success, stays readable. */
      ShowLoadingMsg(text: string, cover = false) {
        if (cover || !box.value?.passing) show({ text, spinner: true, cover })
      },
      /** A message that has taken its place stays. */
      HideMsg: () => {
        if (box.value?.spinner) HideMsg()
      },
    },
    /** Asks a question and answers whether the user agreed; nothing when it was left open. */
    ShowConfirmationMsg: (
      title: string,
      text: string,
      { icon, ok = '确定', cancel = '取消', checks }: Confirmation = {},
    ) =>
      new Promise<boolean | undefined>(answer => {
        const end = (agreed: boolean) => () => {
          answer(agreed)
          HideMsg()
        }
        show({
          icon,
          title,
          text,
          checks,
          cover: true,
          gone: () => answer(undefined),
          buttons: [
            { text: cancel, run: end(false) },
            { text: ok, run: end(true) },
          ],
        })
      }),
  }
}

export type Boxes = ReturnType<typeof createBoxes>
