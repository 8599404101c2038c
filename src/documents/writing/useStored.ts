import { ref, type Ref } from 'vue'
import type { Id } from '@/common/options'
import type { AnyDoc } from '@/components/fields/fields'
import { isLines, type AnyPage, type AnyRow } from '../rows'
import { factsOf, type Facts } from './facts'
import { identify, recordFacts } from './sent'
import { linesOf } from './writing'

/** The document that is being written. */
export interface OpenDocument {
  doc: AnyDoc
  rows: AnyRow[]
  /** Under which id it was opened; a new one gets its own with the first save. */
  id?: string
  /** The fields that the user has entered. */
  enteredKeys: Set<string>
  /** Something has been entered that isn't saved. */
  isTouched: Ref<boolean>
}

export type StoredRecord = ReturnType<typeof useStored>

/** What this phone knows of the record that the server has of the document. */
export function useStored(page: AnyPage, document: OpenDocument) {
  const { doc, rows } = document

  /** What the record says. */
  let facts: Facts | undefined
  /** The facts were read there, not concluded from what was sent. */
  let isRead = false
  /** Somebody decides on it by now, or has: it is only read. */
  const isClosed = ref(false)
  const whyClosed = ref('')

  /** Takes note of a record that has just been read. */
  function note(record: AnyDoc) {
    facts = recordFacts(page, record)
    isRead = true
    const closed = page.closed?.(record)
    isClosed.value = !!closed
    whyClosed.value = typeof closed === 'string' ? closed : '已提交审批，现在不能修改'
  }

  /** Gives new lines the ids that they have in the record; answers the lines that only the record has. */
  const identifyLines = (record: AnyDoc, sentDoc?: AnyDoc) =>
    rows
      .filter(isLines)
      .flatMap(row =>
        identify(row, linesOf(doc, row), linesOf(record, row), sentDoc && linesOf(sentDoc, row)),
      )

  return {
    isClosed,
    whyClosed,
    id: () => (document.id ?? doc.id) as Id | undefined,
    facts: () => facts,
    readFacts: () => (isRead ? facts : undefined),
    note,
    /** Takes note of these lines alone. Without a record nobody knows what else it says. */
    noteLines(key: string, record?: AnyDoc) {
      if (record && facts) facts = { ...facts, [key]: factsOf(rows, record)[key] ?? '' }
      else isRead = false
    },
    /** The server has agreed to a save: the record says what was sent. */
    conclude(sentFacts: Facts) {
      facts = sentFacts
      isRead = false
    },
    identifyLines,
    /** A save without a reply has made this record: the document goes on under its id. */
    adopt(record: AnyDoc, sentDoc: AnyDoc) {
      doc.id = record.id as unknown
      identifyLines(record, sentDoc)
      note(record)
    },
    /** The record was deleted: what is written goes on as a new document. */
    forget: () => void (document.id = doc.id = undefined),
  }
}
