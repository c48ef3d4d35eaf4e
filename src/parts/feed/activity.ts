// Posting an activity record on a business record: a text, a photo, or a typed record with pictures and a place.
import type { Ref } from 'vue'
import type { Written } from '@/core/host'
import { usePage } from '@/core/page'
import { isMe } from '@/core/rights'
import type { Change } from '@/core/send'
import { useSentPhotos } from '@/parts/files/sentPhotos'
import { platformCode } from '@/platform/device'
import type { ActivityRecord } from '@/records/activity'
import { useSentText } from './sentText'

export interface ActivityPost {
  /** 1 quick record, 2 phone call, 3 visit, 4 follow-up. */
  recordType: number | string
  /** 0 nothing attached, 1 a picture, 2 a document. */
  attachType: number
  operContent: string
  /** The letter of the kind of record that the activity belongs to, and its id. */
  operClass: number | string
  operId: number | string
  attach?: string
  orgName?: string
  locationAddress?: string
  locationLongitude?: number | string
  locationLatitude?: number | string
}

/** A letter that is a digit travels as a number. */
const asCode = (code: number | string) => (Number.isNaN(Number(code)) ? code : Number(code))

const nothing = {
  attach: '',
  orgName: '',
  locationAddress: '',
  locationLongitude: '',
  locationLatitude: '',
}

/** What posting a record takes. The record is made up once the files on their way have been stored. */
export const posting = (record: () => ActivityPost): Change => ({
  request() {
    const { operClass, ...fields } = record()
    const platform = { operType: 1, source: platformCode }
    const post = { ...nothing, ...fields, operClass: asCode(operClass), ...platform }
    return ['POST', 'DynamicNote/Create', post]
  },
  loading: '动态发布中',
  done: '发布成功！',
  changes: ['DynamicNote'],
})

/** What is written in a record, on a form or as a quick note. */
export const noteField = { label: '记录内容', max: 250 }

interface PostedFeed extends Pick<ActivityPost, 'operClass' | 'operId'> {
  rows: Ref<ActivityRecord[] | undefined>
  load: () => Promise<void>
}

/** What is written at the foot of a feed: quick notes, and photos that say all by themselves. */
export function useQuickRecords({ operClass, operId, rows, load }: PostedFeed) {
  const { later, send } = usePage()
  const quick = { recordType: 1, operClass, operId }
  /** The server needs a moment to list a record. */
  const moment = 200

  /** The last note without an answer, and what the feed held before it. */
  let lost: { content: string; known?: ActivityRecord['id'][] } | undefined
  /** Answers whether only the note's answer was lost. */
  async function hasArrived(content: string) {
    await load()
    if (lost?.content !== content || !lost.known) return false
    const { known } = lost
    return rows.value?.some(
      ({ creator, operContent, id }) =>
        isMe(creator) && operContent === content && !known.includes(id),
    )
  }

  /** What has arrived isn't to be sent again, only what has been typed after it. */
  async function dropArrived(content: string, written: Written) {
    if (!(await hasArrived(content))) return
    written.tryKey = undefined
    await note.change(typed => {
      if (!typed.startsWith(content)) return typed
      lost = undefined
      return typed.slice(content.length).trimStart()
    })
  }

  const note = useSentText(noteField, async (operContent, written) => {
    // The feed may have been out of reach, too, when the answer was lost.
    if (lost?.content !== operContent)
      lost = { content: operContent, known: rows.value?.map(({ id }) => id) }
    else if (await hasArrived(operContent)) {
      lost = undefined
      written.tryKey = undefined
      return true
    }
    const record = { ...quick, attachType: 0, operContent }
    const isPosted = Boolean(await send({ ...posting(() => record), creates: written }))
    if (isPosted) lost = undefined
    later(isPosted ? load : () => dropArrived(operContent, written), moment)
    return isPosted
  })

  const photos = useSentPhotos({
    change: ({ files: attach, orgName }) =>
      posting(() => ({ ...quick, attachType: 1, operContent: '', attach, orgName })),
    async hasArrived({ files }) {
      await load()
      return Boolean(rows.value?.some(({ attach }) => attach === files))
    },
  })
  async function sendPhoto(photo: File) {
    await photos.sendPhoto(photo)
    later(load, moment)
  }

  return { note, sendPhoto }
}
