/** Stores values as JSON. A failure to read or write throws no error, so that every screen still opens. */
function storageIn(area: () => Storage) {
  /** Answers '' for a missing key, and for a text that isn't JSON. */
  function get<T>(key: string): T | '' {
    try {
      return JSON.parse(area().getItem(key) ?? '""') as T
    } catch {
      return ''
    }
  }

  /** The value `undefined` removes the key. */
  function set(key: string, value: unknown): void {
    if (value === undefined) return remove(key)
    try {
      area().setItem(key, JSON.stringify(value))
    } catch (error) {
      // The storage is full or forbidden. The app works without this value, but doesn't have it after the next start.
      console.warn(`"${key}" could not be stored`, error)
    }
  }

  function remove(key: string): void {
    try {
      area().removeItem(key)
    } catch {
      // A forbidden storage has no keys to remove.
    }
  }

  /** Removes all keys but those in `except`. */
  function clear(except: string[]): void {
    keys()
      .filter(key => !except.includes(key))
      .forEach(remove)
  }

  function keys(): string[] {
    try {
      return Object.keys(area())
    } catch {
      return []
    }
  }

  return { get, set, remove, clear, keys }
}

/** The storage of the phone, which keeps its values when the app is closed. */
export const {
  get: getStorage,
  set: setStorage,
  remove: removeStorage,
  clear: clearStorage,
  keys: storedKeys,
} = storageIn(() => localStorage)
