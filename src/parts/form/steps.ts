import { reactive } from 'vue'

/**
 * What the windows of a creation in several steps share, so that going back to correct an earlier one loses nothing.
 * The first step begins it anew.
 */
export function createSteps<State extends object>(begin: () => State) {
  let state = reactive(begin())
  return {
    begin: () => (state = reactive(begin())),
    continue: () => state,
    /** Whoever has begun one may come forward again after another one. */
    resume(begun: typeof state) {
      state = begun
    },
  }
}
