import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** Tells once an element has come near the part of the window that is in sight. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>) {
  const isNear = ref(false)
  let observer: IntersectionObserver | undefined
  onMounted(() => {
    // A margin counts only around the area that scrolls.
    const root = element.value!.closest('main')
    observer = new IntersectionObserver(
      reports => {
        if (!reports.at(-1)!.isIntersecting) return
        isNear.value = true
        observer!.disconnect()
      },
      { root, rootMargin: '100% 0px' },
    )
    observer.observe(element.value!)
  })
  onBeforeUnmount(() => observer?.disconnect())
  return isNear
}
