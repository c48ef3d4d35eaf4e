import { onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { whyRefused } from '@/core/ask'
import { newestOnly } from '@/core/newest'
import { msg_LoadPage, noNetwork, usePage } from '@/core/page'
import { callAjaxService, succeeded, type Call, type ReplyEnvelope } from '@/core/request'
import { onNewDay } from '@/parts/window/today'
import { statesOf } from '@/records/states'

/**
 * What is asked for a page. Without a request the list is empty. A request that needs an answer of its own first throws
 * that answer when it is a refusal, and nothing when the connection was lost.
 */
export type PageRequest = (page: number) => Call | undefined | Promise<Call | undefined>

type RowKey = string | number | null | undefined

export interface PagedListOptions<Row, Data> {
  /** How many rows a full page holds; a list that is shown whole has none. */
  size?: number
  /** The server may list a record that it has lost as null. */
  rows?: (reply: ReplyEnvelope<Data>) => (Row | null)[] | null | undefined
  /** What tells a row from the others; its `id` unless given. Rows that have none are never taken for each other. */
  key?: (row: Row) => RowKey
  /** Takes what stands beside the rows of a page: totals, counts. */
  arrived?: (reply: ReplyEnvelope<Data>, page: number) => void
  /** It is read whenever the list turns out to be empty. */
  emptyText?: string
  /** What a search is confined to, in the words of the screen that opened it: who finds nothing may look elsewhere. */
  scope?: string
  /** What is told to whoever pulls for more at the end of the list. */
  endText?: string
  /**
   * A page that is lost leaves another try in its place; "prompt" also tells of it. Rows that were only to be brought up
   * to date stay in any case, and the loss is told.
   */
  failed?: 'retry' | 'prompt'
  failedText?: string
  loading?: string
}

/** So many pages are brought up to date at once; whoever has read further finds the rest again below. */
const mostPages = 8

/** So many milliseconds a page counts as just read: a list looks ahead as soon as it stands. */
const justRead = 5000

const range = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, i) => from + i)

/** A list that the server hands out in pages: page 1 replaces the rows, later pages are added. */
export function usePagedList<Row, Data = Row[]>(
  request: PageRequest,
  options: PagedListOptions<Row, Data> = {},
) {
  const { size = Infinity, loading = msg_LoadPage } = options
  const emptyText = () => options.emptyText ?? '暂无相关数据'
  const { endText = emptyText(), scope } = options
  const nothingFound = () => (scope ? `在“${scope}”中没有找到相关数据` : emptyText())
  const { failed = 'retry', failedText = noNetwork } = options
  const { rows: rowsOf = reply => reply.data as Row[], arrived } = options
  const { key = row => (row as { id?: RowKey }).id } = options
  const { loadingMsg, noticeMsg, plainMsg } = usePage()

  const rows = shallowRef<Row[]>([])
  const state = reactive({
    /** The last page that has arrived. */
    page: 0,
    busy: false,
    /** The last page was full, so there is probably a next one. */
    more: false,
    /** The last page was not full: there is nothing to pull for. */
    complete: false,
    /** The next page was lost: the foot of the list offers another try. */
    lost: false,
    /** Counts the questions: another question is read from its top, the same one again only refreshes the list. */
    question: 0,
    shows: 'rows' as 'rows' | 'nothing' | 'retry',
    /** What stands in place of rows: that there are none, or why the server gives none. */
    text: emptyText(),
  })
  const newQuestion = newestOnly()
  onScopeDispose(newQuestion) // a list that has been left says nothing
  /** A page that fails stays the next one. */
  let next = 1
  let lastRead = 0

  /** Answers null when nobody had to be asked, and nothing when the connection was lost. */
  async function answerTo(page: number) {
    try {
      const call = await request(page)
      return call ? await callAjaxService<Data>(...call) : null
    } catch (reply) {
      return reply as ReplyEnvelope<Data> | undefined
    }
  }

  /** The list goes on below the rows that could not be brought up to date. */
  function keepRows() {
    next = state.page + 1
    state.more = !state.complete
  }

  function tellLoss(page: number, refreshes: boolean) {
    if (failed === 'prompt' || refreshes) noticeMsg.ShowPromptMsg(failedText)
    if (refreshes) return
    if (page === 1) state.shows = 'retry'
    else state.lost = true
  }

  function tellRefusal(reply: ReplyEnvelope) {
    state.text = whyRefused(reply, failedText)
    noticeMsg.ShowPromptMsg(state.text)
    if (!rows.value.length) state.shows = 'nothing'
  }

  /** A row that comes twice, since others have taken its place meanwhile, stands once: where it stood, as it is now. */
  function eachOnce(found: (Row | null)[]) {
    const present = found.filter((row): row is Row => row !== null)
    return [...new Map(present.map(row => [key(row) ?? row, row])).values()]
  }

  /** Answers whether the server has answered. */
  async function load(from: number, to = from) {
    const isNewest = newQuestion() // an answer to an older request is dropped
    const refreshes = from === 1 && rows.value.length > 0
    next = from
    const ahead = state.more // nobody has pulled for this page, so nobody is told that it is empty
    // A page that fails is not asked for again by itself.
    Object.assign(state, { busy: true, more: false, lost: false })
    // The foot of the list tells that a later page is on its way.
    const boxed = loading && from === 1
    if (boxed) loadingMsg.ShowLoadingMsg(loading)

    // Others may have taken records from the list: then the next ones have moved up into the page before.
    // Rows that nothing tells apart would stand twice.
    const isOld = Date.now() - lastRead > justRead
    const readsAgain = from > 1 && isOld && rows.value.every(row => (key(row) ?? null) !== null)
    const pages = range(readsAgain ? from - 1 : from, to)
    const asked = Date.now()
    const replies = await Promise.all(pages.map(answerTo))
    if (!isNewest()) return true
    state.busy = false
    if (boxed) loadingMsg.HideMsg()

    const isLost = replies.includes(undefined)
    const refused = replies.find(reply => reply && !succeeded(reply))
    if (refreshes && (isLost || refused)) keepRows()
    if (isLost) {
      tellLoss(from, refreshes)
      return false
    }
    if (refused) {
      tellRefusal(refused)
      return true
    }

    const found = replies.map(reply => (reply && rowsOf(reply)) || [])
    const isEmpty = from > 1 && !found.at(-1)!.length
    next = to + 1
    lastRead = asked
    if (!isEmpty) {
      state.page = to
      replies.forEach((reply, i) => {
        if (reply && pages[i] >= from) arrived?.(reply, pages[i])
      })
    }
    rows.value = eachOnce(from === 1 ? found.flat() : [...rows.value, ...found.flat()])
    state.more = found.at(-1)!.length >= size
    state.complete = !state.more
    state.text = replies[0] ? nothingFound() : emptyText() // nobody may have been asked
    state.shows = rows.value.length ? 'rows' : 'nothing'
    if (isEmpty && !ahead) plainMsg.ShowPromptMsg(endText)
    return true
  }

  return {
    rows,
    state,
    paged: size !== Infinity,
    keyOf(row: Row) {
      return key(row)
    },
    /** Asks another question. No row of the former one stays, whatever becomes of it. */
    search() {
      if (rows.value.length) rows.value = [] // some screens follow the rows
      state.question++
      void load(1)
    },
    /** Brings the rows up to date, as far as they have been loaded: the user stays at the same place. */
    reloadData() {
      const read = rows.value.length ? state.page : 1
      return load(1, Math.min(Math.max(1, read), mostPages))
    },
    /** Asks the same question from its first page. */
    refresh() {
      void load(1)
    },
    getNextData() {
      if (!state.busy) void load(next)
    },
  }
}

export type PagedRows<Row> = ReturnType<typeof usePagedList<Row>>

/** The list that a window shows: it loads at once, and other windows can have it load again. */
export function useWindowList<Row, Data = Row[]>(
  request: PageRequest,
  options?: PagedListOptions<Row, Data>,
) {
  const list = usePagedList<Row, Data>(request, options)
  const { keyOf, reloadData, rows, state } = list
  /** What a detail has told last of its record, until the rows have been compared with it. */
  const told = shallowRef<{ id: string; states: Record<string, string> }>()
  /** Told by a detail how things stand with a record: where a row says otherwise, the list loads again. */
  function compare(id: string, states: Record<string, string>) {
    told.value = { id, states }
  }
  // Rows that are on their way may say the same.
  watch([told, () => state.busy], () => {
    if (!told.value || state.busy) return
    const { id, states } = told.value
    told.value = undefined
    const row = rows.value.find(one => String(keyOf(one)) === id)
    const shown = Object.entries(statesOf(row ?? {}))
    if (shown.some(([field, shows]) => field in states && states[field] !== shows)) reloadData()
  })
  usePage().offer({ compare, reloadData })
  onNewDay(reloadData)
  reloadData()
  return list
}

/** Rows that nobody has to be asked for, in the shape of a list. */
export function useFixedList<Row>(known: Row[]): PagedRows<Row> {
  const list = usePagedList<Row>(() => undefined)
  list.rows.value = known
  return list
}
