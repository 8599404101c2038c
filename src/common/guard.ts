let guard: ReturnType<typeof setTimeout> | undefined

/**
 * An action against repeated taps. The whole app shares one guard: an action runs only when no guarded one
 * was tried anywhere during the wait before it, and every refused try starts the wait anew.
 */
export function debounce<Given extends unknown[]>(action: (...given: Given) => unknown, wait = 500) {
  return (...given: Given): void => {
    const free = guard === undefined
    clearTimeout(guard)
    guard = setTimeout(() => (guard = undefined), wait)
    if (free) action(...given)
  }
}
