// The message boxes of a window: one at a time, a new box replaces the one shown.
import { shallowRef } from 'vue'

export type BoxIcon = 'Y' | 'N' | 'W' | 'M' | ''

/** Something that a question lets the user add to his answer. */
export interface Check { id: string; text: string; on: boolean }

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
  /** What the back key does while the box shows. */
  dismiss?: () => void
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

  function show(next: Box | null, time = 0) {
    clearTimeout(timer)
    const shown = box.value?.dismiss
    if (shown) panels.splice(panels.indexOf(shown), 1)
    if (next?.dismiss) panels.push(next.dismiss)
    box.value = next
    if (time) timer = window.setTimeout(() => { box.value = null }, time)
  }
  const HideMsg = () => show(null)
  const prompt = (icon: BoxIcon, time = 3000) => ({
    ShowPromptMsg: (text: string, duration = time) => show({ icon, text, passing: true }, duration),
    HideMsg,
  })

  return {
    box,
    successMsg: prompt('Y'),
    noticeMsg: prompt('N'),
    warningMsg: prompt('W'),
    /** A text alone, without icon. */
    plainMsg: prompt('', 2000),
    loadingMsg: {
      ShowLoadingMsg: (text: string, cover = false) => show({ text, spinner: true, cover }),
      /** A message that has taken its place stays. */
      HideMsg: () => { if (box.value?.spinner) HideMsg() },
    },
    /** Asks a question and answers whether the user agreed, once the box has gone. */
    ShowConfirmationMsg: (title: string, text: string, { icon, ok = '确定', cancel = '取消', checks }: Confirmation = {}) =>
      new Promise<boolean>(answer => {
        const close = (agreed: boolean) => () => { HideMsg(); answer(agreed) }
        const no = close(false)
        show({
          icon, title, text, checks, cover: true, dismiss: no,
          buttons: [{ text: cancel, run: no }, { text: ok, run: close(true) }],
        })
      }),
    /** Tells something that the user has to acknowledge. */
    ShowReasonMsg: (title: string, text: string) =>
      new Promise<void>(answer => {
        const close = () => { HideMsg(); answer() }
        show({ title, text, cover: true, dismiss: close, buttons: [{ text: '确认', run: close }] })
      }),
  }
}

export type Boxes = ReturnType<typeof createBoxes>
