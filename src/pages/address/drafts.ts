// The addresses of a customer or supplier that is still being created. One of them at most is the default.
import { handOver, received, type StoredRecords } from '@/core/handOff'
import { isDefault, type AddressDraft } from '@/records/address'

type Drafts = Partial<StoredRecords['AddressArr']>

/** Each window works on what it has read: another page of the app may keep those of its own record there by now. */
export const readDrafts = (): Drafts => received('AddressArr')

const others = (rows: AddressDraft[]): AddressDraft[] => rows.map(row => ({ ...row, def: 0 }))
function keep(rows: AddressDraft[], ind: number) {
  const ressList = rows.length === 1 ? [{ ...rows[0], def: '1' }] : rows // nobody marks an only one
  const drafts = { ressList, ind }
  handOver('AddressArr', drafts)
  return drafts
}

export const addDraft = ({ ressList = [], ind = 0 }: Drafts, draft: AddressDraft) =>
  keep([draft, ...(isDefault(draft) ? others(ressList) : ressList)], ressList.length ? ind : 0)

export const changeDraft = ({ ressList = [], ind = 0 }: Drafts, at: number, draft: AddressDraft) =>
  keep(
    (isDefault(draft) ? others(ressList) : ressList).with(at, draft),
    isDefault(draft) ? at : ind,
  )

/** The newest of the others takes the place of a default address. */
export function removeDraft({ ressList = [] }: Drafts, at: number) {
  const left = ressList.toSpliced(at, 1)
  const isDefaultGone = left.length > 0 && isDefault(ressList[at])
  return keep(isDefaultGone ? left.with(0, { ...left[0], def: '1' }) : left, 0)
}

/** The address that is picked becomes the default. */
export function pickDraft({ ressList = [] }: Drafts, at: number) {
  const rows = others(ressList)
  return keep(rows.with(at, { ...rows[at], def: '1' }), at)
}
