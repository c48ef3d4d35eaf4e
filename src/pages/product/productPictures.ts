import type { PictureRules } from '@/parts/files/uploads'
import type { AttachRecord } from '@/records/attach'

export const pictureRules: PictureRules = { kinds: ['png', 'jpg'], named: 'png或者jpg', most: 1 }

/** A product lists its pictures by their addresses alone. */
export const picturesOf = ({ imgUrls }: { imgUrls?: string[] | null }) =>
  (imgUrls ?? []).map((attach): AttachRecord => {
    return { id: attach, orgName: '', attach, attachExt: 'jpg' }
  })

/** What the server takes of an address: the path behind its host. */
export const pathOf = ({ attach }: AttachRecord) => attach.replace(/^https?:\/\/[^/]+/i, '')
