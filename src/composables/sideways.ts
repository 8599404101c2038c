/**
 * Handlers for what a finger can leaf through: 1 on to what comes next, -1 back. A part within that moves under the
 * finger by itself keeps the touch.
 */
export function sideways(leaf: (way: 1 | -1) => void) {
  let start: Touch | undefined
  let end: Touch | undefined
  return {
    touchstartPassive({ touches }: TouchEvent) {
      start = touches.length === 1 ? touches[0] : undefined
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
