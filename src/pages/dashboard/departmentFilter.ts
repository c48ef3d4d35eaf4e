// What the figures of a department are filtered by.
import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { usePage } from '@/core/page'
import { me } from '@/core/rights'
import { anyTime, type Chip, type TimeCondition } from '@/parts/filter/filters'
import { onNewDay } from '@/parts/window/today'
import { useDepartments, type DeptChoice, type DeptRules } from './departments'
import { periodName, periodProblem, type PeriodRules } from './period'

/** By the name of the tab. */
interface Choices<Sent, Kind> {
  dept: DeptChoice<Sent>
  time: TimeCondition
  kind: Kind
}
type Name = keyof Choices<unknown, unknown>

interface FilterOptions<Sent, Kind> {
  /** In the order in which they stand. */
  tabs: Partial<Record<Name, string>>
  dept: DeptRules<Sent>
  /** The page's own condition; the first one counts at the start. */
  kinds?: Chip<Kind>[]
  periodRules?: PeriodRules
  /** What counts at the start, and what 清除条件 leaves; this week unless given. */
  startPeriod?: TimeCondition
  clearedPeriod?: TimeCondition
  /** Runs at a 确定, whether it goes through or not. */
  confirming?: () => void
  /** Asks for the figures: at the start, when something else counts, and to bring them up to date. */
  load: (refreshes?: boolean) => void
}

const thisWeek: TimeCondition = { ...anyTime, timeType: '1' }

/** Only dates of the user's own choice are sent. */
const datesOf = ({ timeType, beginDate: beginTime, endDate: endTime }: TimeCondition) =>
  timeType === '5' ? { beginTime, endTime } : undefined

export function useDepartmentFilter<Sent, Kind extends number | string = never>({
  tabs,
  dept,
  kinds = [],
  periodRules,
  startPeriod = thisWeek,
  clearedPeriod = thisWeek,
  confirming,
  load,
}: FilterOptions<Sent, Kind>) {
  const { noticeMsg, offer } = usePage()
  const start: Choices<Sent, Kind> = {
    dept: { marked: [], sent: dept.start ?? dept.cleared },
    time: thisWeek,
    kind: kinds[0]?.id,
  }
  /** What counts, what is marked in the panels, and what 清除条件 leaves there. */
  const applied = shallowReactive({ ...start, time: startPeriod })
  const marked = shallowReactive({ ...start })
  const cleared: typeof start = {
    ...start,
    dept: { marked: [], sent: dept.cleared },
    time: clearedPeriod,
  }
  /** The last dates of the user's own choice travel on when a preset follows them. */
  const dates = shallowRef(datesOf(startPeriod))
  /** The panel that is open. */
  const shown = ref<Name>()

  const { departments, whyNone, isReady, isLost, begin } = useDepartments(([first]) => {
    if (first && dept.start === undefined) {
      applied.dept = { marked: [first], sent: dept.sentOf(first) }
      marked.dept = applied.dept
    }
    load()
  })
  void begin()
  /** Called when the records behind the figures have changed. */
  function reloadData() {
    if (isReady.value) load(true)
  }
  offer({ reloadData })
  onNewDay(reloadData)

  /** What counts, by the name of its tab. */
  const counting = computed((): Partial<Record<Name, string>> => {
    const { marked, sent } = applied.dept
    const unmarked = sent === dept.cleared ? me().deptName : dept.startName
    return {
      dept: marked.at(-1)?.name ?? unmarked,
      time: periodName(applied.time),
      kind: kinds.find(({ id }) => id === applied.kind)?.text,
    }
  })

  const take = <Of extends Name>(name: Of, to: Choices<Sent, Kind>, from: Choices<Sent, Kind>) => {
    to[name] = from[name]
  }
  /** The panels that have been open since the first of them. */
  const seen = new Set<Name>()
  /** Only what counts is still marked when they are opened again. */
  function leave() {
    for (const name of seen) take(name, marked, applied)
    seen.clear()
    shown.value = undefined
  }
  return {
    tabs,
    kinds,
    departments,
    whyNone,
    sentOf: dept.sentOf,
    applied,
    counting,
    marked,
    shown,
    isReady,
    isLost,
    begin,

    /** Another tab's panel takes the place of the open one, where what is marked stays marked. */
    tap(name: Name) {
      if (shown.value === name) return leave()
      seen.add(name)
      shown.value = name
    },
    leave,
    clear: () => take(shown.value!, marked, cleared),
    confirm() {
      const name = shown.value
      if (!name) return
      confirming?.()
      const problem = name === 'time' && periodProblem(marked.time, periodRules)
      if (problem) return noticeMsg.ShowPromptMsg(problem)
      take(name, applied, marked)
      dates.value = datesOf(applied.time) ?? dates.value
      leave()
      load()
    },

    /** The period as the figures are asked for. */
    period: computed(() => ({ timeSearchType: applied.time.timeType, ...dates.value })),
    /** As the lists behind them are: dates that don't count stay out. */
    listPeriod: computed(() => ({
      timeSearchType: applied.time.timeType,
      ...datesOf(applied.time),
    })),
  }
}
