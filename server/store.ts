import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Records in memory, kept in one JSON file between runs. Ids are unique across all tables. */
export interface Row {
  id: number
}

let file: string | undefined
let lastId = 1000
let tables: Record<string, Row[]> = {}
let saving: ReturnType<typeof setTimeout> | undefined

/**
 * Opens the company's records; false when there are none yet and sample data should be laid.
 * Without a path nothing is kept after this run.
 */
export function openStore(path?: string, fresh = false): boolean {
  file = path
  tables = {}
  if (!file || fresh || !existsSync(file)) return false
  const kept = JSON.parse(readFileSync(file, 'utf8')) as { lastId: number; tables: Record<string, Row[]> }
  lastId = kept.lastId
  tables = kept.tables
  return true
}

/** Where the records are kept; files lie beside it. */
export const storeFile = () => file

export function nextId(): number {
  return ++lastId
}

/** Call after changing a record in place; adding and removing do it themselves. */
export function save(): void {
  if (!file || saving) return
  saving = setTimeout(flush, 200)
}

export function flush(): void {
  clearTimeout(saving)
  saving = undefined
  if (!file) return
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(`${file}.new`, JSON.stringify({ lastId, tables }))
  renameSync(`${file}.new`, file)
}

/** Orders records by one of their times, the latest first; of the same second, the one that came last. */
export const latestFirst =
  <Time extends string>(time: Time) =>
  (one: Row & Record<Time, string>, other: Row & Record<Time, string>) =>
    other[time].localeCompare(one[time]) || other.id - one.id

interface Table<T extends Row> {
  all(): T[]
  get(id: unknown): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  add(row: Omit<T, 'id'> & { id?: number }): T
  change(id: unknown, fields: Partial<T>): T | undefined
  remove(id: unknown): boolean
}

export function table<T extends Row>(name: string): Table<T> {
  const rows = () => (tables[name] ??= []) as T[]
  const get = (id: unknown) => rows().find(row => String(row.id) === String(id))
  return {
    all: rows,
    get,
    find: test => rows().find(test),
    filter: test => rows().filter(test),
    add(fields) {
      const row = { ...fields, id: fields.id ?? nextId() } as T
      rows().push(row)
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
      save()
      return true
    },
  }
}
