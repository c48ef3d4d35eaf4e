// Posting an activity record on a business record: a text, a photo, or a typed record with pictures and a place.
import { isIOS } from '@/platform/device'
import { usePage } from './page'
import { useUploads } from './uploads'

export interface ActivityPost {
  /** 1 quick record, 2 phone call, 3 visit, 4 follow-up. */
  recordType: number | string
  /** 0 nothing attached, 1 a picture, 2 a document. */
  attachType: number
  operContent: string
  /** The kind of the record that the activity belongs to, and its id. */
  operClass: number | string
  operId: number | string
  attach?: string
  orgName?: string
  locationAddress?: string
  locationLongitude?: number | string
  locationLatitude?: number | string
}

export type ActivityTarget = Pick<ActivityPost, 'operClass' | 'operId'>

export function useActivity() {
  const { ask, later, successMsg } = usePage()
  const { upload } = useUploads()

  /** Posts one activity record; `posted` runs once the server has had a moment to list it. */
  async function sendActivity(post: ActivityPost, posted?: () => void) {
    const reply = await ask(
      'POST',
      'DynamicNote/Create',
      {
        recordType: post.recordType,
        attachType: post.attachType,
        operContent: post.operContent,
        source: isIOS ? 3 : 2,
        operClass: post.operClass,
        operId: post.operId,
        operType: 1,
        attach: post.attach ?? '',
        orgName: post.orgName ?? '',
        locationAddress: post.locationAddress ?? '',
        locationLongitude: post.locationLongitude ?? '',
        locationLatitude: post.locationLatitude ?? '',
      },
      { loading: '动态发布中' },
    )
    if (!reply) return false
    successMsg.ShowPromptMsg('发布成功！')
    if (posted) later(posted, 200)
    return true
  }

  /** Stores a photo and posts it as a quick record. */
  async function sendPhoto(photo: File | undefined, target: ActivityTarget, posted?: () => void) {
    const stored = photo && (await upload(photo))
    if (!stored) return false
    return sendActivity(
      {
        ...target,
        recordType: 1,
        attachType: 1,
        operContent: '',
        attach: stored.files,
        orgName: stored.orgName,
      },
      posted,
    )
  }

  return { sendActivity, sendPhoto }
}
