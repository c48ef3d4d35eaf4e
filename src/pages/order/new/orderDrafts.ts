// The drafts of new orders, which wait on the phone: whatever happens to it, nothing that has been typed is lost.
import { effect } from 'vue'
import type { Written } from '@/core/host'
import { getLocVal, setLocVal } from '@/platform/store'
import type { ChosenPriceList } from '@/records/catalog'
import { dayToCome } from '../form/orderHead'
import type { OrderForm } from '../form/orderLines'

export interface DraftedOrder extends OrderForm, Written {
  /** Where its draft waits. */
  draftKey: string
  priceList?: ChosenPriceList
}

const draftOf = ({ head, lines, orderBizType, priceList, tryKey }: DraftedOrder) =>
  JSON.stringify({ head, lines, orderBizType, priceList, tryKey })
export const keepDraft = (order: DraftedOrder) => setLocVal(order.draftKey, draftOf(order))

/** By their keys, the drafts that lack the latest changes. */
const unwritten = new Map<string, () => string>()
let pause: ReturnType<typeof setTimeout>

export function writeDrafts() {
  for (const [key, read] of unwritten) setLocVal(key, read())
  unwritten.clear()
}
// The phone may end an app that is out of sight.
document.addEventListener('visibilitychange', writeDrafts)
addEventListener('pagehide', writeDrafts)

/** Writes the draft whenever the typing pauses: at every key, a long order would hold it up. */
export function followDraft(order: DraftedOrder) {
  // What is read here is followed. A watcher would read it all again at every key.
  const read = effect(() => draftOf(order), {
    scheduler() {
      unwritten.set(order.draftKey, read)
      clearTimeout(pause)
      pause = setTimeout(writeDrafts, 400)
    },
  })
}

export function dropDraft({ draftKey }: DraftedOrder) {
  unwritten.delete(draftKey)
  setLocVal(draftKey, '')
}

/** Answers whether there was a draft. */
export function takeDraft(order: DraftedOrder) {
  const { head, ...others }: Partial<DraftedOrder> = JSON.parse(getLocVal(order.draftKey) || '{}')
  if (!head) return false
  Object.assign(order.head, head, { deliveryTime: dayToCome(head.deliveryTime) })
  Object.assign(order, others)
  return true
}
