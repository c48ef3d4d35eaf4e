// The photos of a new activity record: they are stored one after another while the user goes on writing.
import { onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { usePage } from '@/core/page'
import { useUploads } from '@/parts/files/uploads'
import type { UploadedFile } from '@/records/attach'

interface Photo {
  file: File
  /** Where the phone itself shows it from. */
  address: string
  /** How much of it has been sent. */
  percent: number
  stored?: UploadedFile
  /** Could not be stored: it is tried again with the record. */
  failed: boolean
}

/** What is to be said of a photo that has not been stored. */
export function stateOf({ percent, stored, failed }: Photo) {
  if (stored) return ''
  return failed ? '上传失败' : `上传中${percent}%`
}

const most = 9
export const tooMany = `最多上传${most}张图片！`

export function useNewPhotos(kind: string | number) {
  const { holdFor, noticeMsg, touch } = usePage()
  const { upload } = useUploads()
  const photos = shallowRef<Photo[]>([])
  let last = Promise.resolve(true)

  async function store(photo: Photo) {
    const isWanted = () => photos.value.includes(photo)
    const progress = (percent: number) => {
      photo.percent = percent
    }
    if (isWanted()) photo.stored = (await upload(photo.file, { kind, progress })) || undefined
    photo.failed = !photo.stored
    return !photo.failed || !isWanted()
  }
  function enqueue(photo: Photo) {
    photo.failed = false
    last = last.then(() => store(photo))
    holdFor(last)
  }

  function add(file: File) {
    if (photos.value.length === most) return noticeMsg.ShowPromptMsg(tooMany)
    const photo = shallowReactive<Photo>({
      file,
      address: URL.createObjectURL(file),
      percent: 0,
      failed: false,
    })
    photos.value = [...photos.value, photo]
    touch()
    enqueue(photo)
  }
  function take(out: Photo[]) {
    photos.value = photos.value.filter(photo => !out.includes(photo))
    for (const { address } of out) URL.revokeObjectURL(address)
  }
  onScopeDispose(() => take(photos.value))

  return {
    photos,
    add,
    remove: (index: number) => take([photos.value[index]]),
    /** Another try for those that could not be stored. */
    retry: () => photos.value.filter(({ failed }) => failed).forEach(enqueue),
    /** What the record says of its photos. */
    attachment() {
      const stored = photos.value.flatMap(photo => photo.stored ?? [])
      return {
        attachType: stored.length ? 1 : 0,
        attach: stored.map(({ files }) => files).join(''),
        orgName: stored.map(({ orgName }) => orgName).join(''),
      }
    },
  }
}
