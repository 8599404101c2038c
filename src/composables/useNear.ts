import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** True once the element has come within a screen's height of what the user sees. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>) {
  const isNear = ref(false)
  // Browsers that don't know the margin of a scrolling element wait until the element can be seen.
  const reach = { rootMargin: '100%', scrollMargin: '100%' }
  const observer = new IntersectionObserver(entries => {
    if (!entries.some(entry => entry.isIntersecting)) return
    isNear.value = true
    observer.disconnect()
  }, reach)
  onMounted(() => element.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return isNear
}
