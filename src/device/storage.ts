/** Values as JSON under the keys' own names. What can't be read or written never keeps a screen from opening. */
function storageIn(place: () => Storage) {
  /** An absent key reads as '', and so does a text that isn't JSON. */
  function get<T>(key: string): T | '' {
    try {
      return JSON.parse(place().getItem(key) ?? '""') as T
    } catch {
      return ''
    }
  }

  /** `undefined` has no JSON and so removes the key. */
  function set(key: string, value: unknown): void {
    if (value === undefined) return remove(key)
    try {
      place().setItem(key, JSON.stringify(value))
    } catch (error) {
      // Full, or forbidden by the browser: the app goes on, it only forgets this by the next start.
      console.warn(`"${key}" could not be stored`, error)
    }
  }

  function remove(key: string): void {
    try {
      place().removeItem(key)
    } catch {
      // Forbidden storage holds nothing that could be removed.
    }
  }

  /** Forgets everything but these. */
  function clear(except: string[]): void {
    keys()
      .filter(key => !except.includes(key))
      .forEach(remove)
  }

  function keys(): string[] {
    try {
      return Object.keys(place())
    } catch {
      return []
    }
  }

  return { get, set, remove, clear, keys }
}

/** What the phone remembers between runs. */
export const {
  get: getStorage,
  set: setStorage,
  remove: removeStorage,
  clear: clearStorage,
  keys: storedKeys,
} = storageIn(() => localStorage)
