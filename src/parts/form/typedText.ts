import { onScopeDispose, ref, watch } from 'vue'
import { useHost } from '@/core/host'

/** A text that is typed by itself, such as a note: as long as there is one, whoever leaves the window is asked first. */
export function useTypedText() {
  const { written } = useHost()
  const text = ref('')
  watch(text, typed => {
    written.touched = Boolean(typed)
  })
  onScopeDispose(() => {
    written.touched = false
  })
  return text
}
