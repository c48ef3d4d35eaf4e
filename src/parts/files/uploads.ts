import { received } from '@/core/handOff'
import { usePage } from '@/core/page'
import {
  nextSession,
  path,
  refusal,
  renewSession,
  succeeded,
  type ReplyEnvelope,
} from '@/core/request'
import { closeToast, openToast } from '@/platform/alerts'
import { pickPictures, shrink } from '@/platform/camera'
import { channel } from '@/platform/device'
import { settings } from '@/platform/settings'
import { uploadFile } from '@/platform/transfers'
import type { UploadedFile } from '@/records/attach'

export interface UploadRules {
  /** The record that the file is stored under; "A" and 0 for a file that is tied to its record later. */
  kind?: string | number
  id?: string | number
  failed?: string
  /** Shows how much has been sent; a toast does unless given. */
  progress?: (percent: number) => void
  /** How large a picture may be: it is made as small as that. */
  bytes?: number
  /** Why a file isn't taken, if so. A picture has been made small by then. */
  problem?: (file: File) => string | undefined
}

/** Which pictures a record takes. */
export interface PictureRules {
  kinds?: string[]
  /** The kinds as the user reads them. */
  named?: string
  /** In megabytes. */
  most?: number
}

/** Where files go. The address carries the session: it is never shown or logged. */
function uploadAddress(kind: string | number, id: string | number, key: string) {
  const session = new URLSearchParams({
    _s: key,
    _v: settings.crmversion,
    _c: channel,
    _m: received('userId'),
  })
  return `${settings.ajaxUrl}/${path`Attach/createByApp/${kind}/${id}`}?${session}`
}

const showProgress = (percent: number) => openToast(`上传中${percent}%`)

export const fromAlbum = async () => (await pickPictures())[0]

/** The file as it is sent, or why it isn't taken. A picture that can't be made small goes as it is. */
export async function prepare(chosen: File, { bytes, problem }: UploadRules) {
  let file = chosen
  try {
    file = await shrink(chosen, bytes)
  } catch {
    // the phone lacks memory
  }
  return problem?.(file) ?? file
}

/** Answers where the file has been stored, or why it has not. */
export async function store(file: File, rules: UploadRules): Promise<UploadedFile | string> {
  const { kind = 'A', id = 0, failed = '上传失败', progress = showProgress } = rules
  const user = received('userCode')
  progress(0)
  try {
    const key = received('userSessionID')
    const answer = await uploadFile(uploadAddress(kind, id, key), file, progress)
    renewSession(key, answer.sessionKey)
    const reply = answer.reply as ReplyEnvelope<UploadedFile>
    if (Number(reply.status) === 401) {
      closeToast()
      await nextSession(user, key)
      return await store(file, rules)
    }
    if (succeeded(reply) && reply.data) return reply.data
    return [failed, refusal(reply)].filter(Boolean).join('：')
  } catch {
    return failed
  } finally {
    closeToast()
  }
}

const endingOf = (name: string) => name.split('.').at(-1)!.toLowerCase()

/** A picture for a record's files, of the kinds and the size that the record takes. */
export const pictureOf = ({
  kinds = ['png', 'jpg', 'jpeg'],
  named = kinds.join('、'),
  most = 5,
}: PictureRules = {}): UploadRules => ({
  failed: '选择失败',
  bytes: most * 1024 * 1024,
  problem({ name, size }) {
    if (!kinds.includes(endingOf(name))) return `请选择格式为${named}的图片！`
    if (size > most * 1024 * 1024) return `请选择大小小于${most}M的图片！`
  },
})

export function useUploads() {
  const { holdFor, noticeMsg, touch } = usePage()

  /** Stores a file and answers where, or tells the user that it failed. */
  async function upload(chosen: File, rules: UploadRules = {}) {
    const file = await prepare(chosen, rules)
    const stored = typeof file === 'string' ? file : await store(file, rules)
    if (typeof stored !== 'string') return stored
    noticeMsg.ShowPromptMsg(stored)
  }

  /** Adds a picture to a form. What is sent of the form waits until it has been taken over. */
  function addImg(picture: File, take: (stored: UploadedFile) => void, rules?: PictureRules) {
    async function add() {
      const stored = await upload(picture, pictureOf(rules))
      if (stored) take(stored)
      return Boolean(stored)
    }
    touch()
    holdFor(add())
  }

  return { addImg, upload }
}
