let guard: ReturnType<typeof setTimeout> | undefined

/**
 * Protects an action against repeated taps. All such actions share one guard: after a tap on any of them, further taps
 * do nothing until the user has paused for `wait` milliseconds.
 */
export function debounce<Values extends unknown[]>(action: (...values: Values) => unknown, wait = 500) {
  return (...values: Values): void => {
    const isFree = guard === undefined
    clearTimeout(guard)
    guard = setTimeout(() => (guard = undefined), wait)
    if (isFree) action(...values)
  }
}
