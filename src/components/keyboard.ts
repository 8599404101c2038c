import { nextTick, useTemplateRef, watch, type Ref } from 'vue'
import { useOverlay } from '@/host'

/**
 * What a panel over its screen, the popup with the ref "panel", owes the keyboard: Esc closes it, as the phone's
 * back key does, the Tab key stays within it, and afterwards one goes on where one was. Returns the listener.
 */
export function usePanel(open: Ref<boolean | undefined>) {
  useOverlay(open)

  const panel = useTemplateRef<{ popupRef: Ref<HTMLElement | undefined> }>('panel')
  let before: Element | null = null
  watch(
    open,
    async isOpen => {
      if (isOpen) {
        before = document.activeElement
        await nextTick()
        panel.value?.popupRef.value?.focus({ preventScroll: true })
      } else if (before instanceof HTMLButtonElement) {
        before.focus({ preventScroll: true })
      }
    },
    { immediate: true },
  )

  return (event: KeyboardEvent) => {
    if (event.key === 'Tab') stayWithin(event)
    if (event.key !== 'Escape') return
    event.stopPropagation()
    open.value = false
  }
}

const stops = 'button, input, select, textarea, [tabindex="0"], [contenteditable="true"]'

function stayWithin(event: KeyboardEvent): void {
  const panel = event.currentTarget as HTMLElement
  const within = [...panel.querySelectorAll<HTMLElement>(stops)].filter(
    each => each.tabIndex >= 0 && !each.matches(':disabled') && each.getClientRects().length,
  )
  const { DOCUMENT_POSITION_PRECEDING, DOCUMENT_POSITION_FOLLOWING } = Node
  const onward = event.shiftKey ? DOCUMENT_POSITION_PRECEDING : DOCUMENT_POSITION_FOLLOWING
  if (within.some(each => document.activeElement!.compareDocumentPosition(each) & onward)) return
  event.preventDefault()
  within.at(event.shiftKey ? -1 : 0)?.focus()
}

/** Arrow keys go from one of these elements to another, so many places on. */
export function moveFocus(
  event: KeyboardEvent,
  selector: string,
  steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 },
): void {
  const step = steps[event.key]
  if (!step) return
  event.preventDefault()
  const places = [...(event.currentTarget as Element).querySelectorAll<HTMLElement>(selector)]
  const place = places.indexOf(document.activeElement as HTMLElement)
  places[place < 0 ? 0 : place + step]?.focus()
}
