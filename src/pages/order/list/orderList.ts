import { computed, ref } from 'vue'
import { newestOnly } from '@/core/newest'
import { callAjaxService, path, succeeded } from '@/core/request'
import { useWindowList } from '@/parts/list/pagedList'
import type { CurrencyTotal } from '@/records/order'
import type { DropDownEntry } from '@/records/scope'

/** The titles of the scopes end with the number of their records. */
const withoutCount = (title: string) => title.replace(/\(\d+\)$/, '')

/** The orders or pre-orders of a window, with the scopes that they are offered in and their totals. */
export function useOrderList<Row>(
  kind: 'order' | 'preOrder',
  conditions: () => object,
  /** What the rows and their totals are asked for beside the conditions. */
  beside: object = {},
) {
  const scope = ref('All')
  const scopes = ref<DropDownEntry[]>([])
  /** A scope without any records isn't offered, but keeps its title. */
  const title = ref('全部订单')
  const sums = ref<CurrencyTotal[]>([])
  const listed = () => ({ type: scope.value, ...beside, ...conditions() })
  const newQuestion = newestOnly()
  let isNewest = newQuestion()

  /** Nobody is told of a figure that doesn't arrive: its place stays empty. */
  async function ask<Data>(figure: string, query: object, show: (data: Data) => void) {
    const isAsked = isNewest
    const reply = await callAjaxService<Data | null>('POST', path`${kind}/${figure}`, query)
    if (isAsked() && reply && succeeded(reply) && reply.data) show(reply.data)
  }
  /** Figures that stand, or are still on their way, are those of earlier rows. */
  function forgetFigures() {
    isNewest = newQuestion()
    sums.value = []
  }
  function addUp() {
    forgetFigures()
    void ask<CurrencyTotal[]>('queryAmount', listed(), totals => {
      sums.value = totals
    })
    void ask<Record<string, string>>('count', conditions(), texts => {
      scopes.value = Object.entries(texts).map(([id, content]) => ({ id, content }))
      title.value = texts[scope.value] ?? `${withoutCount(title.value)}(0)`
    })
  }

  const orders = useWindowList<Row>(page => ['POST', path`${kind}/list/${page}/10`, listed()], {
    size: 10,
    failed: 'prompt',
    // The figures cover every order, so the rows don't wait for them.
    arrived(_, page) {
      if (page === 1) addUp()
    },
  })
  /** Where no rows stand, nothing adds up. */
  const totals = computed(() => (orders.rows.value.length ? sums.value : []))
  /** Whoever opens a figure that was lost has it asked for again. */
  function askAgain() {
    const isLost = !sums.value.length || !scopes.value.length
    if (orders.rows.value.length && isLost) addUp()
  }
  /** Until the new rows are there, the titles count none. */
  function search() {
    forgetFigures()
    title.value = withoutCount(title.value)
    scopes.value = scopes.value.map(({ id, content }) => ({ id, content: withoutCount(content) }))
    orders.search()
  }
  return { ...orders, search, scope, scopes, title, totals, askAgain }
}

export type OrderList<Row> = ReturnType<typeof useOrderList<Row>>
