// The phone's back key walks the browser's history: one entry for each window, panel and alert above the shell.
import { nextTick, ref, watch } from 'vue'
import { notices } from './alerts'
import { goBack, hasJustComeBack, stack, staysOpen } from './windows'

/** What the sign-in form covers counts too, or the back key would leave the app, and all that was typed there. */
function layersOpen() {
  const layers = stack.map(window => (staysOpen(window) ? 0 : 1) + window.panels.length)
  return layers.reduce((sum, open) => sum + open, notices.alerts.length)
}

/** Whether the browser itself slides the page out, as it does for a swipe: then the window doesn't slide once more. */
export const slidesByItself = ref(false)

async function goBackAfter({ hasUAVisualTransition = false }: PopStateEvent) {
  slidesByItself.value = hasUAVisualTransition
  goBack()
  await nextTick()
  slidesByItself.value = false
}

export function followBackKey() {
  let depth = 0 // entries that stand above the app's first one
  let walking = false // an own step through the history is under way
  let goal = 0 // the depth where that ends
  let length = history.length // as the app's own entries have made it
  let timer = 0

  function walk(steps: number) {
    walking = true
    goal = depth + steps
    history.go(steps)
    // The page in a frame may have added entries. Nobody is told when one is passed, so it takes a further step.
    if (history.length > length) timer = window.setTimeout(() => walk(-1), 300)
  }

  function settle() {
    if (walking) return
    const wanted = layersOpen()
    // An entry is added as a layer opens, while the tap still counts: browsers skip entries that come without one.
    while (depth < wanted) {
      history.pushState({ depth: ++depth }, '')
      length = history.length
    }
    if (depth > wanted) walk(wanted - depth)
  }

  function rest() {
    walking = false
    settle()
  }

  addEventListener('popstate', event => {
    clearTimeout(timer)
    length = history.length
    const arrived: number = event.state?.depth ?? 0
    const byKey = !walking && arrived < depth
    depth = arrived
    if (walking && arrived > goal) {
      // The key was faster than the own step, which is still to come: another one would lead out of the app.
      timer = window.setTimeout(rest, 300)
      return
    }
    if (byKey && !hasJustComeBack()) void goBackAfter(event)
    rest()
  })

  depth = history.state?.depth ?? 0 // left over from before a restart
  watch(layersOpen, settle, { immediate: true, flush: 'post' })
}
