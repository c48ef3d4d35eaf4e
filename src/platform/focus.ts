// For those who hear the screen or use its keys: what stands on top has the focus, and nothing below can be reached.
import { watch } from 'vue'
import { notices } from './alerts'
import { layerOf } from './taps'
import { stack } from './windows'

const control = 'button, a, input, textarea, select, [tabindex]'
const textField = 'textarea, input:not([type=checkbox], [type=radio])'
/** What is heard first of a layer: its name. */
const start = '[role=alertdialog], [role=dialog], [role=menu], h1'

const isLeaving = (layer: Element) => layer.matches('[class*="-leave-"]')

/** A question lies over all panels, and the newest panel over the others. */
function topLayerOf(place: HTMLElement) {
  const question = place.querySelector('[role=alertdialog]')?.closest<HTMLElement>('.layer')
  const panels = [...place.querySelectorAll<HTMLElement>('.overlay')]
  return question ?? panels.findLast(panel => !isLeaving(panel)) ?? place
}

/** Makes it able to take the focus, if it isn't. */
function focus(element: HTMLElement) {
  if (element.tabIndex < 0) element.tabIndex = -1
  element.focus({ preventScroll: true })
}

export function followFocus() {
  /** Where the user was last in each layer. */
  const places = new WeakMap<Element, HTMLElement>()
  let covered: Element[] = []

  /** An iPhone doesn't give the focus to a button that is tapped, so that a tap counts, too. */
  function remember({ target }: Event) {
    const place = (target as Element | null)?.closest?.<HTMLElement>(control)
    const layer = place && layerOf(place)
    if (layer && layer !== place) places.set(layer, place)
  }

  function cover(window: HTMLElement, layer: HTMLElement) {
    for (const part of covered) part.removeAttribute('inert')
    // A panel that hangs below the header leaves the header in reach; a message is heard in any case.
    const stays = layer.parentElement === window ? '.layer' : '.layer, header'
    const isCovered = (part: Element) => !part.contains(layer) && !part.matches(stays)
    covered = layer === window ? [] : [...window.children].filter(isCovered)
    for (const part of covered) part.setAttribute('inert', '')
  }

  function enter(layer: HTMLElement) {
    const isInside = () => {
      const { activeElement } = document
      return activeElement !== layer && layerOf(activeElement) === layer
    }
    if (isInside()) return
    const place = places.get(layer)
    // A text field itself would bring up the keyboard.
    if (place?.isConnected) focus(place.matches(textField) ? place.parentElement! : place)
    if (!isInside()) focus(layer.querySelector<HTMLElement>(start) ?? layer)
  }

  function settle() {
    const top = stack.at(-1)
    const window = document.getElementById(`window-${top?.id}`)
    if (!window) return
    const layer = topLayerOf(window)
    cover(window, layer)
    enter(notices.alerts.length ? topLayerOf(document.querySelector('.notices')!) : layer)
  }

  addEventListener('click', remember, { capture: true })
  addEventListener('focusin', remember)
  // Not every phone tells a touch from a key when the focus is given by script.
  const { classList } = document.documentElement
  addEventListener('pointerdown', () => classList.add('touched'), { capture: true })
  addEventListener('keydown', ({ key }) => {
    if (key === 'Tab') classList.remove('touched')
  })
  watch(
    () => [stack.at(-1), stack.at(-1)?.screen, stack.at(-1)?.panels.at(-1), notices.alerts[0]],
    settle,
    { flush: 'post', immediate: true },
  )
}
