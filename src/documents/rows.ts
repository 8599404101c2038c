import { currency, numberToChinese, type Amount } from '@/common/money'
import { filesUnder } from '@/common/files'
import { formatDate, toMinute, type DateValue } from '@/common/format'
import { optionOf } from '@/common/options'
import { readApprovals } from '@/common/relatedApprovals'
import {
  asOptions,
  from,
  isNone,
  type AnyDoc,
  type AnyField,
  type ChoiceField,
} from '@/components/fields/fields'
import type {
  Action,
  ApprovalView,
  Card,
  Custom,
  Lines,
  List,
  Page,
  Row,
  Section,
  Shown,
  ShownKind,
  Tag,
} from './shapes'

// Definitions have exact types for their documents. The engine takes definitions for any document, and reads the
// document by the names of its fields.
/* eslint-disable @typescript-eslint/no-explicit-any */
export type AnyPage = Page<any>
export type AnyList = List<any>
export type AnyCard = Card<any>
export type AnyView = ApprovalView<any>
export type AnySection = Section<any> & {
  /** In a document with some fields for its approver: whether the approver fills in these rows, or only reads them. */
  entered?: boolean
}
export type AnyRow = Row<any>
export type AnyShown = Shown<any>
export type AnyAction = Action<any>
export type AnyLines = Lines<any>
/* eslint-enable @typescript-eslint/no-explicit-any */

export const isShown = (row: AnyRow): row is AnyShown => row.value !== undefined
export const isAction = (row: AnyRow): row is AnyAction => row.run !== undefined
export const isCustom = (row: AnyRow): row is Custom<AnyDoc> => row.component !== undefined
export const isLines = (row: AnyRow): row is AnyLines => 'kind' in row && row.kind === 'lines'
export const isField = (row: AnyRow): row is AnyField => row.key !== undefined && !isLines(row)
/** Whether the user writes this value: in a field or lines, or as the name of a choice. */
export const isWritten = (rows: AnyRow[], key: string) =>
  rows.some(row => row.key === key || ('nameKey' in row && row.nameKey === key))

export const rowsOf = (sections: AnySection[]): AnyRow[] => sections.flatMap(section => section.rows ?? [])
export const linesOf = (doc: AnyDoc, { key }: AnyLines): AnyDoc[] => (Array.isArray(doc[key]) ? doc[key] : [])

/** The label of a line, such as 明细2. */
export const numbered = (label: NonNullable<AnyLines['label']>, number: number, blank = '') =>
  typeof label === 'function' ? label(number) : label + blank + number
export const headingOf = ({ heading }: AnyLines, line: AnyDoc, number: number) =>
  String((typeof heading === 'function' ? heading(line, number) : heading && line[heading]) ?? '')

/** Whether this row, section or button shows. */
export const isSeen = ({ when }: { when?: (doc: AnyDoc) => unknown }, doc: AnyDoc) => !when || !!when(doc)

export const valueOf = (value: AnyShown['value'], doc: AnyDoc): unknown =>
  typeof value === 'function' ? value(doc) : doc[value]

/** The value of a row. An empty list may be stored as the text "[]", and files under several names. */
export function valueIn({ value, kind }: AnyShown, doc: AnyDoc): unknown {
  const found = kind === 'files' && typeof value === 'string' ? filesUnder(doc, value) : valueOf(value, doc)
  if (kind === 'approvals') return readApprovals(found)
  return found === '[]' ? [] : found
}

const writers: Partial<Record<ShownKind, (value: unknown) => string>> = {
  money: value => currency(value as Amount),
  capitals: value => numberToChinese(value as Amount),
  date: value => formatDate(value as DateValue, 'YYYY-MM-DD') || String(value),
  time: value => (typeof value === 'string' && !/\dT\d/.test(value) ? value : formatDate(value as DateValue)),
  minute: value => toMinute(String(value)),
}

/** The value as a text, with its unit: 12.50元, ¥12.50. */
export function textOf({ kind = 'text', unit = '' }: Pick<AnyShown, 'kind' | 'unit'>, value: unknown) {
  if (isNone(value)) return ''
  const text = writers[kind]?.(value) ?? String(value)
  return unit.startsWith('¥') ? unit + text : text + unit
}

/** A short line breaks between the two days of a period and between its facts, not within them. */
export const partsOf = (text: string) =>
  /\n|.{60}/.test(text) ? [text] : text.split(/(.*?(?:\d [至-] (?=\d)| \| ))/).filter(Boolean)

/** The word and the colours of a tag. */
export const tagIn = (row: AnyShown, value: unknown, doc: AnyDoc): Tag =>
  typeof value === 'object' ? (value as Tag) : { label: textOf(row, value), tone: row.tone?.(doc) }
/** A tag, or several if the value is a list. */
export const tagsIn = (row: AnyShown, value: unknown, doc: AnyDoc): Tag[] =>
  [value].flat().map(each => tagIn(row, each, doc))

/** The row that shows a field which can't be changed. `choice` is set if the names of its options must be loaded. */
export function asShown(field: AnyField, doc: AnyDoc): AnyShown & { choice?: ChoiceField<AnyDoc> } {
  const { key, label, none, when, kind } = field
  const { nameKey, endKey, dayKey } = field as { nameKey?: string; endKey?: string; dayKey?: string }
  // Its `none` says that there is nothing to choose.
  const chosen = { label, when, value: key, marked: from(field.marked, doc) }
  const shown = { ...chosen, none }
  if (endKey) {
    return { ...shown, value: doc => [doc[key], doc[endKey]].filter(Boolean).join(' 至 ') }
  }
  if (dayKey) return { ...shown, value: doc => doc[dayKey] && `${doc[dayKey]} ${doc[key] || '-'}` }
  switch (kind) {
    case 'text':
      return { ...shown, unit: field.unit }
    case 'area':
      return { ...shown, kind: 'block' }
    case 'rich':
      return { ...shown, kind: 'html' }
    case 'number':
    case 'money':
      return { ...shown, kind: kind === 'money' ? 'money' : 'text', unit: from(field.unit, doc) }
    case 'halfDay':
    case 'moment':
      return { ...shown, kind: 'minute' }
    case 'files':
    case 'pictures':
      return { ...shown, kind, size: field.size }
    case 'approvals':
      return { ...shown, kind }
    case 'radio':
    case 'tags':
    case 'choice':
    case 'choices': {
      const names = String((nameKey && doc[nameKey]) ?? '')
      const between = field.severalAs === 'lines' ? '\n' : '、'
      if (names)
        return { ...chosen, value: () => (kind === 'choices' ? names.replaceAll(',', between) : names) }
      if (typeof field.options === 'function') return { ...chosen, choice: field }
      return { ...chosen, value: () => namesIn(field, doc) }
    }
    default:
      return shown
  }
}

/** The names of the chosen values, if the definition itself lists the options. */
function namesIn(field: AnyField, doc: AnyDoc): unknown {
  const held = doc[field.key]
  const options = asOptions('options' in field && Array.isArray(field.options) ? field.options : [])
  const names = String(held ?? '')
    .split(',')
    .map(value => optionOf(options, value)?.label ?? value)
  return isNone(held) ? held : names.join('、')
}

export const labelOf = (row: { label?: AnyField['label'] }, doc: AnyDoc) => from(row.label, doc)
/** The names of the fields with these keys. Numbered lines, and fields without a label, go by their section's title. */
export const namesOf = (sections: AnySection[], doc: AnyDoc, keys: string[]): string[] =>
  sections.flatMap(({ title, rows = [] }) =>
    rows
      .filter(row => row.key && keys.includes(row.key) && isSeen(row, doc))
      .map(row => (isLines(row) && typeof row.label === 'function' ? '' : labelOf(row as AnyField, doc)))
      .flatMap(label => label || from(title, doc) || []),
  )
