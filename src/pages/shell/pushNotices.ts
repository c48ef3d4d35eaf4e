import { received } from '@/core/handOff'
import { openRecord } from '@/core/openRecord'
import { alert } from '@/platform/alerts'
import { isAndroid } from '@/platform/device'

interface PushPayload {
  customBody?: { pushKey: string; pushValue: string }[]
  /** The words on Android. */
  title?: string
  alert?: string
  /** The words elsewhere. */
  aps?: { alert?: { title: string; body: string } }
}

/** Opens the trial-mold application that a notice names, or shows its words. */
export function showNotice(payload: string) {
  let notice: PushPayload | null
  try {
    notice = JSON.parse(payload || '{}')
  } catch {
    return
  }
  const application = notice?.customBody?.findLast(({ pushKey }) => pushKey === 'tmaId')?.pushValue
  if (application && received('noLoginTime')) return openRecord('V', application)
  const words = isAndroid ? { title: notice?.title, body: notice?.alert } : notice?.aps?.alert
  if (words) alert(words.body ?? '', words.title)
}
