import { reactive, shallowReactive } from 'vue'
import { useHost, type Host } from '@/core/host'

interface Creation<State> {
  state: State
  uploads: Host['uploads']
}

/**
 * What the windows of a creation in several steps share, so that going back to correct an earlier one loses nothing: its
 * state, and the files on their way. The first step begins it; a further one goes on with that of the window that opened it.
 */
export function createSteps<State extends object>(begin: () => State) {
  /** By their states, which stand as the task in each of their windows. */
  const creations = new WeakMap<object, Creation<State>>()

  return function useSteps() {
    const host = useHost()
    function join(creation: Creation<State>) {
      creations.set(creation.state, creation)
      host.window.task = creation.state
      host.uploads = creation.uploads
      host.written = creation.state
      return creation.state
    }
    function create() {
      const { touched, tryKey } = host.written // the window may have begun before its creation
      const state = reactive({ ...begin(), touched, tryKey }) as State
      return join({ state, uploads: shallowReactive(new Set()) })
    }
    return {
      begin: create,
      continue() {
        const begun = host.window.task && creations.get(host.window.task)
        if (!begun) return create()
        host.window.beforeBack = undefined // whoever goes back a step loses nothing
        return join(begun)
      },
    }
  }
}
