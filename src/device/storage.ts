/**
 * What the phone remembers between runs, as JSON under the keys' own names. An absent key reads as '',
 * and so does a text that isn't JSON: nothing that lies in the storage can keep a screen from opening.
 */
export function getStorage<T>(key: string): T | '' {
  try {
    return JSON.parse(localStorage.getItem(key) ?? '""') as T
  } catch {
    return ''
  }
}

/** `undefined` has no JSON and so removes the key. */
export function setStorage(key: string, value: unknown): void {
  if (value === undefined) return removeStorage(key)
  try {
    localStorage.setItem(key, JSON.stringify(value))
  } catch (error) {
    // Full, or forbidden by the browser: the app goes on, it only forgets this by the next start.
    console.warn(`"${key}" could not be stored`, error)
  }
}

export function removeStorage(key: string): void {
  try {
    localStorage.removeItem(key)
  } catch {
    // Forbidden storage holds nothing that could be removed.
  }
}
