// Posting an activity record on a business record: a text, a photo, or a typed record with pictures and a place.
import { usePage } from '@/core/page'
import type { Change } from '@/core/send'
import { useUploads } from '@/parts/files/uploads'
import { platformCode } from '@/platform/device'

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

export type ActivityTarget = Pick<ActivityPost, 'operClass' | 'operId'>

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

export function useActivity() {
  const { later, send } = usePage()
  const { upload } = useUploads()

  /**
   * Posts one activity record; `posted` runs once the server has had a moment to list it, also when the answer was lost:
   * then it shows whether the record has arrived.
   */
  async function sendActivity(post: ActivityPost, posted?: () => void, inTurn = false) {
    const reply = await send({ ...posting(() => post), inTurn })
    if (posted) later(posted, 200)
    return Boolean(reply)
  }

  /** Stores a photo and posts it as a quick record. */
  async function sendPhoto(
    photo: File,
    { operClass, operId }: ActivityTarget,
    posted?: () => void,
  ) {
    const stored = await upload(photo, { precious: true })
    if (!stored) return
    const { files: attach, orgName } = stored
    const record = { recordType: 1, attachType: 1, operContent: '', attach, orgName }
    await sendActivity({ operClass, operId, ...record }, posted, true)
  }

  return { sendActivity, sendPhoto }
}
