import { ref, type Ref } from 'vue'
import type { Id } from '@/common/options'
import type { AnyDoc } from '@/components/fields/fields'
import { factsOf, type Facts } from './facts'
import { isLines, type AnyPage, type AnyRow } from '../rows'
import { factsOfStored, identify } from './sent'
import { linesOf } from './writing'

/** The document that is being written. */
export interface Paper {
  doc: AnyDoc
  rows: AnyRow[]
  /** Under which id it was opened; a new one gets its own with the first save. */
  id?: string
  /** The fields that the user has entered. */
  own: Set<string>
  /** Something has been entered that isn't saved. */
  isTouched: Ref<boolean>
}

export type Stored = ReturnType<typeof useStored>

/** What the server has of a document that is being written, as far as this phone knows. */
export function useStored(page: AnyPage, paper: Paper) {
  const { doc, rows } = paper

  /** What its record said when it was last seen; exactly so, unless it follows from what was sent. */
  let facts: Facts | undefined
  let isExact = false
  /** Somebody decides on it by now, or has: it is only read. */
  const isClosed = ref(false)
  const whyClosed = ref('')

  function look(record: AnyDoc) {
    facts = factsOfStored(page, record)
    isExact = true
    const closed = page.closed?.(record)
    isClosed.value = !!closed
    whyClosed.value = typeof closed === 'string' ? closed : '已提交审批，现在不能修改'
  }

  /** New lines have got ids there; answers the lines that only the server has. */
  const identifyLines = (record: AnyDoc, was?: AnyDoc) =>
    rows
      .filter(isLines)
      .flatMap(row => identify(row, linesOf(doc, row), linesOf(record, row), was && linesOf(was, row)))

  return {
    isClosed,
    whyClosed,
    id: () => (paper.id ?? doc.id) as Id | undefined,
    facts: () => facts,
    exactFacts: () => (isExact ? facts : undefined),
    look,
    /** Of its record only these lines are looked at; without one nobody knows what else it says. */
    lookAtLines(key: string, record?: AnyDoc) {
      if (record && facts) facts = { ...facts, [key]: factsOf(rows, record)[key] ?? '' }
      else isExact = false
    },
    /** It says by now what was sent; what else has become of it there isn't known. */
    expect(sent: Facts) {
      facts = sent
      isExact = false
    },
    identifyLines,
    /** The server has the document, though no reply had told. */
    adopt(record: AnyDoc, was: AnyDoc) {
      doc.id = record.id as unknown
      identifyLines(record, was)
      look(record)
    },
    /** It was deleted: what is written goes on as a new one. */
    isGone: () => void (paper.id = doc.id = undefined),
  }
}
