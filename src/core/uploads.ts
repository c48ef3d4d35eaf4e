import { closeToast, openToast } from '@/platform/alerts'
import { pickPictures, takePhoto } from '@/platform/camera'
import { channel } from '@/platform/device'
import { settings } from '@/platform/settings'
import { getLocVal } from '@/platform/store'
import { uploadFile } from '@/platform/transfers'
import type { UploadedFile } from '@/records/attach'
import { usePage } from './page'
import { path, refusal, succeeded, type ReplyEnvelope } from './request'

export interface UploadRules {
  /** The record that the file is stored under; "A" and 0 for a file that is tied to its record later. */
  kind?: string | number
  id?: string | number
  failed?: string
}

/** Where files go. The address carries the session: it is never shown or logged. */
const uploadAddress = (kind: string | number, id: string | number) =>
  `${settings.ajaxUrl}/${path`Attach/createByApp/${kind}/${id}`}?${new URLSearchParams({
    _s: getLocVal('userSessionID'),
    _v: settings.crmversion,
    _c: channel,
    _m: getLocVal('userId'),
  })}`

export const fromCamera = takePhoto
export const fromAlbum = async () => (await pickPictures())[0]

export function useUploads() {
  const { noticeMsg } = usePage()

  /** Stores a file and answers where, or tells the user that it failed. */
  async function upload(file: File, { kind = 'A', id = 0, failed = '上传失败' }: UploadRules = {}) {
    openToast('上传中0%')
    try {
      const reply = (await uploadFile(uploadAddress(kind, id), file, percent =>
        openToast(`上传中${percent}%`),
      )) as ReplyEnvelope<UploadedFile>
      if (succeeded(reply) && reply.data) return reply.data
      noticeMsg.ShowPromptMsg([failed, refusal(reply)].filter(Boolean).join('：'))
    } catch {
      noticeMsg.ShowPromptMsg(failed)
    } finally {
      closeToast()
    }
  }

  /** A picture for a record's files, of the kinds and the size that the record takes. */
  async function uploadImg(picture: File, { kinds = ['png', 'jpg', 'jpeg'], most = 5 } = {}) {
    const problem = !kinds.includes(picture.name.split('.').at(-1)!.toLowerCase())
      ? `请选择格式为${kinds.join('、')}的图片！`
      : picture.size > most * 1024 * 1024
        ? `请选择大小小于${most}M的图片！`
        : ''
    if (problem) return noticeMsg.ShowPromptMsg(problem)
    return upload(picture, { failed: '选择失败' })
  }

  return { upload, uploadImg }
}
