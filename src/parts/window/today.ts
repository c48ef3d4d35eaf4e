import { ref, watch } from 'vue'
import { formatDateTime } from '@/core/format'
import { whenSeenAgain } from '@/core/seenAgain'

/** The present day, yyyy-MM-dd. The app may be left open over night: whoever sees the window again sees the new day. */
export function useToday() {
  const read = () => formatDateTime(Date.now(), true)
  const today = ref(read())
  const look = () => {
    today.value = read()
  }
  whenSeenAgain(look)
  return { today, look }
}

/** Has the window load again when it is seen on a new day: by then, 今天 and 本周 may mean other days, and others have worked. */
export const onNewDay = (load: () => unknown) => watch(useToday().today, load)
