import { toRaw } from 'vue'
import {
  areInOrder,
  isBefore,
  isNone,
  precedentsOf,
  type AnyDoc,
  type AnyField,
} from '@/components/fields/fields'
import { headingOf, isField, isLines, linesOf, type AnyLines, type AnyRow } from '../rows'

// What follows from an entry in a document. These functions change only the given document.

/** Whether the user can add and remove lines. */
export const canGrow = ({ fixed, rows }: AnyLines) => !fixed && rows.some(isField)

/** The rows of a line. The first line may have more required fields, which say so. */
export const rowsOfLine = ({ rows, requiredInFirst }: AnyLines, place: number): AnyRow[] =>
  place || !requiredInFirst
    ? rows
    : rows.map(row =>
        isField(row) && requiredInFirst.includes(row.key)
          ? { ...row, required: true, placeholder: '必填' }
          : row,
      )

/** A new document, or a new line of one: every field is there, and empty. */
export function blankDoc(rows: AnyRow[]): AnyDoc {
  const doc: AnyDoc = {}
  for (const row of rows) {
    if (isLines(row)) doc[row.key] = canGrow(row) && !row.choose ? [blankDoc(row.rows)] : []
    else if (isField(row)) doc[row.key] ??= 'named' in row && row.named ? [] : ''
  }
  for (const row of rows) {
    if (isField(row) && row.follows) doc[row.key] = row.follows(doc) ?? doc[row.key]
  }
  return doc
}

/** A stored document as it is edited: there is always a line to write in. */
export function withOneLine(rows: AnyRow[], record: AnyDoc): AnyDoc {
  const lists = Object.entries(blankDoc(rows.filter(isLines)))
  const added = lists.filter(([key, lines]) => lines.length && !record[key]?.length)
  return { ...record, ...Object.fromEntries(added) }
}

/** Whether nobody has written in a line. Lines that were chosen elsewhere are never blank. */
export function isBlank({ rows, choose, isBlank: isLeftBlank }: AnyLines, line: AnyDoc): boolean {
  if (choose) return false
  if (isLeftBlank?.(line)) return true
  const fresh = blankDoc(rows)
  return rows.every(row => !isField(row) || isNone(line[row.key]) || line[row.key] === fresh[row.key])
}

/** A copy that doesn't change with the document. */
export const toPlain = (doc: AnyDoc): AnyDoc => JSON.parse(JSON.stringify(toRaw(doc))) as AnyDoc

/** The document without its blank lines, as it is sent. */
export function withoutBlankLines(rows: AnyRow[], doc: AnyDoc): AnyDoc {
  const sent = { ...doc }
  for (const row of rows) {
    if (isLines(row) && canGrow(row)) sent[row.key] = linesOf(doc, row).filter(line => !isBlank(row, line))
  }
  return sent
}

interface Follower {
  target: AnyDoc
  field: AnyField
  value: unknown
}
/** The fields that are worked out of others, those of lines first: totals follow from them. */
function followers(rows: AnyRow[], doc: AnyDoc): Follower[] {
  const inDocument = rows.flatMap(row =>
    isField(row) && row.follows ? { target: doc, field: row, value: row.follows(doc) as unknown } : [],
  )
  const inLines = rows.flatMap(row =>
    isLines(row) ? linesOf(doc, row).flatMap(line => followers(row.rows, line)) : [],
  )
  return [...inLines, ...inDocument]
}

/**
 * Changes some fields of the document or of a line. Choices that depend on a changed field are emptied, and fields
 * that are worked out of others get their new values.
 */
export function applyChange(rows: AnyRow[], doc: AnyDoc, target: AnyDoc, changed: AnyDoc): void {
  const before = followers(rows, doc)
  const former = { ...target }
  Object.assign(target, changed)

  const within: AnyRow[] = target === doc ? rows : rows.filter(isLines).flatMap(row => row.rows)
  for (const field of within.filter(isField)) {
    const { key } = field
    if (key in changed) target[key] ??= '' // a draft on the phone would lose an undefined value
    const value = target[key] as unknown
    const fits = (precedent: string) => {
      const [old, now] = [former[precedent], target[precedent]] as unknown[]
      if (String(old ?? '') === String(now ?? '')) return true
      if (areInOrder(value, old) || areInOrder(value, now)) return !isBefore(value, now)
      // Where there was only a name, the option of this name is the same choice.
      const { nameKey } = (within.find(row => row.key === precedent) ?? {}) as { nameKey?: string }
      if (nameKey && Number(old) === 0 && former[nameKey] === target[nameKey]) return true
      return isNone(old) // what was entered first belongs to no former choice
    }
    if (key in changed || precedentsOf(field).every(fits)) continue
    target[key] = ''
    if ('nameKey' in field && field.nameKey) target[field.nameKey] = ''
  }

  for (const { target: each, field } of followers(rows, doc)) {
    const value = field.follows?.(each) as unknown
    const known = before.find(one => one.target === each && one.field === field)
    // Lines that are put into the document whole, such as those of a draft, keep what was entered or emptied in them.
    const isEntered = !known && !field.fixed && each[field.key] !== undefined
    if (value !== undefined && value !== known?.value && !isEntered) each[field.key] = value
  }
}

/** Takes a colleague's changes into the document. What was worked out of the user's own lines stays with those. */
export function takeOver(rows: AnyRow[], doc: AnyDoc, changed: AnyDoc): void {
  const workedOut = followers(rows, doc).filter(
    ({ target, field, value }) => target === doc && doc[field.key] === value,
  )
  Object.assign(doc, changed)
  for (const { field, value } of workedOut) if (field.follows?.(doc) === value) doc[field.key] = value
}

/** The document's key for the lines among which this line is, directly or deeper. */
export function linesKeyOf(rows: AnyRow[], doc: AnyDoc, line: AnyDoc): string | undefined {
  const isIn = (row: AnyLines, holder: AnyDoc): boolean => {
    const lines = linesOf(holder, row)
    return (
      lines.includes(line) ||
      (row.rows as AnyRow[]).filter(isLines).some(each => lines.some(one => isIn(each, one)))
    )
  }
  return rows.filter(isLines).find(row => isIn(row, doc))?.key
}

/**
 * Puts the user's lines back into a document that was loaded anew. The server may have added or removed lines of its
 * own since: into those only the typed values go.
 */
export function mergeLines(row: AnyLines, loaded: unknown, entered: AnyDoc[]): AnyDoc[] {
  if (canGrow(row) || !Array.isArray(loaded) || !loaded.length) return entered
  const keys = row.rows.filter(isField).flatMap(field => Object.keys(blankDoc([field])))
  const nameOf = (line: AnyDoc, place: number) =>
    String((line.id as unknown) ?? (row.heading ? headingOf(row, line, place + 1) : place))
  const enteredByName = new Map(entered.map((line, place) => [nameOf(line, place), line]))
  return loaded.map((line: AnyDoc, place) => {
    const typed = enteredByName.get(nameOf(line, place)) ?? {}
    return { ...line, ...Object.fromEntries(keys.filter(key => key in typed).map(key => [key, typed[key]])) }
  })
}
