// Opens the detail of any record by the letter of its kind, as messages, approvals and activities name it.
import { openWindow, type Address } from '@/platform/windows'
import { kindOf, kinds, type Kind } from '@/records/kinds'
import { handOver, type Key } from './handOff'

/** What the links of the activity feeds lead to. */
export const feedKinds = '024JUVWX'

/** A record of a kind that is not among the given ones stays shut. */
export function openRecord(code: string, id: string | number, codes = feedKinds) {
  const name = codes.includes(code) && kindOf(code)
  if (!name) return
  const { start, field, page }: Kind = kinds[name]
  if (!start || !page) return
  handOver(start as Key, field ? { [field]: id } : String(id))
  openWindow(page as Address)
}
