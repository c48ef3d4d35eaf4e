/** The height that a text takes in a field of at least so many rows. A copy is measured, so that nothing moves. */
export function textHeight(field: HTMLTextAreaElement, text = field.value, rows = field.rows) {
  const copy = field.cloneNode() as HTMLTextAreaElement
  copy.value = text
  copy.rows = rows
  copy.style.cssText = `position: absolute; visibility: hidden; min-height: 0; width: ${field.offsetWidth}px`
  field.after(copy)
  const height = copy.scrollHeight
  copy.remove()
  return height
}

/** Of a long text, the line that is typed in counts. */
function bringIntoSight(field: Element) {
  if (!(field instanceof HTMLTextAreaElement)) return field.scrollIntoView({ block: 'nearest' })
  const depth = textHeight(field, field.value.slice(0, field.selectionEnd), 1)
  const line = parseFloat(getComputedStyle(field).lineHeight)
  field.style.scrollMargin = `${line * 2 - depth}px 0 ${depth + line - field.offsetHeight}px`
  field.scrollIntoView({ block: 'nearest' })
  field.style.scrollMargin = ''
}

/** The keyboard makes room: whoever moves the page wants to read. */
export const leaveField = () => (document.activeElement as HTMLElement | null)?.blur()

/**
 * The keyboard takes half of the page. Most browsers make the page smaller for it; an iPhone lays it over the page,
 * and the app takes the place that is left. The field that is typed in stays in sight.
 */
export function followKeyboard() {
  const view = visualViewport
  if (!view) return
  const { style } = document.getElementById('app')!
  const typedIn = () => {
    const field = document.activeElement
    return field?.matches('input, textarea') ? field : undefined
  }

  function takePlace() {
    const isEnlarged = view!.scale > 1.1 // by the user, who then moves it too
    const follows = typedIn() && !isEnlarged
    style.height = follows ? `${view!.height}px` : ''
    style.top = follows ? `${view!.pageTop}px` : ''
  }
  view.addEventListener('scroll', takePlace)
  view.addEventListener('resize', () => {
    takePlace()
    const field = typedIn()
    if (field) bringIntoSight(field)
  })
}
