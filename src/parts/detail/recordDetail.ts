// What a record's detail screen works on: the record, the user's role in its team, and its feed.
import { computed, ref } from 'vue'
import type { Key } from '@/core/handOff'
import { usePage } from '@/core/page'
import { isOutOfReach, isOutOfSight, type Call } from '@/core/request'
import { TeamRole, useTeamRole } from '@/core/rights'
import { whenSeenAgain } from '@/core/seenAgain'
import { useFeed, type FeedSource } from '@/parts/feed/feed'
import { useLoaded } from '@/parts/window/loaded'
import { onNewDay } from '@/parts/window/today'
import { statesOf } from '@/records/states'
import type { AttachRecord } from '@/records/attach'
import { kinds, type Kind, type KindName } from '@/records/kinds'

export interface DetailSource<Row> {
  kind: KindName
  request: (id: string) => Call
  /** The kind under which the record's team is kept; a record without one has no team. */
  team?: KindName
  /** The record is shown once the user's role in the team is known. */
  waitsForRole?: boolean
  /** The activities of the record; they are kept under its own kind unless they say otherwise. */
  feed?: Omit<FeedSource, 'operId' | 'operClass'> & { operClass?: string }
  failed?: string
  /** What the server says of a deleted record. */
  whyGone?: (row: Row) => string | false | undefined
  /** The detail closes when its record is gone; otherwise it stays, and says why there is nothing to show. */
  leaves?: boolean
  arrived?: (row: Row) => void
  /** Whether others are to decide about the record. Nobody tells the one on screen: it loads again when it is seen again. */
  waits?: (row: Row) => boolean
}

/** A label, its value, and a button that stands beside it; without a text of its own, the value is the button. */
export type DetailRow = [
  label: string,
  value: unknown,
  button?: { text?: string; run: () => void } | false,
]
export interface DetailSection {
  title?: string
  rows?: (DetailRow | false)[]
  files?: AttachRecord[]
}

/** What is left of a list whose entries stand behind conditions. */
export const present = <Entry>(entries: Entry[]) =>
  entries.filter((entry): entry is Exclude<Entry, false> => entry !== false)

interface Deletable {
  delFlag?: string | number
  delFlagName?: string
}
const whyDeleted = (row: Deletable) =>
  String(row.delFlag) === '1' && (row.delFlagName || '该数据已删除')

export function useRecordDetail<Row extends object>(source: DetailSource<Row>) {
  const { kind, team, failed, whyGone = whyDeleted, leaves = true, arrived } = source
  const { waitsForRole = false } = source
  const { start, field, code, lists = [] }: Kind = kinds[kind]
  const { callText, closeWin, later, noticeMsg, offer, startFrom, ueppScript } = usePage()
  const isTeamUserRight = useTeamRole()
  const started = startFrom(start as Key) as string | Record<string, unknown>
  const id = String(typeof started === 'string' ? started : started[field!])
  /** Unknown until the server has answered. */
  const role = ref<TeamRole>()
  const roleLost = ref(false)
  const waits = computed(() => waitsForRole && role.value === undefined)
  const feed = source.feed && useFeed({ operClass: code, ...source.feed, operId: id })

  /** The lists below may still show a record that is gone. */
  function reloadLists() {
    for (const list of lists) ueppScript(list, 'reloadData()')
  }
  const loaded = useLoaded<Row>(() => source.request(id), {
    failed,
    whyGone,
    gone(reason) {
      reloadLists()
      if (!leaves) return
      noticeMsg.ShowPromptMsg(reason)
      closeWin()
    },
    refused(refusal) {
      reloadLists()
      if (leaves && isOutOfSight(refusal)) closeWin()
      if (!leaves && isOutOfReach(refusal)) loaded.record.value = undefined
    },
  })

  async function load(loading?: string) {
    const row = await loaded.load(loading)
    if (!row) return
    arrived?.(row)
    // Others may have decided about the record since the lists below were read.
    for (const list of lists) ueppScript(list, callText('compare', id, statesOf(row)))
    return row
  }
  async function loadRole(row: Promise<unknown>) {
    if (!team) return
    // A record that waits for the role isn't there without it.
    const shownRow = waits.value ? Promise.resolve() : row
    const answer = await isTeamUserRight(team, id, shownRow)
    roleLost.value = answer === undefined
    role.value = answer ?? role.value
  }
  const record = computed(() => (waits.value ? undefined : loaded.record.value))
  const lost = computed(() => loaded.lost.value || (waits.value && roleLost.value))

  /** Everything at once, side by side. */
  function reload(loading?: string) {
    void loadRole(load(loading))
    void feed?.load()
  }
  reload()
  offer({ reload: () => reload() })
  const waitsForOthers = () => Boolean(loaded.record.value && source.waits?.(loaded.record.value))
  whenSeenAgain(() => {
    if (waitsForOthers()) reload('')
  })
  onNewDay(() => {
    if (!waitsForOthers()) reload()
  })

  return {
    ...loaded,
    record,
    lost,
    kind,
    id,
    team,
    role,
    feed,
    load,
    reload,
    /** After a refusal: others may have changed the record meanwhile, or decided about it. */
    reloadSoon: () => later(() => reload(''), 1000),
    /** Takes over what an action has changed, without asking for the record again. */
    patch(change: Partial<Row>) {
      if (loaded.record.value) Object.assign(loaded.record.value, change)
    },
  }
}

export type RecordDetail<Row extends object> = ReturnType<typeof useRecordDetail<Row>>
