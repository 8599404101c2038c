/** Whether a finger that moves sideways does something else here: it scrolls a part, or selects in a text field. */
function isTaken(target: EventTarget | null, within: EventTarget | null): boolean {
  if ((target as Element | null)?.closest('input, textarea')) return true
  for (let part = target as Element | null; part && part !== within; part = part.parentElement) {
    if (part.scrollWidth > part.clientWidth && /auto|scroll/.test(getComputedStyle(part).overflowX))
      return true
  }
  return false
}

/**
 * Listeners that call `leaf` when a finger swipes sideways: with 1 to the next page, with -1 to the last one. A swipe
 * within a part that scrolls sideways by itself, or within a text field, doesn't count.
 */
export function swipeListeners(leaf: (way: 1 | -1) => void) {
  let start: Touch | undefined
  let end: Touch | undefined
  return {
    touchstartPassive({ touches, target, currentTarget }: TouchEvent) {
      start = touches.length === 1 && !isTaken(target, currentTarget) ? touches[0] : undefined
      end = undefined
    },
    touchmovePassive: ({ touches }: TouchEvent) => void (end = touches[0]),
    touchcancel: () => void (end = undefined),
    touchend() {
      if (!start || !end) return
      const [right, down] = [end.clientX - start.clientX, end.clientY - start.clientY]
      end = undefined
      if (Math.abs(right) > 50 && Math.abs(right) > 2 * Math.abs(down)) leaf(right < 0 ? 1 : -1)
    },
  }
}
