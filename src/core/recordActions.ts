// What the action menu of a record does: ask the user, ask the server, tell the outcome, refresh the lists below.
import { setLocVal } from '@/platform/store'
import type { HandOff } from './handOff'
import { once, usePage, type AskOptions } from './page'
import type { RecordDetail } from './recordDetail'
import { path, type ReplyEnvelope } from './request'

interface Action extends AskOptions {
  question?: string
  request: readonly [method: string, path: string, body?: object]
  /** What a success says, in place of the server's words. */
  done?: string
}

export function useActions() {
  const { ask, openWin, ShowConfirmationMsg, successMsg, ueppScript } = usePage()
  return {
    /** Answers whether it has been done. */
    async act({ question, request: [method, servicePath, body = {}], done, ...options }: Action) {
      if (question && !(await ShowConfirmationMsg('提示', question))) return false
      const reply = await ask(method, servicePath, body, options)
      if (reply) successMsg.ShowPromptMsg(done ?? reply.message)
      return Boolean(reply)
    },
    reloadLists(...windows: string[]) {
      for (const name of windows) ueppScript(name, 'content', 'reloadData()')
    },
    /** Opens a window, with what that window reads first. */
    opens:
      (
        window: string,
        page: string,
        records: Partial<HandOff> = {},
        texts: Record<string, string> = {},
      ) =>
      () => {
        for (const [key, record] of Object.entries(records)) setLocVal(key, JSON.stringify(record))
        for (const [key, text] of Object.entries(texts)) setLocVal(key, text)
        openWin(window, page)
      },
  }
}

const partnerSteps = {
  锁定: (kind: string, id: string) => ['PUT', path`${kind}/lock/${id}`],
  解锁: (kind: string, id: string) => ['PUT', path`${kind}/unLock/${id}`],
  撤回: (kind: string, id: string) => ['POST', path`${kind}/withdraw/${id}`],
  删除: (kind: string, id: string) => ['DELETE', path`${kind}/${id}`],
} as const

/** Replies that tell that somebody else has locked or unlocked the record before. */
const lockedBefore: Record<string, string | undefined> = { 601: '1', 602: '0' }

/** The state of a customer or a supplier. */
export function usePartnerActions<Row extends { locked?: string }>(
  kind: 'customer' | 'supplier',
  list: string,
  { id, feed, load, reload, patch }: RecordDetail<Row>,
) {
  const { closeWin, later, successMsg } = usePage()
  const { act, reloadLists } = useActions()
  const setLocked = (locked: string) => patch({ locked } as Partial<Row>)

  function refused({ status, message }: ReplyEnvelope) {
    const locked = lockedBefore[status]
    if (!locked) return later(() => reload(''), 1000)
    successMsg.ShowPromptMsg(message)
    setLocked(locked)
    void feed?.load()
  }

  const take = once(async (step: keyof typeof partnerSteps, question: string) => {
    const [method, servicePath] = partnerSteps[step](kind, id)
    if (!(await act({ question, request: [method, servicePath], refused }))) return
    reloadLists('Search', list)
    if (step === '删除') return closeWin(300)
    void feed?.load()
    if (step === '撤回') void load('')
    else setLocked(step === '锁定' ? '1' : '0')
  })
  return (step: keyof typeof partnerSteps, question: string) => () => take(step, question)
}
