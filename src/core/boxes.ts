// The message boxes of a window: one at a time, a new box replaces the one shown.
import { shallowRef } from 'vue'
import { openToast } from '@/platform/alerts'

export type BoxIcon = 'Y' | 'N' | 'W' | 'M' | ''

/** Something that a question lets the user add to his answer. */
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

/** The panels are those of the window: a box with buttons takes the back key as they do. */
export function createBoxes(panels: (() => void)[]) {
  const box = shallowRef<Box | null>(null)
  let timer = 0
  let left = false

  function show(next: Box | null, time = 0) {
    // The last word of a screen that has closed stands for a moment over the next one.
    if (left) {
      if (next?.passing) openToast(next.text, 1500, next.icon)
      return
    }
    clearTimeout(timer)
    const gone = box.value?.gone
    if (gone) panels.splice(panels.indexOf(HideMsg), 1)
    if (next?.gone) panels.push(HideMsg)
    box.value = next
    if (time)
      timer = window.setTimeout(() => {
        box.value = null
      }, time)
    gone?.()
  }
  const HideMsg = () => show(null)
  function leave() {
    const last = box.value
    HideMsg()
    left = true
    if (last?.passing) show(last)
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
      ShowLoadingMsg: (text: string, cover = false) => show({ text, spinner: true, cover }),
      /** A message that has taken its place stays. */
      HideMsg: () => {
        if (box.value?.spinner) HideMsg()
      },
    },
    /** Asks a question and answers whether the user agreed. */
    ShowConfirmationMsg: (
      title: string,
      text: string,
      { icon, ok = '确定', cancel = '取消', checks }: Confirmation = {},
    ) =>
      new Promise<boolean>(answer => {
        const agree = () => {
          answer(true)
          HideMsg()
        }
        show({
          icon,
          title,
          text,
          checks,
          cover: true,
          gone: () => answer(false),
          buttons: [
            { text: cancel, run: HideMsg },
            { text: ok, run: agree },
          ],
        })
      }),
    /** Tells something that the user has to acknowledge. */
    ShowReasonMsg: (title: string, text: string) =>
      new Promise<void>(gone =>
        show({ title, text, cover: true, gone, buttons: [{ text: '确认', run: HideMsg }] }),
      ),
  }
}

export type Boxes = ReturnType<typeof createBoxes>
