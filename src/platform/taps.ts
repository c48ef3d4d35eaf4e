import { hasJustComeBack } from './windows'

/** What covers the page or a part of it: a tap that opens or closes one leaves another one under the finger. */
export const layerOf = (target: EventTarget | null) =>
  (target as Element | null)?.closest?.('[data-window], .overlay, .layer')

const doubleTap = 300 // milliseconds
const fingertip = 30 // pixels

/**
 * The second tap of a double tap is meant for what stood there before: what has just come to light doesn't get it. Nor does
 * a window that comes back by itself.
 */
export function ignoreSecondTaps() {
  let last: MouseEvent | undefined
  let lastLayer: Element | null | undefined

  function isSecond({ timeStamp, clientX, clientY }: MouseEvent) {
    if (!last || timeStamp - last.timeStamp > doubleTap) return false
    return Math.hypot(clientX - last.clientX, clientY - last.clientY) < fingertip
  }
  addEventListener(
    'click',
    event => {
      if (!event.detail) return // by a key, or by script
      const layer = layerOf(event.target)
      if (hasJustComeBack() || (isSecond(event) && layer !== lastLayer)) {
        event.stopPropagation()
        event.preventDefault()
        last = event // a whole run of taps is meant for the first
        return
      }
      last = event
      lastLayer = layer
    },
    { capture: true },
  )
}
