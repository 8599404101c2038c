import { refuse, type Fields } from './http'

// A request may send anything. These functions read a sent value as the type that it must have, or refuse the
// request. Otherwise one malformed record could make a whole list fail.

const malformed = () => refuse('提交的内容格式有误')

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
export const recordIn = (value: unknown): Fields => (isRecord(value) ? value : malformed())

/** Reads a list of records. A missing value is an empty list. */
export function rowsIn(value: unknown): Fields[] {
  const rows = value ?? []
  return Array.isArray(rows) && rows.every(isRecord) ? rows : malformed()
}

/** Reads a text without the spaces around it. A missing value is an empty text. */
export const textIn = (value: unknown): string =>
  typeof value === 'object' && value ? malformed() : String(value ?? '').trim()

/** Checks that a value is a number or blank, and returns it as it was sent. */
const numberIn = (value: unknown) => (Number.isFinite(Number(textIn(value))) ? (value ?? '') : malformed())

/** Reads a list that was sent as a JSON text. */
export function listIn(value: unknown): unknown[] {
  try {
    const list: unknown = JSON.parse(textIn(value) || '[]')
    if (Array.isArray(list)) return list
  } catch {
    // The text isn't JSON: it is refused below.
  }
  return malformed()
}

/** The types that fields must have. */
export type FieldTypes = Record<string, keyof typeof readers>
const readers = { text: textIn, number: numberIn, rows: rowsIn }

/** Reads these fields by their types. A missing one gets its type's empty value. */
export const withTypes = (fields: Fields, types: FieldTypes = {}): Fields => ({
  ...fields,
  ...Object.fromEntries(Object.entries(types).map(([key, type]) => [key, readers[type](fields[key])])),
})
