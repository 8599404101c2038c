import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** True while the element is within a screen's height of what the user sees. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>) {
  const isNear = ref(false)
  // Browsers that don't know the margin of a scrolling element wait until the element can be seen.
  const reach = { rootMargin: '100%', scrollMargin: '100%' }
  const observer = new IntersectionObserver(entries => (isNear.value = entries.at(-1)!.isIntersecting), reach)
  onMounted(() => element.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return isNear
}
