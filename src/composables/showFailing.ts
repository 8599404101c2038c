import { nextTick } from 'vue'

/** After a failed check the first field that fails comes into view, out of its tab where it lies in one. */
export async function showFailing(within?: Element | null, reveal?: (field: Element) => void): Promise<void> {
  await nextTick()
  const field = within?.querySelector('.error')
  if (!field) return
  reveal?.(field)
  await nextTick()
  field.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
