import { reactive, shallowRef } from 'vue'
import { noNetwork, usePage } from './page'
import { callAjaxService, refusal, succeeded, type ReplyEnvelope } from './request'

export type Call = [method: string, path: string, body?: object | string]
export type PageRequest = (page: number) => Call | undefined | Promise<Call | undefined>

export interface PagedListOptions<Row, Data> {
  /** How many rows a full page holds; a list that is shown whole has none. */
  size?: number
  rows?: (reply: ReplyEnvelope<Data>) => Row[] | null | undefined
  emptyText?: string
  /** A first page that is lost shows the retry block; "keep" does so only where no rows stand, and "prompt" tells instead. */
  failed?: 'retry' | 'keep' | 'prompt'
  failedText?: string
  /** A refusal is told in the server's words, or counts as an empty list. */
  refused?: 'prompt' | 'empty'
  /** An empty list stays blank: the no-data block tells of a refusal. */
  blank?: boolean
  loading?: string
}

/**
 * A list that the server hands out in pages: page 1 replaces the rows, later pages are added.
 * A request that is not there (undefined) leaves the list empty without asking. One that needs an answer of its own first
 * throws that answer when it is a refusal, and nothing when the connection was lost.
 */
export function usePagedList<Row, Data = Row[]>(
  request: PageRequest,
  {
    size = Infinity,
    rows: rowsOf = reply => reply.data as Row[],
    emptyText = '暂无相关数据',
    failed = 'retry',
    failedText = noNetwork,
    refused = 'prompt',
    blank = false,
    loading = '数据加载中...',
  }: PagedListOptions<Row, Data> = {},
) {
  const { box, loadingMsg, noticeMsg, plainMsg } = usePage()
  const rows = shallowRef<Row[]>([])
  const state = reactive({
    page: 0,
    /** What was asked for page 1: the same question again only refreshes the list. */
    question: '',
    busy: false,
    /** The last page was full, so there is probably a next one. */
    more: false,
    /** The next page was lost: the foot of the list offers another try. */
    lost: false,
    shows: 'rows' as 'rows' | 'nothing' | 'retry',
    /** What stands in place of rows: that there are none, or why the server gives none. */
    text: emptyText,
  })
  let newest = 0
  /** A page that fails stays the next one, also page 1 of other rows than those that stand. */
  let next = 1

  async function load(page: number) {
    const ticket = ++newest // an answer to an older request is dropped
    next = page
    state.busy = true
    const ahead = state.more // nobody has pulled for this page, so nobody is told that it is empty
    state.more = false // a page that fails is not asked for again by itself
    state.lost = false
    // The foot of the list tells that a later page is on its way. A prompt that stands, such as a success, stays readable.
    const boxed = loading && page === 1 && !box.value?.passing
    if (boxed) loadingMsg.ShowLoadingMsg(loading)
    /** Ends the request, unless a newer one is under way. */
    const arrived = () => {
      if (ticket !== newest) return false
      state.busy = false
      if (boxed) loadingMsg.HideMsg()
      return true
    }
    function answered(reply: ReplyEnvelope<Data>) {
      if (!arrived()) return
      if (!succeeded(reply) && refused === 'prompt') {
        const problem = refusal(reply) || failedText
        noticeMsg.ShowPromptMsg(problem)
        if (!rows.value.length) Object.assign(state, { shows: 'nothing', text: problem })
        return
      }
      const answer = succeeded(reply) && rowsOf(reply)
      const found = Array.isArray(answer) ? answer : []
      state.text = emptyText
      if (succeeded(reply)) {
        state.page = page
        next = page + 1
        if (page === 1) state.question = JSON.stringify(call)
      }
      state.more = found.length >= size
      rows.value = page === 1 ? found : rows.value.concat(found)
      state.shows = rows.value.length || (blank && succeeded(reply)) ? 'rows' : 'nothing'
      if (page > 1 && !found.length && !ahead) plainMsg.ShowPromptMsg(emptyText)
    }
    function lost() {
      if (!arrived()) return
      if (failed === 'prompt') noticeMsg.ShowPromptMsg(failedText)
      else if (page === 1 && (failed === 'retry' || !rows.value.length)) state.shows = 'retry'
      else state.lost = true
    }

    let call: Call | undefined
    try {
      call = await request(page)
    } catch (reply) {
      return reply ? answered(reply as ReplyEnvelope<Data>) : lost()
    }
    if (ticket !== newest) return
    if (!call) {
      arrived()
      rows.value = []
      Object.assign(state, { shows: 'nothing', text: emptyText })
      return
    }
    const [method, path, body = ''] = call
    const reply = await callAjaxService<Data>(method, path, body)
    if (reply) answered(reply)
    else lost()
  }

  const reloadData = () => {
    void load(1)
  }
  const getNextData = () => {
    if (!state.busy) void load(next)
  }
  return { rows, state, paged: size !== Infinity, reloadData, getNextData }
}

export type PagedRows<Row> = ReturnType<typeof usePagedList<Row>>
