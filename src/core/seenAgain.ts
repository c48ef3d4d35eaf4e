import { onScopeDispose, watch } from 'vue'
import { stack } from '@/platform/windows'
import { useHost } from './host'

/** Runs whenever the user has the window before them again: those above it have closed, or the app is taken up again. */
export function whenSeenAgain(run: () => void) {
  const { window } = useHost()
  function runIfSeen() {
    if (stack.at(-1) === window && !document.hidden) run()
  }
  watch(() => stack.at(-1), runIfSeen)
  document.addEventListener('visibilitychange', runIfSeen)
  onScopeDispose(() => document.removeEventListener('visibilitychange', runIfSeen))
}
