import type { Component } from 'vue'
import { currency, numberToChinese, type Amount } from '@/common/money'
import { formatDate, type DateValue } from '@/common/format'

/** How a value is drawn. */
export type RowKind =
  | 'text'
  /** A long text in a block under its label. */
  | 'block'
  | 'money'
  | 'capitals'
  | 'date'
  | 'time'
  | 'tag'
  /** File keys joined with ",", or the files themselves. */
  | 'files'
  /** Other approval documents: a list of references or its JSON text. */
  | 'approvals'
  | 'html'
  /** A list: each entry with rows of its own. */
  | 'group'

export type Reader = 'applicant' | 'approver'
export type Tone = 'plain' | 'wait' | 'good' | 'bad'

/** One line of a document, as data. A row without a value is left out, unless `none` says what to show. */
export interface Row<Doc = Record<string, unknown>> {
  label?: string
  /** A field of the document, or what is worked out of it. */
  value: (keyof Doc & string) | ((doc: Doc) => unknown)
  kind?: RowKind
  /** Written after a money amount or a number. */
  unit?: string
  none?: string
  /** 0 counts as a value unless this says otherwise. */
  zeroIsNone?: boolean
  when?: (doc: Doc) => unknown
  /** Only the applicant's detail, or only the approver's view, shows the row. */
  only?: Reader
  tone?: (doc: Doc) => Tone
  /** Of a group: the rows of an entry. They read the entry's fields by name. */
  rows?: Row<Record<string, unknown>>[]
}

export interface Section<Doc = Record<string, unknown>> {
  title?: string
  when?: (doc: Doc) => unknown
  only?: Reader
  /** What its rows show without a value, unless they say otherwise. */
  none?: string
  rows?: Row<Doc>[]
  /** Draws what is more than rows. It is given `doc` and `reader`. */
  component?: Component
}

export const isNone = (value: unknown, zeroIsNone = false) =>
  value === undefined ||
  value === null ||
  value === '' ||
  (Array.isArray(value) && !value.length) ||
  (zeroIsNone && Number(value) === 0)

export function valueOf<Doc extends object>(row: Row<Doc>, doc: Doc): unknown {
  return typeof row.value === 'function' ? row.value(doc) : doc[row.value]
}

/** The rows that a document shows, with their values. */
export function shownRows<Doc extends object>(rows: Row<Doc>[], doc: Doc, reader?: Reader) {
  return rows
    .filter(row => (!row.only || row.only === reader) && (!row.when || row.when(doc)))
    .map(row => ({ row, value: valueOf(row, doc) }))
    .filter(({ row, value }) => row.none !== undefined || !isNone(value, row.zeroIsNone))
}

const writers: Partial<Record<RowKind, (value: unknown) => string>> = {
  money: value => currency(value as Amount),
  capitals: value => numberToChinese(value as Amount),
  date: value => formatDate(value as DateValue, 'YYYY-MM-DD') || String(value),
  time: value => formatTime(String(value)),
}

/** The text of a row that is drawn as one. */
export function textOf(
  { kind = 'text', none = '', unit = '', zeroIsNone }: Pick<Row, 'kind' | 'none' | 'unit' | 'zeroIsNone'>,
  value: unknown,
): string {
  if (isNone(value, zeroIsNone)) return none
  return (writers[kind]?.(value) ?? String(value)) + unit
}

/** A point in time; stored texts may end at the hour. What can't be read stays as written. */
export function formatTime(text: string): string {
  const whole = text.replace(/^(\d{4}-\d{1,2}-\d{1,2} \d{1,2})$/, '$1:00')
  return formatDate(whole) || text
}
