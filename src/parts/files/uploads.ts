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
  /** The file may exist nowhere else: another try is offered. */
  precious?: boolean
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

/** Answers where the file has been stored, or why it has not. */
async function store(chosen: File, rules: UploadRules): Promise<UploadedFile | string> {
  const { kind = 'A', id = 0, failed = '上传失败', progress = showProgress, problem } = rules
  const user = received('userCode')
  progress(0)
  try {
    const file = await shrink(chosen)
    const obstacle = problem?.(file)
    if (obstacle) return obstacle
    const key = received('userSessionID')
    const answer = await uploadFile(uploadAddress(kind, id, key), file, progress)
    renewSession(key, answer.sessionKey)
    const reply = answer.reply as ReplyEnvelope<UploadedFile>
    if (Number(reply.status) === 401) {
      closeToast()
      await nextSession(user, key)
      return await store(chosen, rules)
    }
    if (succeeded(reply) && reply.data) return reply.data
    return [failed, refusal(reply)].filter(Boolean).join('：')
  } catch {
    return failed
  }
}

const endingOf = (name: string) => name.split('.').at(-1)!.toLowerCase()

export function useUploads() {
  const { holdFor, noticeMsg, ShowConfirmationMsg } = usePage()

  /** Stores a file and answers where, or tells the user that it failed. */
  async function upload(file: File, rules: UploadRules = {}): Promise<UploadedFile | undefined> {
    const stored = await store(file, rules)
    closeToast()
    if (typeof stored !== 'string') return stored
    const again = rules.precious && (await ShowConfirmationMsg(stored, '是否重新上传？'))
    if (again) return upload(file, rules)
    if (again === undefined) noticeMsg.ShowPromptMsg(stored)
  }

  /** A picture for a record's files, of the kinds and the size that the record takes. */
  function uploadImg(
    picture: File,
    { kinds = ['png', 'jpg', 'jpeg'], named = kinds.join('、'), most = 5 }: PictureRules = {},
  ) {
    return upload(picture, {
      failed: '选择失败',
      problem({ name, size }) {
        if (!kinds.includes(endingOf(name))) return `请选择格式为${named}的图片！`
        if (size > most * 1024 * 1024) return `请选择大小小于${most}M的图片！`
      },
    })
  }

  /** Adds a picture to a form. What is sent of the form waits until it has been taken over. */
  function addImg(picture: File, take: (stored: UploadedFile) => void, rules?: PictureRules) {
    async function store() {
      const stored = await uploadImg(picture, rules)
      if (stored) take(stored)
      return Boolean(stored)
    }
    holdFor(store())
  }

  return { upload, uploadImg, addImg }
}
