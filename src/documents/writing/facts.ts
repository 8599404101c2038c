import { keysText, picturesIn } from '@/common/files'
import { toMinute } from '@/common/format'
import { approvalKey, readApprovals } from '@/common/relatedApprovals'
import { isNone, valuesIn, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { isField, isLines, isSeen, linesOf, type AnyRow } from '../rows'
import { canGrow, isBlank } from './changes'

// Facts are a document's values in one form, so that two documents can be compared: 80 is 80.00, a file is its key.

export interface Facts {
  [key: string]: string | Facts[]
}

/** The facts of all fields, and of the further keys in `more`. */
export function factsOf(rows: AnyRow[], doc: AnyDoc, more: string[] = []): Facts {
  const facts: Facts = {}
  for (const row of rows.filter(each => isSeen(each, doc))) {
    if (isLines(row)) {
      const lines = linesOf(doc, row).filter(line => !canGrow(row) || !isBlank(row, line))
      facts[row.key] = lines.map(line => factsOf(row.rows, line))
    } else if (isField(row)) {
      facts[row.key] = factIn(row, doc)
      const { endKey } = row as { endKey?: string }
      if (endKey) facts[endKey] = timeIn(doc[endKey], 10)
    }
  }
  for (const key of more) facts[key] ??= JSON.stringify(doc[key] ?? '')
  return facts
}

const timeIn = (value: unknown, length: number) => String(value ?? '').slice(0, length)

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
    case 'month':
      return timeIn(value, 7)
    case 'date':
      return timeIn(value, 10)
    case 'moment':
    case 'halfDay':
      return toMinute(String(value))
    case 'time':
      return timeIn(value, 5)
    case 'choices':
    case 'tags':
      return valuesIn(value).sort().join()
    default:
      return String(value).trim()
  }
}

const hasValue = (fact: Facts[string] | undefined) => !!fact?.length

/** The keys in which two documents differ. `strictly` also counts what only one of the two has. */
export function differences(first: Facts, second: Facts, strictly = false): string[] {
  const keys = new Set([...Object.keys(first), ...Object.keys(second)])
  return [...keys].filter(key => {
    const [left, right] = [first[key], second[key]]
    if (!hasValue(left) || !hasValue(right)) return strictly && hasValue(left) !== hasValue(right)
    if (typeof left === 'string' || typeof right === 'string') return left !== right
    return (
      left!.length !== right!.length ||
      left!.some((line, place) => differences(line, right![place]!, strictly).length)
    )
  })
}

/** Whether two documents have facts in common, and agree in all of those. */
export const agree = (first: Facts, second: Facts) =>
  !differences(first, second).length &&
  Object.keys(first).some(key => hasValue(first[key]) && hasValue(second[key]))
