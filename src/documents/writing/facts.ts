import type { Id } from '@/common/options'
import { keysText, picturesIn } from '@/common/files'
import { approvalKey, readApprovals } from '@/common/relatedApprovals'
import { isNone, valuesIn, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { isField, isLines, isSeen, type AnyRow } from '../rows'
import { comesAndGoes, isBlank, linesOf } from './writing'

// What documents say, whoever wrote it down: 80 is 80.00, an id is its text, a file is its key.

export interface Facts {
  [key: string]: string | Facts[]
}

/** Of the fields that are asked for, and of further keys where they are named. */
export function factsOf(rows: AnyRow[], doc: AnyDoc, more: string[] = []): Facts {
  const facts: Facts = {}
  for (const row of rows.filter(each => isSeen(each, doc))) {
    if (isLines(row)) {
      const lines = linesOf(doc, row).filter(line => !comesAndGoes(row) || !isBlank(row, line))
      facts[row.key] = lines.map(line => factsOf(row.rows, line))
    } else if (isField(row)) {
      facts[row.key] = factIn(row, doc)
      const { endKey } = row as { endKey?: string }
      if (endKey) facts[endKey] = dayIn(doc[endKey], 10)
    }
  }
  for (const key of more) facts[key] ??= JSON.stringify(doc[key] ?? '')
  return facts
}

const dayIn = (value: unknown, length: number) =>
  String(value ?? '')
    .replace('T', ' ')
    .slice(0, length)

function factIn(field: AnyField, doc: AnyDoc): string {
  const value = doc[field.key] as unknown
  const isTyped = 'allowAdd' in field && field.allowAdd && field.nameKey
  if (isTyped) return String(doc[field.nameKey!] ?? '').trim()
  if (isNone(value)) return ''
  switch (field.kind) {
    case 'number':
    case 'money':
      return String(Number(value))
    case 'files':
      return keysText(value)
    case 'pictures':
      return picturesIn(value)
        .map(({ fileKey, url }) => fileKey || url.replace(/\?.*/, ''))
        .join()
    case 'approvals':
      return readApprovals(value).map(approvalKey).join()
    case 'rich':
      return String(value).replace(/<[^>]*>|&nbsp;|\s/g, '')
    case 'month':
      return dayIn(value, 7)
    case 'date':
      return dayIn(value, 10)
    case 'moment':
    case 'halfDay':
      return dayIn(value, 16)
    case 'time':
      return dayIn(value, 5)
    case 'choices':
    case 'tags':
      return valuesIn(value).sort().join()
    default:
      return String(value).trim()
  }
}

const isTold = (fact: Facts[string] | undefined) => !!fact?.length

/** The keys in which two documents differ; what only one of them tells counts when `strictly` asked for. */
export function differences(one: Facts, other: Facts, strictly = false): string[] {
  const keys = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...keys].filter(key => {
    const [first, second] = [one[key], other[key]]
    if (!isTold(first) || !isTold(second)) return strictly && isTold(first) !== isTold(second)
    if (typeof first === 'string' || typeof second === 'string') return first !== second
    return (
      first!.length !== second!.length ||
      first!.some((line, place) => differences(line, second![place]!, strictly).length)
    )
  })
}

/** Whether two documents say the same in all that both of them tell; they have to have something in common. */
export const agree = (one: Facts, other: Facts) =>
  !differences(one, other).length && Object.keys(one).some(key => isTold(one[key]) && isTold(other[key]))

/** Whether a record came after another one: longer numbers are higher, however many figures they have. */
export const isNewer = (id: Id, than: Id) => {
  const [one, other] = [String(id), String(than)]
  return one.length === other.length ? one > other : one.length > other.length
}
/** Sorts records by their ids, the newest first. */
export const byNewest = ({ id: one = '' }: { id?: Id }, { id: other = '' }: { id?: Id }) =>
  isNewer(other, one) ? 1 : -1
