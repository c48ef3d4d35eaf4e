import { shallowRef } from 'vue'
import { newestOnly } from '@/core/newest'
import { usePage } from '@/core/page'
import type { Call } from '@/core/request'

/** What has become of a question; "failed" once the user has been told why there are no figures. */
export type Figures<Data> =
  { state: 'loading' | 'nothing' | 'failed' } | { state: 'known'; data: Data }

/** The server may list a row that it has lost as null. */
const withoutGaps = <Data>(data: Data) =>
  (Array.isArray(data) ? data.filter(row => row !== null) : data) as Data
const isEmpty = (data: unknown) => !data || (Array.isArray(data) && !data.length)

/**
 * Figures that the server sums up for a filter. Those of another filter go before the new ones are asked for, and a late
 * answer is dropped.
 */
export function useFigures<Data>(request: () => Call) {
  const { ask } = usePage()
  const figures = shallowRef<Figures<Data>>({ state: 'nothing' })
  const newQuestion = newestOnly()

  /** The figures for the same filter stand until they have been brought up to date. */
  async function load(refreshes = false) {
    const isNewest = newQuestion()
    const keeps = refreshes && figures.value.state === 'known'
    if (!keeps) figures.value = { state: 'loading' }
    const reply = await ask<Data | null>(request(), {
      loading: '',
      isReplaced: () => !isNewest(),
    })
    if (!reply) {
      if (!keeps) figures.value = { state: 'failed' }
      return
    }
    const data = withoutGaps(reply.data)
    figures.value = isEmpty(data) ? { state: 'nothing' } : { state: 'known', data: data! }
  }
  return { figures, load }
}
