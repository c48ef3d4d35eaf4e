// The activity feed of a record: loading it, grouping it by day, reading the links in its texts, deleting own entries.
import { computed, ref, shallowRef } from 'vue'
import { formatDateTime } from '@/core/format'
import { received } from '@/core/handOff'
import { feedKinds } from '@/core/openRecord'
import { newestOnly } from '@/core/newest'
import { usePage } from '@/core/page'
import { isMe } from '@/core/rights'
import { useFiles } from '@/parts/files/files'
import { platformCode } from '@/platform/device'
import type { ActivityRecord } from '@/records/activity'
import { useQuickRecords } from './activity'

export interface FeedSource {
  /** The letter of the kind that the record's activities are kept under. */
  operClass: string
  operId: string
  failed?: string
  deleteFailed?: string
  /** The kinds of records that links open. */
  kinds?: string
  /** The links of the system's own records lead somewhere too. */
  systemLinks?: boolean
  /** The texts are shown as the server has shaped them. */
  shaped?: boolean
  /** The phone's system, by the number that the feed of this kind knows it by. */
  platform?: number
  /** What a tap on a picture does; it opens full screen unless given. */
  openPicture?: (address: string, name: string) => void
}

/** What an activity did, after the name of who did it. */
export function deed({ recordType, recordTypeTxt }: ActivityRecord) {
  switch (Number(recordType)) {
    case 1:
    case 4:
      return `发布了${recordTypeTxt ?? ''}`
    case 2:
      return `${recordTypeTxt ?? ''}拜访了客户`
    case 3:
      return recordTypeTxt
    default:
      return ''
  }
}

const isFollowUp = ({ recordType }: ActivityRecord) => Number(recordType) !== 0
/** Whether the user has written it: what the system has written for them is nobody's to delete. */
export const isOwn = (record: ActivityRecord) => isMe(record.creator) && isFollowUp(record)

export interface FeedLink {
  text: string
  type: string
  id: string
  operType: string
}

/** An element without others in it. */
const elements = /<(\w+)\s([^<>]*)>([^<]*)<\/\1>/g
/**
 * A name starts after a blank, so that a long text without blanks is looked through once only. No lookbehind: older iPhones
 * refuse the whole file for one.
 */
const attributes = /(?:^|\s)([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g

function readAttributes(text: string) {
  const found = [...text.matchAll(attributes)]
  return Object.fromEntries(
    found.map(([, name, double, single]) => [name.toLowerCase(), double ?? single]),
  )
}

/** The pieces of a feed text: plain text, and links to other records. Any other markup is text like the rest. */
export function readPieces(text: string) {
  const pieces: (string | FeedLink)[] = []
  let read = 0
  for (const { 0: element, 2: inTag, 3: inside, index } of text.matchAll(elements)) {
    const { class: names = '', type = '', id = '', opertype: operType = '' } = readAttributes(inTag)
    if (!names.split(/\s+/).includes('checkThis')) continue
    pieces.push(text.slice(read, index), { text: inside, type, id, operType })
    read = index + element.length
  }
  return [...pieces, text.slice(read)].filter(Boolean)
}

/** The records of one day; a long day goes on in further pieces. */
export interface FeedDay {
  key: string
  showTime: string
  continued: boolean
  rows: ActivityRecord[]
}

export function groupByDay<Row extends { createTime: number }>(rows: Row[]) {
  const days = new Map<string, Row[]>()
  for (const row of rows) {
    const day = formatDateTime(row.createTime, true)
    const others = days.get(day)
    if (others) others.push(row)
    else days.set(day, [row])
  }
  const thisYear = formatDateTime(Date.now()).slice(0, 5)
  return [...days].map(([day, rows]) => ({ day, showTime: day.replace(thisYear, ''), rows }))
}

const pieceSize = 20
/** In pieces, what stands already isn't drawn again when more is shown. */
function inPieces(all: ActivityRecord[]) {
  const pieces: FeedDay[] = []
  for (const { day, showTime, rows } of groupByDay(all)) {
    for (let from = 0; from < rows.length; from += pieceSize) {
      const piece = rows.slice(from, from + pieceSize)
      pieces.push({ key: `${day} ${from}`, showTime, continued: from > 0, rows: piece })
    }
  }
  return pieces
}

export function useFeed(source: FeedSource) {
  const { operClass, operId, kinds = feedKinds, shaped = false, platform = platformCode } = source
  const { failed = '获取跟进记录失败，请重试！', deleteFailed = '删除跟进记录失败，请重试' } =
    source
  const { ask, later, openRecord, send } = usePage()
  const { openPicture } = useFiles()
  const rows = shallowRef<ActivityRecord[]>()
  const pieces = computed(() => rows.value && inPieces(rows.value))
  /** The feed comes whole and is drawn as far as the user has moved. */
  const drawn = ref(12)
  const busy = ref(false)
  /** Outlives its own deletion: the details go on showing when something last happened. */
  const newest = shallowRef<ActivityRecord>()
  /** What the system has written, such as an approval, follows nothing up. */
  const newestFollowUp = shallowRef<ActivityRecord>()
  const newQuestion = newestOnly()

  async function load() {
    const isNewest = newQuestion()
    busy.value = true
    const creator = Number(received('userId'))
    const query = { creator, operClass, operId, platform }
    const reply = await ask<ActivityRecord[]>(['POST', 'DynamicNote/GetList/10000/1', query], {
      loading: '',
      // A first try that is lost leaves another one in place of the feed.
      failed: rows.value ? failed : '',
    })
    if (!isNewest()) return
    busy.value = false
    if (!reply) return
    rows.value = (reply.data ?? []).filter(Boolean) // a lost record is listed as null
    newest.value = rows.value[0] ?? newest.value
    newestFollowUp.value = rows.value.find(isFollowUp) ?? newestFollowUp.value
  }

  const leads = ({ type, operType }: FeedLink) =>
    (operType !== '7' || Boolean(source.systemLinks)) && kinds.includes(type)
  const openLink = ({ type, id }: FeedLink) => openRecord(type, id, kinds)

  async function remove({ id }: ActivityRecord) {
    const done = await send({
      question: '确定删除该条动态记录吗？',
      request: ['POST', 'DynamicNote/Del', { nId: id }],
      loading: '删除中',
      failed: deleteFailed,
      changes: ['DynamicNote'],
    })
    if (done) later(load, 200)
  }

  return {
    operClass,
    operId,
    shaped,
    failed,
    busy,
    newest,
    newestFollowUp,
    load,
    leads,
    openLink,
    isOwn,
    remove,
    days: computed(() => pieces.value?.slice(0, drawn.value)),
    more: computed(() => drawn.value < (pieces.value?.length ?? 0)),
    drawMore() {
      drawn.value += 12
    },
    openPicture: source.openPicture ?? ((address: string) => openPicture([address])),
    ...useQuickRecords({ operClass, operId, rows, load }),
  }
}

export type Feed = ReturnType<typeof useFeed>
