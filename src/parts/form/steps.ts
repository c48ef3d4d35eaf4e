import { reactive, shallowReactive } from 'vue'
import { useHost, type Host } from '@/core/host'
import { stack, type OpenWindow } from '@/platform/windows'

interface Creation<State> {
  state: State
  uploads: Host['uploads']
}

/**
 * What the windows of a creation in several steps share, so that going back to correct an earlier one loses nothing: its
 * state, and the files on their way. The first step begins it; a further one goes on with that of the steps below it.
 */
export function createSteps<State extends object>(begin: () => State) {
  const creations = new WeakMap<OpenWindow, Creation<State>>()

  return function useSteps() {
    const host = useHost()
    function join(creation: Creation<State>) {
      creations.set(host.window, creation)
      host.window.task = creation.state
      host.uploads = creation.uploads
      return creation.state
    }
    /** Whoever has left a creation may go on with it in another window. */
    const resume = (state: State) => join({ state, uploads: shallowReactive(new Set()) })
    const create = () => resume(reactive(begin()) as State)
    return {
      begin: create,
      resume,
      continue() {
        const at = stack.indexOf(host.window)
        const below = stack.slice(0, at).findLast(window => creations.has(window))
        return below ? join(creations.get(below)!) : create()
      },
    }
  }
}
