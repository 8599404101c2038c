/**
 * Tells whether the browser is online, and lets callers wait until it is.
 */
export const isOnline = () => navigator.onLine

export function whenOnline(): Promise<void> {
  return new Promise(resolve => {
    if (isOnline()) resolve()
    else window.addEventListener('online', () => resolve(), { once: true })
  })
}
