import { onScopeDispose, ref, watch } from 'vue'
import { formatDateTime } from '@/core/format'
import { useHost } from '@/core/host'
import { stack } from '@/platform/windows'

/** The present day, yyyy-MM-dd. The app may be left open over night: whoever sees the window again sees the new day. */
export function useToday() {
  const { window } = useHost()
  const read = () => formatDateTime(Date.now(), true)
  const today = ref(read())
  const look = () => {
    today.value = read()
  }
  function lookIfSeen() {
    if (stack.at(-1) === window && !document.hidden) look()
  }
  watch(() => stack.at(-1), lookIfSeen)
  document.addEventListener('visibilitychange', lookIfSeen)
  onScopeDispose(() => document.removeEventListener('visibilitychange', lookIfSeen))
  return { today, look }
}

/** Has the window load again when it is seen on a new day: by then, 今天 and 本周 may mean other days. */
export const onNewDay = (load: () => unknown) => watch(useToday().today, load)
