import type { PictureRules } from '@/parts/files/uploads'
import type { AttachRecord } from '@/records/attach'

export const pictureRules: PictureRules = { kinds: ['png', 'jpg'], named: 'png或者jpg', most: 1 }

/** What the server takes of an address: the path behind its host. */
export const pathOf = ({ attach }: Pick<AttachRecord, 'attach'>) =>
  attach.replace(/^https?:\/\/[^/]+/i, '')

/** A product lists its pictures by their addresses alone. */
export const picturesOf = ({ imgUrls }: { imgUrls?: string[] | null }) =>
  (imgUrls ?? []).map((attach): AttachRecord => {
    return { id: pathOf({ attach }), orgName: '', attach, attachExt: 'jpg' }
  })
