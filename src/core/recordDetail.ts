// What a record's detail screen works on: the record, the user's role in its team, and its feed.
import { ref, shallowRef } from 'vue'
import type { AttachRecord } from '@/records/attach'
import { useFeed, type FeedSource } from './feed'
import { msg_LoadPage, noNetwork, usePage } from './page'
import { refusal, type ReplyEnvelope } from './request'
import { TeamRole, useTeamRole } from './rights'

export interface RecordSource<Row> {
  /** The key that names the record to show. */
  startKey: string
  request: (id: string) => [method: string, path: string, body?: object | string]
  /** The kind under which the record's team is kept; a record without one has no team. */
  team?: string
  feed?: Omit<FeedSource, 'operId'>
  /** The list below. It and a search load again, and the detail closes, when the record has been deleted or is no longer the user's to see. */
  list?: string
  failed?: string
  /** What the server says of a deleted record. */
  deleted?: (row: Row) => string | false | undefined
  arrived?: (row: Row) => void
}

/** A label, its value, and a key that stands beside it; without a text of its own, the value is the key. */
export type DetailRow = [
  label: string,
  value: unknown,
  key?: { text?: string; run: () => void } | false,
]
export interface DetailSection {
  title?: string
  rows?: (DetailRow | false)[]
  files?: AttachRecord[]
}

/** What is left of a list whose entries stand behind conditions. */
export const offered = <Entry>(entries: Entry[]) =>
  entries.filter((entry): entry is Exclude<Entry, false> => entry !== false)

interface Deletable {
  delFlag?: string | number
  delFlagName?: string
}
const deletion = (row: Deletable) =>
  String(row.delFlag) === '1' && (row.delFlagName || '该数据已删除')

const outOfSight = 600

export function useRecordDetail<Row extends object>(source: RecordSource<Row>) {
  const { team, list, failed = noNetwork, deleted = deletion, arrived } = source
  const { ask, closeWin, startFrom, ueppScript } = usePage()
  const isTeamUserRight = useTeamRole()
  const id = startFrom(source.startKey)
  const record = shallowRef<Row>()
  /** Why there is nothing to show. */
  const problem = ref('')
  const lost = ref(false)
  const busy = ref(false)
  /** Unknown until the server has answered. */
  const role = ref<TeamRole>()
  const feed = source.feed && useFeed({ ...source.feed, operId: id })
  let asked = 0

  function leave(delay: number) {
    if (!list) return
    for (const below of ['Search', list]) ueppScript(below, 'content', 'reloadData(true)')
    void closeWin(delay)
  }

  async function load(loading = msg_LoadPage) {
    const ticket = ++asked
    busy.value = true
    let refused: ReplyEnvelope | undefined
    const [method, path, body = ''] = source.request(id)
    const reply = await ask<Row>(method, path, body, {
      loading,
      failed,
      refused: answer => {
        refused = answer
      },
    })
    if (ticket !== asked) return
    busy.value = false
    lost.value = !reply && !refused
    if (refused) {
      problem.value = refusal(refused)
      if (Number(refused.status) === outOfSight) leave(700)
    }
    if (!reply) return
    problem.value = deleted(reply.data) || ''
    record.value = problem.value ? undefined : reply.data
    if (problem.value) leave(500)
    else arrived?.(reply.data)
  }

  /** Everything at once, side by side. */
  function reload(loading?: string) {
    void load(loading)
    if (team)
      isTeamUserRight(team, id, answer => {
        role.value = answer
      })
    void feed?.load()
  }
  reload()

  /** Takes over what an action has changed, without asking for the record again. */
  const patch = (change: Partial<Row>) => {
    if (record.value) record.value = { ...record.value, ...change }
  }

  return { id, record, problem, lost, busy, role, feed, load, reload, patch }
}

export type RecordDetail<Row extends object> = ReturnType<typeof useRecordDetail<Row>>
