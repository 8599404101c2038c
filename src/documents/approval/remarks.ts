import { formatDate } from '@/common/format'
import type { AnyDoc, OpinionField } from '../shapes'

// An approver's opinion is stored as one text. These functions make the text of several fields, and read it back.

type Remark<Doc> = { write: (doc: Doc) => string; read: (remark: string) => Partial<Doc> | undefined }
const text = (value: unknown) => String(value ?? '')

/** Several fields as JSON. `names` are the JSON's own names for them; `dated` adds the day. */
export function inJson<Doc extends object>(
  names: Record<string, keyof Doc & string>,
  { dated = false } = {},
): Remark<Doc> {
  return {
    write: doc =>
      JSON.stringify({
        ...(dated && { date: formatDate(new Date(), 'YYYY-MM-DD') }),
        ...Object.fromEntries(Object.entries(names).map(([name, key]) => [name, text(doc[key])])),
      }),
    read(remark) {
      try {
        const stored = JSON.parse(remark) as AnyDoc
        if (stored === null || typeof stored !== 'object') return
        return Object.fromEntries(
          Object.entries(names).map(([name, key]) => [key, stored[name]]),
        ) as Partial<Doc>
      } catch {
        return
      }
    },
  }
}

/** Several fields within a fixed sentence: "迟到{late}次，早退{early}次". */
export function inSentence<Doc extends object>(
  sentence: string,
  { empty = '', ends }: { empty?: string; ends?: { key: keyof Doc & string; options?: string[] } } = {},
): Remark<Doc> {
  const parts = sentence.split(/\{(\w+)\}/)
  const keys = parts.filter((_, place) => place % 2) as (keyof Doc & string)[]
  const escaped = (part: string) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  const pattern = parts.map((part, place) => (place % 2 ? '([\\s\\S]*?)' : escaped(part))).join('')
  const end = ends ? (ends.options ? `(${ends.options.join('|')}|)` : '([\\s\\S]*)') : ''
  const form = new RegExp(`^${pattern}${end}$`)
  return {
    write: doc =>
      parts.map((part, place) => (place % 2 ? text(doc[part as keyof Doc]) || empty : part)).join('') +
      (ends ? text(doc[ends.key]) : ''),
    read(remark) {
      const found = form.exec(remark)
      if (!found) return
      const all = [...keys, ...(ends ? [ends.key] : [])]
      return Object.fromEntries(all.map((key, place) => [key, found[place + 1]])) as Partial<Doc>
    },
  }
}

/** A choice between two words. */
export const eitherOf = <Doc extends { opinion?: string }>(...options: [string, string]) =>
  [{ key: 'opinion', kind: 'radio', options }] as unknown as OpinionField<Doc>[]
