import { onBeforeUnmount, onMounted, useTemplateRef, watch } from 'vue'
import type { PagedList } from './usePagedList'

/** Loads the next page when the element of this name comes near the screen, wherever the list scrolls. */
export function useEnd<Row>({ state, more }: PagedList<Row>, name = 'end'): void {
  const end = useTemplateRef<HTMLElement>(name)
  const observer = new IntersectionObserver(entries => {
    if (entries.at(-1)?.isIntersecting && state.value === 'idle') void more()
  })
  onMounted(() => observer.observe(end.value!))
  onBeforeUnmount(() => observer.disconnect())
  watch(state, now => {
    if (now !== 'idle' || !end.value) return
    observer.unobserve(end.value)
    observer.observe(end.value) // tells anew whether the end is near
  })
}
