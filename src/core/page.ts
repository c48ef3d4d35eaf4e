// What every screen has at hand: its window, the other windows, its message boxes, asking and sending.
import { onScopeDispose, watch, type Ref } from 'vue'
import { publish, subscribe } from '@/platform/channels'
import { getLocVal } from '@/platform/store'
import {
  callText,
  evaluate,
  leaveWindow,
  openWindow,
  stack,
  windowsBelow,
  type Address,
  type WindowName,
} from '@/platform/windows'
import { askWith, type AskOptions } from './ask'
import { handOverAll, received, type HandOffs, type Key, type Start } from './handOff'
import { areStored, askToLeave, endStay, isLeaving, useHost } from './host'
import { openRecord } from './openRecord'
import type { Call } from './request'
import { createSend, isStopped, type Obstacle } from './send'

export { msg_LoadPage, noNetwork } from './ask'

export function usePage() {
  const host = useHost()
  const { window, boxes } = host
  let ended = false
  onScopeDispose(() => {
    ended = true
  })

  /** Whether the user has the window before them. */
  const isOnTop = () => stack.at(-1) === window

  /** Answers whether it has opened. */
  function openWin(address: Address, values: HandOffs = {}, name?: string) {
    if (!isOnTop() || isLeaving(host)) return false
    handOverAll(values)
    openWindow(address, name)
    return true
  }

  return {
    ...boxes,
    windowName: window.name as WindowName,
    isOnTop,
    address: window.address,
    callText,
    publish,

    /** Reads from the server. What was only to be shown ends with the window: then nobody is answered. */
    ask: <Data = unknown>(call: Call, options: AskOptions = {}) =>
      askWith<Data>(boxes, call, options, () => ended),
    /** Changes something on the server: see Change. */
    send: createSend(host),
    /** What the window sends next, or its next step, waits for this file. */
    holdFor(file: Promise<boolean>) {
      const { uploads } = host
      uploads.add(file)
      void file.finally(() => uploads.delete(file))
    },
    /** How many files are on their way. */
    filesUnderWay: () => host.uploads.size,
    /** Waits for the files on their way, and answers whether all of them have been stored. */
    filesStored: () => areStored(host),
    /** Whether what the window holds can be taken on to the next one: it passes the check, and its files are stored. */
    mayGoOn: async (check: () => Promise<Obstacle>) =>
      !isStopped(boxes, await check()) && areStored(host),

    /** Opens a window, with what it reads first. Whoever has gone on to another window stays there. */
    openWin,
    /** Opens the detail of a record by the letter of its kind; each screen says which kinds it opens. */
    openRecord(code: string, id: string | number, codes?: string) {
      if (isOnTop()) openRecord(code, id, codes)
    },
    /** Opens a tab of the shell: it stands there at once, and the back key leaves the app from it. */
    openTab: (address: Address) => openWindow(address, undefined, true),
    /** For an entry whose module isn't offered yet. */
    unopenPage: (Title: string) => openWin('CommonUnopen', { CommonUnopenObj: { Title } }),
    closeWin: () => leaveWindow(window),
    /** Something has been added or removed, so that leaving asks first. Fields tell it by themselves. */
    touch() {
      host.written.touched = true
    },
    /** Asks whether what the user has written may be lost, if there is anything. */
    askToLeave: () => askToLeave(host),
    /** The windows of these names that this one stands on. By the time an answer comes, others may have the names. */
    standsOn: (...names: string[]) => windowsBelow(window, names),

    /** Calls what another window offers, by its name. */
    ueppScript: (name: string, call: string) => evaluate(name, call, window),
    /** Lets other windows call these functions. */
    offer(functions: Record<string, (...values: never[]) => unknown>) {
      for (const [name, run] of Object.entries(functions)) window.offers.set(name, run)
    },
    hear(channel: string, run: (text: string) => void) {
      onScopeDispose(subscribe(channel, run))
    },

    /** What the window was opened with; opening it again with something else loads it afresh. */
    startFrom<Name extends Key>(key: Name) {
      window.startedFrom.set(key, getLocVal(key))
      return received(key) as Start<Name>
    },
    /**
     * Runs before the back key and the header's left button close the window; true keeps it open. It takes the place of the
     * question for what has been written.
     */
    beforeBack(run: () => boolean | void) {
      window.beforeBack = run
    },
    /** The window lives until this is through: if it is left, it waits out of sight. */
    async lastFor<Result>(work: Promise<Result>) {
      window.sending++
      try {
        return await work
      } finally {
        window.sending--
        endStay(window)
      }
    },
    /** A window that was left comes back when it has something to ask. */
    comeForward: () => endStay(window, true),
    /** Runs later, unless the user has left by then. */
    later(run: () => void, time: number) {
      setTimeout(() => {
        if (!ended) run()
      }, time)
    },
  }
}

/** While it is open, a panel takes the back key. Answers where in the page the window is. */
export function usePanel(open: Ref<boolean>) {
  const { window } = useHost()
  const close = () => {
    open.value = false
  }
  function remove() {
    const at = window.panels.indexOf(close)
    if (at >= 0) window.panels.splice(at, 1)
  }
  watch(
    open,
    isOpen => {
      if (isOpen) window.panels.push(close)
      else remove()
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(remove)
  return `#window-${window.id}`
}

/** Lets a function run only when it is idle: a second tap does nothing until the first has been dealt with. */
export function whenIdle<Values extends unknown[]>(run: (...values: Values) => Promise<unknown>) {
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
