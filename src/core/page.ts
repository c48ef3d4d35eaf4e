// What every screen has at hand: its window, the other windows, its message boxes and the usual request.
import { inject, onScopeDispose, provide, watch, type InjectionKey, type Ref } from 'vue'
import { publish, subscribe } from '@/platform/channels'
import { getLocVal } from '@/platform/store'
import { callText, closeWindow, evaluate, openWindow, type OpenWindow } from '@/platform/windows'
import { createBoxes, type Boxes } from './boxes'
import { handOver } from './handOff'
import { callAjaxService, refusal, succeeded, type ReplyEnvelope } from './request'

export const msg_LoadPage = '数据加载中...'
export const noNetwork = '网络不给力，请稍后重试！'

export interface AskOptions {
  /** The text of the loading box; the empty text shows none. */
  loading?: string
  /** What a lost connection says; the empty text says nothing. */
  failed?: string
  /** Does more about a refusal, once the user has been told. */
  refused?: (reply: ReplyEnvelope) => void
}

interface Host {
  window: OpenWindow
  boxes: Boxes
}
const hostKey: InjectionKey<Host> = Symbol('host')

export function hostPage(window: OpenWindow) {
  const boxes = createBoxes(window.panels)
  provide(hostKey, { window, boxes })
  onScopeDispose(boxes.leave)
  return boxes
}

export function usePage() {
  const { window, boxes } = inject(hostKey)!
  const { loadingMsg, noticeMsg } = boxes
  let left = false
  onScopeDispose(() => {
    left = true
  })

  /** Runs later, unless the user has left by then. */
  const later = (run: () => void, time: number) => {
    setTimeout(() => {
      if (!left) run()
    }, time)
  }

  return {
    ...boxes,
    windowName: window.name,
    callText,
    publish,
    later,
    hasLeft: () => left,

    /**
     * Asks the server behind the loading box. Answers nothing once the user has been told what went wrong.
     * What was only to be shown ends with the window; a change still answers, since other windows show it.
     */
    async ask<Data = unknown>(
      method: string,
      servicePath: string,
      data: object | string = '',
      { loading = msg_LoadPage, failed = noNetwork, refused }: AskOptions = {},
    ): Promise<ReplyEnvelope<Data> | undefined> {
      if (loading) loadingMsg.ShowLoadingMsg(loading)
      const reply = await callAjaxService<Data>(method, servicePath, data)
      if (left && method === 'GET') return new Promise<never>(() => {})
      if (loading) loadingMsg.HideMsg()
      if (reply && succeeded(reply)) return reply
      const problem = (reply && refusal(reply)) || failed
      if (problem) noticeMsg.ShowPromptMsg(problem)
      if (reply) refused?.(reply)
    },

    openWin(name: string, page: string) {
      if (!left) openWindow(name, page, getLocVal)
    },
    /** Opens a tab of the shell: it stands there at once, and the back key leaves the app from it. */
    openTab: (name: string, page: string) => openWindow(name, page, getLocVal, true),
    /** For an entry whose module isn't offered yet. */
    unopenPage(Title: string) {
      handOver('CommonUnopenObj', { Title })
      openWindow('CommonUnopen', 'CommonUnopen', getLocVal)
    },
    /** Closes this window. What waits for it never goes on, so a key that sends stays quiet until the window has gone. */
    closeWin(delay = 0) {
      setTimeout(() => closeWindow(window), delay)
      return new Promise<never>(() => {})
    },
    /** Ends a flow: the windows of its steps close by name. */
    closeWindows: (...names: string[]) => names.forEach(closeWindow),
    ueScript: (name: string, call: string) => evaluate(name || window.name, '', call),
    ueppScript: (name: string, frame: string, call: string) =>
      evaluate(name || window.name, frame, call),
    /** Lets other windows call these functions in this window's content. */
    offer(functions: Record<string, (...values: never[]) => unknown>, frame = 'content') {
      for (const [name, run] of Object.entries(functions))
        window.offers.set(frame ? `${frame}.${name}` : name, run)
    },
    hear(channel: string, run: (text: string) => void) {
      onScopeDispose(subscribe(channel, run))
    },
    /** The id that this window shows; opening the window again under another id loads it afresh. */
    startFrom(key: string) {
      const value = getLocVal(key)
      window.startedFrom.set(key, value)
      return value
    },
    /** Runs before the back key and the header's left key close the window; true keeps it open. */
    beforeBack(run: () => boolean | void) {
      window.beforeBack = run
    },
  }
}

/** While it is open, a panel takes the back key. Answers where in the page the window is. */
export function usePanel(open: Ref<boolean>) {
  const { window } = inject(hostKey)!
  const close = () => {
    open.value = false
  }
  const gone = () => {
    const at = window.panels.indexOf(close)
    if (at >= 0) window.panels.splice(at, 1)
  }
  watch(open, shown => (shown ? window.panels.push(close) : gone()), {
    immediate: true,
    flush: 'sync',
  })
  onScopeDispose(gone)
  return `#window-${window.id}`
}

/** A key that sends: another tap does nothing until the first has been dealt with. */
export function once<Values extends unknown[]>(run: (...values: Values) => Promise<unknown>) {
  let busy = false
  return async (...values: Values) => {
    if (busy) return
    busy = true
    try {
      await run(...values)
    } finally {
      busy = false
    }
  }
}
