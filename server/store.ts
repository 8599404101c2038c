import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

// Keeps all records in memory, and writes them to one JSON file for the next run.

/** A record. Its id is unique among the records of all tables. */
export interface Row {
  id: number
}

/** The content of the JSON file. */
interface StoreFile {
  lastId: number
  tables: Record<string, Row[]>
  /** Names of the sample data that was added. A newer version adds only its new sample data. */
  laid?: string[]
}

let file: string | undefined
let lastId = 1000
let tables: Record<string, Row[]> = {}
let addedSamples = new Set<string>()
let saveTimer: ReturnType<typeof setTimeout> | undefined
/** Counts added and removed rows. An index compares the count to see whether it is out of date. */
let changeCount = 0

/** Reads the records from a file, or starts without any. Without a path no file is written. */
export function openStore(path?: string, fresh = false): void {
  file = path
  tables = {}
  addedSamples = new Set()
  changeCount++
  if (!file || fresh || !existsSync(file)) return
  const stored = JSON.parse(readFileSync(file, 'utf8')) as StoreFile
  lastId = stored.lastId
  tables = stored.tables
  addedSamples = new Set(stored.laid)
}

/** Adds sample data, unless the store already has the sample data of this name. */
export function addOnce(name: string, add: () => void): void {
  if (addedSamples.has(name)) return
  addedSamples.add(name)
  add()
  save()
}

/** The path of the JSON file. Uploaded files are stored in a folder beside it. */
export const storeFile = () => file

export function nextId(): number {
  return ++lastId
}

/**
 * Writes the file a moment later. Call it after changing a record directly; a table's own functions do so.
 */
export function save(): void {
  if (!file || saveTimer) return
  saveTimer = setTimeout(saveNow, 200)
}

/** Writes the file. If this fails, the server goes on with the records in memory and prints the error. */
export function saveNow(): void {
  clearTimeout(saveTimer)
  saveTimer = undefined
  if (!file) return
  try {
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(
      `${file}.new`,
      JSON.stringify({ lastId, tables, laid: [...addedSamples] } satisfies StoreFile),
    )
    renameSync(`${file}.new`, file)
  } catch (failure) {
    console.error('The records could not be saved', failure)
  }
}

/**
 * Sorts records by one of their times, the latest first. Of two with the same time the newer record is first.
 */
export const latestFirst =
  <Time extends string>(time: Time) =>
  (a: Row & Record<Time, string>, b: Row & Record<Time, string>) =>
    b[time].localeCompare(a[time]) || b.id - a.id

export interface Table<T extends Row> {
  all(): T[]
  get(id: unknown): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** Makes a function that finds all rows with a key quickly. A row's key must never change. */
  indexBy(keyOf: (row: T) => string): (key: string) => T[]
  add(row: Omit<T, 'id'> & { id?: number }): T
  change(id: unknown, fields: Partial<T>): T | undefined
  remove(id: unknown): boolean
}

export function table<T extends Row>(name: string): Table<T> {
  const rows = () => (tables[name] ??= []) as T[]

  function by(keyOf: (row: T) => string) {
    let indexedCount = -1
    let index = new Map<string, T[]>()
    return (key: string) => {
      if (indexedCount !== changeCount) {
        indexedCount = changeCount
        index = new Map()
        for (const row of rows()) {
          const sameKey = index.get(keyOf(row))
          if (sameKey) sameKey.push(row)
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
      changeCount++
      save()
      return row
    },
    change(id, fields) {
      const row = get(id)
      if (row) save()
      return row && Object.assign(row, fields)
    },
    remove(id) {
      const index = rows().findIndex(row => String(row.id) === String(id))
      if (index < 0) return false
      rows().splice(index, 1)
      changeCount++
      save()
      return true
    },
  }
}
