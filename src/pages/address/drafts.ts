// The addresses of a customer or supplier that is still being created. One of them at most is the default.
import { handOver, received } from '@/core/handOff'
import type { AddressDraft } from '@/records/address'

export const isDefault = ({ def }: Pick<AddressDraft, 'def'>) => Number(def) === 1

function readDrafts() {
  const { ressList = [], ind = 0 } = received('AddressArr')
  return { ressList, ind }
}

const others = (rows: AddressDraft[]): AddressDraft[] => rows.map(row => ({ ...row, def: 0 }))
const keep = (ressList: AddressDraft[], ind: number) => handOver('AddressArr', { ressList, ind })

export function addDraft(draft: AddressDraft) {
  const { ressList, ind } = readDrafts()
  keep([draft, ...(isDefault(draft) ? others(ressList) : ressList)], ressList.length ? ind : 0)
}

export function changeDraft(at: number, draft: AddressDraft) {
  const { ressList, ind } = readDrafts()
  keep(
    (isDefault(draft) ? others(ressList) : ressList).with(at, draft),
    isDefault(draft) ? at : ind,
  )
}

export const removeDraft = (at: number) => keep(readDrafts().ressList.toSpliced(at, 1), 0)

/** The address that is picked becomes the default. */
export function pickDraft(at: number) {
  const rows = others(readDrafts().ressList)
  keep(rows.with(at, { ...rows[at], def: '1' }), at)
  return readDrafts()
}
