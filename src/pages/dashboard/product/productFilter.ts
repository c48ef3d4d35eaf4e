// What the product analyses are filtered by.
import { computed, ref, shallowReactive } from 'vue'
import { usePage } from '@/core/page'
import { anyTime, type Chip, type TimeCondition } from '@/parts/filter/filters'
import { onNewDay } from '@/parts/window/today'
import { periodName } from '../period'
import type { Lookup } from './lookups'

/** By the name of the tab. */
interface Choices {
  suppliers: Chip[]
  classes: Chip[]
  time: TimeCondition
}
type Name = keyof Choices

interface FilterOptions {
  /** In the order in which they stand. */
  tabs: Partial<Record<Name, string>>
  lookups: { suppliers: Lookup; classes?: Lookup }
  /** What keeps the choices from being applied, if anything does. */
  problem: (marked: Choices, open: Name) => string | undefined
  load: (refreshes?: boolean) => void
}

const none: Choices = { suppliers: [], classes: [], time: anyTime }

/** One 确定 applies what is marked in all panels. */
export function useProductFilter({ tabs, lookups, problem, load }: FilterOptions) {
  const { noticeMsg } = usePage()
  const applied = shallowReactive({ ...none })
  const marked = shallowReactive({ ...none })
  /** The panel that is open. */
  const shown = ref<Name>()

  onNewDay(() => {
    if (applied.time.timeType) load(true)
  })

  /** Only what counts stays marked. What has been ticked before there are any figures stays ticked. */
  function leave() {
    if (applied.time.timeType) Object.assign(marked, applied)
    shown.value = undefined
  }
  return {
    tabs,
    lookups,
    applied,
    /** What counts, by the name of its tab, unless the chart tells: where classes are chosen, it names the suppliers, too. */
    counting: computed((): Partial<Record<Name, string>> => ({
      suppliers: lookups.classes ? '' : applied.suppliers.map(({ text }) => text).join('、'),
      time: applied.time.timeType && periodName(applied.time),
    })),
    marked,
    shown,
    isMarked: (name: Name) => Boolean(name === 'time' ? marked.time.timeType : marked[name].length),

    /** Folds the open panel, or puts another one in its place: what is marked stays marked. */
    tap(name: Name) {
      shown.value = shown.value === name ? undefined : name
    },
    leave,
    clear() {
      const name = shown.value!
      Object.assign(marked, { [name]: none[name] })
      if (name !== 'time') lookups[name]!.text.value = ''
    },
    confirm() {
      if (!shown.value) return
      const wrong = problem(marked, shown.value)
      if (wrong) return noticeMsg.ShowPromptMsg(wrong)
      Object.assign(applied, marked)
      shown.value = undefined
      load()
    },

    query: () => ({
      suppIds: applied.suppliers.map(({ id }) => id),
      timeSearchType: applied.time.timeType,
      beginTime: applied.time.beginDate,
      endTime: applied.time.endDate,
    }),
  }
}
