// Who has the most customers or visits, in pages.
import { computed } from 'vue'
import type { Call } from '@/core/request'
import { usePagedList } from '@/parts/list/pagedList'
import type { PersonCount } from '@/records/customerFigures'
import type { Figures } from '../figures'

/**
 * Shown for an empty list and compared again in `figures`, so both uses have to share this
 * constant.
 */
const none = '暂无数据~'

export function useRanking(request: (page: number) => Call) {
  const list = usePagedList<PersonCount>(request, {
    size: 10,
    key: ({ ownerId }) => ownerId,
    emptyText: none,
    endText: '暂无相关数据',
    failed: 'prompt',
    loading: '',
  })
  const { rows, state } = list
  return {
    ...list,
    figures: computed((): Figures<PersonCount[]> => {
      // Rows come before the busy state, so those already there stay visible while more are
      // loading.
      if (rows.value.length) return { state: 'known', data: rows.value }
      if (state.busy) return { state: 'loading' }
      // Only the empty text means that nobody is ranked; another text counts as a failure.
      return { state: state.shows === 'nothing' && state.text === none ? 'nothing' : 'failed' }
    }),
    load(refreshes = false) {
      if (refreshes) void list.reloadData()
      else list.search()
    },
  }
}
