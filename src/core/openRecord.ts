// Opens the detail of any record by the letter of its kind, as messages, approvals and activities name it.
import { openWindow } from '@/platform/windows'
import { kindOf, kinds } from '@/records/kinds'
import { handOver } from './handOff'

/** What the links of the activity feeds lead to. */
export const feedKinds = '024JUVWX'

/** A record of a kind that is not among the given ones stays shut. */
export function openRecord(code: string, id: string | number, codes = feedKinds) {
  const name = codes.includes(code) && kindOf(code)
  if (!name) return
  const kind = kinds[name]
  if (!('page' in kind)) return
  const start = 'field' in kind ? { [kind.field]: id } : String(id)
  handOver(kind.start, start as string)
  openWindow(kind.page)
}
