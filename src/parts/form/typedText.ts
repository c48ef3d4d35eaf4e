import { onScopeDispose, ref } from 'vue'
import { useHost } from '@/core/host'

/** A text that is typed by itself, such as a note: as long as there is one, whoever leaves the window is asked first. */
export function useTypedText() {
  const { texts } = useHost()
  const text = ref('')
  texts.add(text)
  onScopeDispose(() => texts.delete(text))
  return text
}
