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
    const isEnlarged = view!.scale > 1.1 // by the user, who then moves it himself
    const follows = typedIn() && !isEnlarged
    style.height = follows ? `${view!.height}px` : ''
    style.top = follows ? `${view!.pageTop}px` : ''
  }
  view.addEventListener('scroll', takePlace)
  view.addEventListener('resize', () => {
    takePlace()
    typedIn()?.scrollIntoView({ block: 'nearest' })
  })
}
