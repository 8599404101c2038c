import { nextTick } from 'vue'

/** Scrolls to the first field with an error, and opens its tab first if it has one. */
export async function showFirstError(
  within?: Element | null,
  reveal?: (field: Element) => void,
): Promise<void> {
  await nextTick()
  const field = within?.querySelector('.error')
  if (!field) return
  reveal?.(field)
  await nextTick()
  field.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
