import { onBeforeUnmount, useTemplateRef, watch } from 'vue'
import type { PagedList } from './usePagedList'

/**
 * Loads the next page when the element of this name comes near the screen, wherever the list scrolls. It may come
 * with the first rows.
 */
export function useInfiniteScroll<Row>({ state, more }: PagedList<Row>, name = 'end'): void {
  const end = useTemplateRef<HTMLElement>(name)
  const observer = new IntersectionObserver(entries => {
    if (entries.at(-1)?.isIntersecting && state.value === 'idle') void more()
  })
  onBeforeUnmount(() => observer.disconnect())
  const look = () => {
    observer.disconnect()
    if (end.value) observer.observe(end.value) // tells anew whether the end is near
  }
  watch([end, () => state.value === 'idle'], look, { flush: 'post' })
}
