import { nextTick, useTemplateRef, watch, type Ref } from 'vue'
import { useOverlay } from '@/host'

/**
 * Keyboard support for a panel over its screen, the popup with the ref "panel". Esc and the phone's back key close it,
 * the Tab key stays within it, and after closing the focus returns to the button that opened it. Returns the listener.
 */
export function usePanel(open: Ref<boolean | undefined>) {
  useOverlay(open)

  const panel = useTemplateRef<{ popupRef: Ref<HTMLElement | undefined> }>('panel')
  let opener: Element | null = null
  watch(
    open,
    async isOpen => {
      if (isOpen) {
        opener = document.activeElement
        await nextTick()
        panel.value?.popupRef.value?.focus({ preventScroll: true })
      } else if (opener instanceof HTMLButtonElement) {
        opener.focus({ preventScroll: true })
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

const focusable = 'button, input, select, textarea, [tabindex="0"], [contenteditable="true"]'

function stayWithin(event: KeyboardEvent): void {
  const panel = event.currentTarget as HTMLElement
  const elements = [...panel.querySelectorAll<HTMLElement>(focusable)].filter(
    element => element.tabIndex >= 0 && !element.matches(':disabled') && element.getClientRects().length,
  )
  const { DOCUMENT_POSITION_PRECEDING, DOCUMENT_POSITION_FOLLOWING } = Node
  const direction = event.shiftKey ? DOCUMENT_POSITION_PRECEDING : DOCUMENT_POSITION_FOLLOWING
  const isNotLast = elements.some(
    element => document.activeElement!.compareDocumentPosition(element) & direction,
  )
  if (isNotLast) return
  event.preventDefault()
  elements.at(event.shiftKey ? -1 : 0)?.focus()
}

/** Moves the focus between the elements of a list with the arrow keys. `steps` tells how far each key moves it. */
export function moveFocus(
  event: KeyboardEvent,
  selector: string,
  steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 },
): void {
  const step = steps[event.key]
  if (!step) return
  event.preventDefault()
  const elements = [...(event.currentTarget as Element).querySelectorAll<HTMLElement>(selector)]
  const index = elements.indexOf(document.activeElement as HTMLElement)
  elements[index < 0 ? 0 : index + step]?.focus()
}
