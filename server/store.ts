import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Records in memory, kept in one JSON file between runs. Ids are unique across all tables. */
export interface Row {
  id: number
}

interface Kept {
  lastId: number
  tables: Record<string, Row[]>
  /** The sets of sample data that were laid: those of a newer version follow at its first start. */
  laid?: string[]
}

let file: string | undefined
let lastId = 1000
let tables: Record<string, Row[]> = {}
let laid = new Set<string>()
let saveTimer: ReturnType<typeof setTimeout> | undefined
/** Counts the rows that have come and gone, so that an index knows when it is out of date. */
let changes = 0

/** Opens the company's records. Without a path nothing is kept after this run. */
export function openStore(path?: string, fresh = false): void {
  file = path
  tables = {}
  laid = new Set()
  changes++
  if (!file || fresh || !existsSync(file)) return
  const kept = JSON.parse(readFileSync(file, 'utf8')) as Kept
  lastId = kept.lastId
  tables = kept.tables
  laid = new Set(kept.laid)
}

/** Lays a set of sample data, once for a company. */
export function addOnce(set: string, lay: () => void): void {
  if (laid.has(set)) return
  laid.add(set)
  lay()
  save()
}

/** Where the records are kept; files lie beside it. */
export const storeFile = () => file

export function nextId(): number {
  return ++lastId
}

/** Call after changing a record in place; adding and removing do it themselves. */
export function save(): void {
  if (!file || saveTimer) return
  saveTimer = setTimeout(saveNow, 200)
}

/** A record that can't be written must not end the company's day: it goes on, and says so. */
export function saveNow(): void {
  clearTimeout(saveTimer)
  saveTimer = undefined
  if (!file) return
  try {
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(`${file}.new`, JSON.stringify({ lastId, tables, laid: [...laid] } satisfies Kept))
    renameSync(`${file}.new`, file)
  } catch (failure) {
    console.error('The records could not be saved', failure)
  }
}

/** Orders records by one of their times, the latest first; of the same second, the one that came last. */
export const latestFirst =
  <Time extends string>(time: Time) =>
  (a: Row & Record<Time, string>, b: Row & Record<Time, string>) =>
    b[time].localeCompare(a[time]) || b.id - a.id

export interface Table<T extends Row> {
  all(): T[]
  get(id: unknown): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** The rows with a key that never changes, without looking at all the others. */
  indexBy(keyOf: (row: T) => string): (key: string) => T[]
  add(row: Omit<T, 'id'> & { id?: number }): T
  change(id: unknown, fields: Partial<T>): T | undefined
  remove(id: unknown): boolean
}

export function table<T extends Row>(name: string): Table<T> {
  const rows = () => (tables[name] ??= []) as T[]

  function by(keyOf: (row: T) => string) {
    let known = -1
    let index = new Map<string, T[]>()
    return (key: string) => {
      if (known !== changes) {
        known = changes
        index = new Map()
        for (const row of rows()) {
          const found = index.get(keyOf(row))
          if (found) found.push(row)
          else index.set(keyOf(row), [row])
        }
      }
      return index.get(key) ?? []
    }
  }
  const byId = by(row => String(row.id))
  const get = (id: unknown) => byId(String(id))[0]

  return {
    all: rows,
    get,
    find: test => rows().find(test),
    filter: test => rows().filter(test),
    indexBy: by,
    add(fields) {
      const row = { ...fields, id: fields.id ?? nextId() } as T
      rows().push(row)
      changes++
      save()
      return row
    },
    change(id, fields) {
      const row = get(id)
      if (row) save()
      return row && Object.assign(row, fields)
    },
    remove(id) {
      const at = rows().findIndex(row => String(row.id) === String(id))
      if (at < 0) return false
      rows().splice(at, 1)
      changes++
      save()
      return true
    },
  }
}
