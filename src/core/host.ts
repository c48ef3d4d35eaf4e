// The window that a screen stands in, with its message boxes and the files on their way.
import { inject, onScopeDispose, provide, shallowReactive, type InjectionKey, type Ref } from 'vue'
import { endWait, leaveWindow, openWindow, stack, type OpenWindow } from '@/platform/windows'
import { createBoxes, type Boxes } from './boxes'

/** Something that the user writes. */
export interface Written {
  /** They have typed, chosen or added something: it would be lost with the window. */
  touched?: boolean
  /** All tries to store it share this key, from the first one until the server has answered. */
  tryKey?: string
}

export interface Host {
  window: OpenWindow
  boxes: Boxes
  /**
   * Files on their way that belong to what the window sends; each answers whether it has been stored. The windows of a
   * creation share theirs.
   */
  uploads: Set<Promise<boolean>>
  /** What is typed by itself, such as a note: as long as one holds something, it would be lost, too. */
  texts: Set<Readonly<Ref<string>>>
  /** What the window writes; the windows of a creation write it together. */
  written: Written
  /** The changes on their way that were made in the window; what ends it waits for them. */
  changes: Set<Promise<unknown>>
}
const hostKey: InjectionKey<Host> = Symbol('host')

export const useHost = () => inject(hostKey)!

export function hostPage(window: OpenWindow) {
  const boxes = createBoxes(window)
  const host: Host = {
    window,
    boxes,
    uploads: shallowReactive(new Set<Promise<boolean>>()),
    texts: new Set(),
    written: {},
    changes: new Set<Promise<unknown>>(),
  }
  provide(hostKey, host)
  window.holdsWork = () => !mayLeave(host)
  window.beforeBack = () => {
    if (mayLeave(host)) return
    void askToLeave(host).then(agreed => agreed && leaveWindow(window))
    return true
  }
  onScopeDispose(boxes.leave)
  return boxes
}

/** What is on its way comes back if that fails. */
function mayLeave({ window, texts, written }: Host) {
  const holdsWork = written.touched || [...texts].some(text => text.value)
  return !holdsWork || window.sending > 0
}
export const askToLeave = async (host: Host) =>
  mayLeave(host) || host.boxes.ShowConfirmationMsg('提示', '是否返回上一页面')

export const stillBeingSent = '正在提交中，请稍候！'

/** Whether a change on its way closes the window. The user is told, unless its loading box says so already. */
export function isLeaving({ window, boxes }: Host) {
  if (window.leaving && !boxes.box.value) boxes.plainMsg.ShowPromptMsg(stillBeingSent)
  return window.leaving
}

/** Ends the wait of a window that was left while it sent. What comes back never covers the question who the user is. */
export function endStay(window: OpenWindow, comesBack = false, task?: object) {
  const top = stack.at(-1)
  endWait(window, comesBack, task)
  if (top?.name === 'CRMLogin') openWindow('CRMLogin', undefined, true)
}

/**
 * Waits for the files that are added meanwhile, too, and answers whether all of them have been stored. The first that is
 * lost ends the wait: the user is told, and may try again at once.
 */
export async function areStored({ uploads }: Host) {
  const check = async (file: Promise<boolean>) => {
    if (!(await file)) throw new Error('lost')
  }
  try {
    while (uploads.size) await Promise.all([...uploads].map(check))
    return true
  } catch {
    return false
  }
}
