import { refuse, type Fields } from './http'

// Anything may be sent. It is read as what it must be, or refused: no record that was kept may stop a list.

const malformed = () => refuse('提交的内容格式有误')

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
export const recordIn = (sent: unknown): Fields => (isRecord(sent) ? sent : malformed())

/** None where they are missing. */
export function rowsIn(sent: unknown): Fields[] {
  const rows = sent ?? []
  return Array.isArray(rows) && rows.every(isRecord) ? rows : malformed()
}

/** Without the blanks around it. */
export const textIn = (sent: unknown): string =>
  typeof sent === 'object' && sent ? malformed() : String(sent ?? '').trim()

/** As it was written; it may be blank. */
const numberIn = (sent: unknown) => (Number.isFinite(Number(textIn(sent))) ? (sent ?? '') : malformed())

/** A list within a text. */
export function listIn(sent: unknown): unknown[] {
  try {
    const list: unknown = JSON.parse(textIn(sent) || '[]')
    if (Array.isArray(list)) return list
  } catch {
    // refused below
  }
  return malformed()
}

/** What fields must be, also where they are missing. */
export type FieldTypes = Record<string, keyof typeof readers>
const readers = { text: textIn, number: numberIn, rows: rowsIn }

export const withTypes = (fields: Fields, shape: FieldTypes = {}): Fields => ({
  ...fields,
  ...Object.fromEntries(Object.entries(shape).map(([key, type]) => [key, readers[type](fields[key])])),
})
