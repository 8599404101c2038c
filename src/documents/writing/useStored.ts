import { ref } from 'vue'
import type { Id } from '@/common/options'
import type { AnyDoc } from '@/components/fields/fields'
import { isLines, linesOf, type AnyPage } from '../rows'
import { factsOf, type Facts } from './facts'
import { identify, recordFacts } from './lostReplies'
import { canGrow } from './changes'
import type { OpenDocument } from './openDocument'

export type StoredRecord = ReturnType<typeof useStored>

/** What this phone knows about the server's record of the document. */
export function useStored(page: AnyPage, opened: OpenDocument) {
  const { doc, rows } = opened

  /** The values in the server's record. */
  let facts: Facts | undefined
  /** The facts were loaded from the server, not taken from a save. */
  let isLoaded = false
  /** The document can't be saved any more, for example because an approver decides on it now. */
  const isClosed = ref(false)
  const whyClosed = ref('')

  /** Takes over the facts of a record that was just loaded. */
  function noteRecord(record: AnyDoc) {
    facts = recordFacts(page, record)
    isLoaded = true
    const closed = page.closed?.(record)
    isClosed.value = !!closed
    whyClosed.value = typeof closed === 'string' ? closed : '已提交审批，现在不能修改'
  }

  /** Gives new lines the ids that they have in the record. Answers the lines that only the record has. */
  const identifyLines = (record: AnyDoc, sentDoc?: AnyDoc) =>
    rows
      .filter(isLines)
      .flatMap(row =>
        identify(row, linesOf(doc, row), linesOf(record, row), sentDoc && linesOf(sentDoc, row)),
      )

  return {
    isClosed,
    whyClosed,
    id: () => (opened.id ?? doc.id) as Id | undefined,
    facts: () => facts,
    loadedFacts: () => (isLoaded ? facts : undefined),
    noteRecord,
    /** Takes over the facts of these lines only. If the record didn't come, the other facts may be old. */
    noteLines(key: string, record?: AnyDoc) {
      if (record && facts) facts = { ...facts, [key]: factsOf(rows, record)[key] ?? '' }
      else isLoaded = false
    },
    /** After a save: the record should now have the sent values. */
    noteSaved(sentFacts: Facts) {
      facts = sentFacts
      isLoaded = false
    },
    identifyLines,
    /**
     * This record was made by a save that had no reply: the document gets its id, and whatever else only the server
     * could tell, as if it had been opened for a change.
     */
    adopt(record: AnyDoc, sentDoc: AnyDoc) {
      Object.assign(doc, { ...record, ...doc, id: record.id as unknown })
      opened.enteredKeys.add('id') // the draft keeps it
      identifyLines(record, sentDoc)
      noteRecord(record)
    },
    /** The record was deleted, or can't be changed any more: the next save makes a new one, with lines of its own. */
    forget() {
      opened.id = doc.id = undefined
      const ownLines = rows.filter(isLines).filter(row => canGrow(row) && !row.choose)
      for (const line of ownLines.flatMap(row => linesOf(doc, row))) delete line.id
    },
  }
}
