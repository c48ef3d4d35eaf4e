// Changing something on the server, from the check to the way out.
import { closeWindow, endWait, evaluate, nameOf, stack, type OpenWindow } from '@/platform/windows'
import { kinds, type Kind, type KindName } from '@/records/kinds'
import type { Confirmation } from './boxes'
import { areStored, askWith, type AskOptions, type Host } from './page'
import type { Call, ReplyEnvelope } from './request'

/** What keeps a change from being sent: a message for the user, or false when he knows already. */
type Obstacle = string | false | undefined | void

export interface Change extends AskOptions {
  check?: () => Obstacle | Promise<Obstacle>
  question?: string
  /** The question's buttons, and what the user may add to his answer. */
  answers?: Confirmation
  /** A function is asked once the user has agreed. */
  request: Call | (() => Call)
  /** What a success says, in place of the server's own words. */
  done?: string
  /** The kinds of the changed records: the other windows that show such records load again. */
  changes?: KindName[]
  /** What else is to be called, by window. */
  calls?: [window: string, call: string][]
  /** Other windows that close. */
  closes?: string[]
  /** The change is what the window was for: it closes. */
  leaves?: boolean
  /** No second tap but the end of something longer, such as an upload: it waits for the change before it. */
  inTurn?: boolean
}

/** Has the other windows that show such records load again, each once. */
function reloadWindows(names: KindName[], own: string) {
  const changed = names.map((name): Kind => kinds[name])
  const lists = new Set(changed.flatMap(({ lists = [] }) => lists))
  const details = new Set(changed.flatMap(({ page }) => (page ? nameOf(page) : [])))
  for (const list of lists) if (list !== own) evaluate(list, 'content', 'reloadData()')
  for (const detail of details) if (detail !== own) evaluate(detail, 'content', 'reload()')
}

/** Whether a text stands in a field of the window; what a list is searched for is none. */
function holdsText({ id }: OpenWindow) {
  const fields = document.querySelectorAll<HTMLInputElement>(`#window-${id} :is(input, textarea)`)
  return [...fields].some(({ type, value }) => /^text/.test(type) && value.trim())
}

export function createSend({ window, boxes, uploads }: Host) {
  const { ShowConfirmationMsg, noticeMsg, successMsg } = boxes

  async function isReady({ check, question, answers }: Change) {
    const obstacle = await check?.()
    if (obstacle) noticeMsg.ShowPromptMsg(obstacle)
    if (obstacle || obstacle === false || !(await areStored(uploads))) return false
    return !question || ShowConfirmationMsg('提示', question, answers)
  }

  async function carryOut<Data>(change: Change) {
    if (!(await isReady(change))) return
    const { request, done, changes = [], calls = [], closes = [], leaves } = change
    const call = typeof request === 'function' ? request() : request
    // Who has left may open windows of the same names before the answer comes, or before another try: those stay.
    const others = stack.filter(({ id, name }) => id < window.id && closes.includes(name))
    const reply = await askWith<Data>(boxes, call, change)
    if (!reply) return

    const word = done ?? reply.message
    if (word) successMsg.ShowPromptMsg(word)
    reloadWindows(changes, window.name)
    for (const [name, text] of calls) evaluate(name, 'content', text)
    others.forEach(closeWindow)
    if (leaves) closeWindow(window)
    return reply
  }

  let current: Promise<unknown> | undefined
  /**
   * Answers the reply, or nothing when the user has been told why there is none. A second tap does nothing until the
   * first is through. The change goes on when the user leaves: if it fails, the window comes back with what he typed.
   * Where he has typed nothing, or has only agreed to something, the message is enough.
   */
  return async function send<Data = unknown>(
    change: Change,
  ): Promise<ReplyEnvelope<Data> | undefined> {
    if (current && !change.inTurn) return
    while (current) await current.catch(() => {})
    window.sending++
    window.leaving = Boolean(change.leaves)
    const work = carryOut<Data>(change)
    current = work
    let reply: ReplyEnvelope<Data> | undefined
    try {
      reply = await work
    } finally {
      current = undefined
      window.sending--
      window.leaving = false
      endWait(window, !reply && !change.question && holdsText(window))
      // Whoever has opened another window meanwhile reads there how it ended.
      if (stack.at(-1) !== window) boxes.leave()
    }
    return reply
  }
}
