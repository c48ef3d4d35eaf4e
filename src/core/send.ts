// Changing something on the server, from the check to the way out.
import {
  closeWindow,
  stack,
  windowsBelow,
  type OpenWindow,
  type WindowName,
} from '@/platform/windows'
import { kinds, type Kind, type KindName } from '@/records/kinds'
import { askWith, type AskOptions } from './ask'
import type { Boxes, Confirmation } from './boxes'
import { areStored, endStay, isLeaving, type Host, type Written } from './host'
import { reloadNow, reloadWhenSeen, reloadWindows, type WindowCall } from './refresh'
import type { Call, ReplyEnvelope } from './request'

/** What keeps a change from being sent: a message for the user, or false when they know already. */
export type Obstacle = string | false | undefined | void

export interface Change extends AskOptions {
  check?: () => Obstacle | Promise<Obstacle>
  /** A function is asked once the check is through; without a text there is no question. */
  question?: string | (() => string | undefined)
  /** The question's buttons, and what the user may add to the answer. */
  answers?: Confirmation
  /** A function is asked once the user has agreed. */
  request: Call | (() => Call)
  /**
   * The change can be made only once, because it stores something new, submits it or hands it over: what the window writes,
   * unless given. Sent again after a lost answer, it is made once.
   */
  creates?: boolean | Written
  /** What a success says, in place of the server's own words. */
  done?: string
  /** The kinds of the changed records: the windows that show such records load again. */
  changes?: KindName[]
  /** What else is to be called, by window. */
  calls?: WindowCall[]
  /** The windows of the earlier steps: they close, too. Until then they send nothing themselves. */
  closes?: WindowName[]
  /** The change is what the window was for: it closes. */
  leaves?: boolean
  /** Whether a refusal means that there is nothing left to change: the windows close then, too. */
  isOver?: (refusal: ReplyEnvelope) => boolean
  /** What is sent exists nowhere else, such as a typed text: when that fails, the window comes back with it. */
  precious?: boolean
  /** No second tap but the end of something longer, such as an upload: it waits for the change before it. */
  inTurn?: boolean
}

/** Whether a text stands in a field of the window; what a list is searched for is none. */
function holdsText({ id }: OpenWindow) {
  const fields = document.querySelectorAll<HTMLInputElement>(`#window-${id} :is(input, textarea)`)
  return [...fields].some(({ type, value }) => /^text/.test(type) && value.trim())
}
const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

const details = Object.values(kinds).map(({ page }: Kind) => page)
/** What a window holds would be lost with it: a text, or whatever a form is made of. A detail has nothing of its own. */
const isForm = (window: OpenWindow, leaves: boolean) =>
  holdsText(window) || (leaves && !details.includes(window.address))

/** Whether something is in the way: then the user is told. */
export function isStopped({ noticeMsg }: Boxes, obstacle: Obstacle) {
  if (obstacle) noticeMsg.ShowPromptMsg(obstacle)
  return Boolean(obstacle) || obstacle === false
}

export function createSend(host: Host) {
  const { window, boxes, changes: underWay } = host
  const { loadingMsg, ShowConfirmationMsg, successMsg } = boxes

  /** What ends the form is sent with all of its files, and its box stands while it waits for them. */
  async function waitForFiles(loading = '') {
    if (loading && host.uploads.size) loadingMsg.ShowLoadingMsg(loading)
    const stored = await areStored(host)
    if (loading) loadingMsg.HideMsg()
    return stored
  }

  async function agrees({ question, answers }: Change, sources: OpenWindow[]) {
    const text = typeof question === 'function' ? question() : question
    if (!text) return true
    for (const source of sources) source.asking++
    const agreed = await ShowConfirmationMsg('提示', text, answers)
    for (const source of sources) source.asking--
    return agreed
  }

  async function isReady({ check, loading, leaves }: Change) {
    if (isStopped(boxes, await check?.())) return false
    return !leaves || waitForFiles(loading)
  }

  async function carryOut<Data>(change: Change, steps: OpenWindow[]) {
    if (!(await isReady(change)) || !(await agrees(change, [...steps, window]))) return
    const { request, done, changes = [], calls = [], leaves, isOver, creates } = change
    const call = typeof request === 'function' ? request() : request
    const written = creates === true ? host.written : creates || undefined
    if (written) written.tryKey ??= newKey()
    let refusal: ReplyEnvelope | undefined
    const reply = await askWith<Data>(boxes, call, {
      ...change,
      tryKey: written?.tryKey,
      refused(answer) {
        refusal = answer
        change.refused?.(answer)
      },
    })
    if (written && (reply || refusal)) written.tryKey = undefined
    const isEnded = reply || (refusal && isOver?.(refusal))
    if (!isEnded) {
      if (!refusal) reloadWhenSeen(changes, calls)
      // Unless the form is wrong, others have been there before: the lists still show what was.
      else if (Number(refusal.status) !== 400) reloadWhenSeen(changes, calls, window)
      return
    }

    const word = reply && (done ?? reply.message)
    if (word) successMsg.ShowPromptMsg(word)
    reloadWindows(changes, window, leaves)
    calls.forEach(reloadNow)
    steps.forEach(closeWindow)
    if (leaves) {
      host.written.touched = false // a step of the creation that stays open has nothing to lose
      closeWindow(window)
    }
    return reply
  }

  /** Waits until nothing else is on its way, so that the form is sent as it is then. */
  async function carryOutLast<Data>(change: Change, steps: OpenWindow[]) {
    if (underWay.size) await Promise.allSettled(underWay)
    return carryOut<Data>(change, steps)
  }

  let current: Promise<unknown> | undefined
  /**
   * Answers the reply, or nothing when the user has been told why there is none. A second tap does nothing until the
   * first is through. The change goes on when the user leaves: if it fails, the windows that it was made in come back as
   * they were. A detail has nothing to lose: the message is enough.
   */
  return async function send<Data = unknown>(
    change: Change,
  ): Promise<ReplyEnvelope<Data> | undefined> {
    const { closes = [], inTurn, leaves = false, precious } = change
    if (isLeaving(host) || (current && !inTurn && !leaves)) return
    while (current && inTurn) await current.catch(() => {})

    // Who has left may open windows of the same names before the answer comes, or before another try: those stay.
    const steps = windowsBelow(window, closes)
    const sources = [...steps, window]
    for (const source of sources) {
      source.sending++
      if (leaves) source.leaving = true
    }
    const work = (leaves ? carryOutLast : carryOut)<Data>(change, steps)
    current = work
    underWay.add(work)
    let reply: ReplyEnvelope<Data> | undefined
    try {
      reply = await work
    } finally {
      current = undefined
      underWay.delete(work)
      // Whoever has gone back to an earlier step has the whole creation there, with what has been corrected since.
      const top = stack.at(-1)
      const isAtStep = top !== window && steps.includes(top!) && top!.task === window.task
      const holdsWork = precious || isForm(window, leaves)
      const comesBack = !reply && !(window.task && isAtStep) && holdsWork
      const task = window.task ?? {}
      for (const source of sources) {
        source.sending--
        if (leaves) source.leaving = false
        endStay(source, comesBack, task)
      }
      // Whoever has opened another window meanwhile reads there how it ended. A question waits where it is.
      if (stack.at(-1) !== window && boxes.box.value?.passing) boxes.leave()
    }
    return reply
  }
}
