import { failingIn } from '@/common/checks'
import { from, isNone, problemOf, type AnyDoc } from '@/components/fields/fields'
import {
  isCustom,
  isField,
  isLines,
  isSeen,
  linesOf,
  numbered,
  rowsOf,
  type AnyLines,
  type AnyRow,
  type AnySection,
} from '../rows'
import { canGrow, isBlank, rowsOfLine } from './changes'

/** A missing or wrong entry, which stops a save. */
export interface Problem {
  target: AnyDoc
  key: string
  sentence: string
  /** The name of the line, if there are several. Only the notice shows it. */
  line?: string
  /** The notice, if it is another sentence. */
  notice?: string
  /** A required field is empty. */
  isMissing?: boolean
  /** The problem is about files, which may still be uploading. */
  isFile?: boolean
}
/** The whole sentence, for a notice far from the field: the line stands before the name of what is asked for. */
export const noticeOf = ({ line = '', sentence, notice }: Problem) =>
  notice ??
  (line.endsWith('：') ? line + sentence : sentence.replace(/^(请输入|请选择|请上传)?/, `$1${line}`))

/**
 * What stops a save of the document, or of one line that has a button of its own; from top to bottom. If `needs` is
 * given, only these fields count. Other blank lines don't stop a save.
 */
export function problems(
  sections: AnySection[],
  doc: AnyDoc,
  needs?: string[],
  savedLine?: AnyDoc,
): Problem[] {
  const isNeeded = ({ key }: { key?: string }) => !needs || (key !== undefined && needs.includes(key))
  const found = sections
    .filter(section => isSeen(section, doc))
    .flatMap(({ rows = [], title }) =>
      rows
        .filter(row => savedLine || isNeeded(row))
        .flatMap(row => problemsOf(row, doc, rowsOf(sections), from(title, doc), savedLine)),
    )
  return savedLine ? found.filter(one => one.target === savedLine && isNeeded(one)) : found
}

function problemsOf(
  row: AnyRow,
  doc: AnyDoc,
  siblings: AnyRow[],
  title?: string,
  savedLine?: AnyDoc,
): Problem[] {
  if (!isSeen(row, doc)) return []
  if (isCustom(row)) {
    const sentence = failingIn(row.checks?.(doc))
    return sentence ? [{ target: doc, key: '', sentence }] : []
  }
  if (isLines(row)) return problemsInLines(row, doc, title, savedLine)
  if (!isField(row)) return []
  const nameOf = (key: string) =>
    from(siblings.filter(isField).find(field => field.key === key)?.label, doc) ?? ''
  const sentence = problemOf(row, doc, title, nameOf)
  const isFile = row.kind === 'files' || row.kind === 'pictures'
  return sentence ? [{ target: doc, key: row.key, sentence, isMissing: isNone(doc[row.key]), isFile }] : []
}

function problemsInLines(row: AnyLines, doc: AnyDoc, title = '', savedLine?: AnyDoc): Problem[] {
  const lines = linesOf(doc, row)
  const written = canGrow(row) ? lines.filter(line => line === savedLine || !isBlank(row, line)) : lines
  const required = from(row.required, doc)
  const isEmpty = required && !written.length
  const asked = typeof required === 'string' ? required : undefined
  const request = asked ?? `请填写${typeof row.label === 'string' ? row.label : title}`
  const sentence = isEmpty ? request : failingIn(row.checks?.(doc))

  function nameOf(line: AnyDoc): string {
    const number = lines.indexOf(line) + 1
    if (row.counted) return `第${number}${row.counted}`
    if (lines.length < 2) return ''
    return `${row.label ? numbered(row.label, number) : `第${number}项`}：`
  }
  const inLines = (isEmpty ? lines.slice(0, 1) : written).flatMap((line, place) =>
    rowsOfLine(row, place)
      .flatMap(each => problemsOf(each, line, row.rows, title))
      .map(problem => ({
        ...problem,
        line: nameOf(line) + (problem.line ?? ''),
        // What the first line must have is asked for by the sentence that asks for a line.
        notice: !place && row.requiredInFirst?.includes(problem.key) ? asked : undefined,
      })),
  )
  // The errors in the first line are enough: no other sentence says that a line is needed.
  if (isEmpty && inLines.length) return inLines
  return [...inLines, ...(sentence ? [{ target: doc, key: row.key, sentence }] : [])]
}
