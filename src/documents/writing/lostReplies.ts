import { isNewer, isSame, type Id } from '@/common/options'
import { isNone, type AnyDoc } from '@/components/fields/fields'
import { rowsOf, type AnyLines, type AnyPage } from '../rows'
import { agree, differences, factsOf, type Facts } from './facts'

// What has become of a save whose reply was lost. Phones have wrong clocks, so no times are compared: a new record is
// one that the user's list didn't have before the save.

/** A save, as the phone remembers it until the reply comes. */
export interface SentSave {
  /** The document as it was sent. */
  doc: AnyDoc
  /** The button that sent it; empty where the document saved itself. */
  button: string
  /** Of a new document: the ids in the user's list before the save. Missing if the list didn't come. */
  idsBefore?: Id[]
  /** Of a stored document: what its record said before the save. */
  factsBefore?: Facts
}

/** What a stored record says, together with its state: a draft that is submitted unchanged differs in that alone. */
export const recordFacts = (page: AnyPage, record: AnyDoc): Facts => ({
  status: page.tag?.(record)?.label ?? '',
  ...factsOf(rowsOf(page.sections), record),
})

/** The ids in the user's list, the newest first; nothing where a new record couldn't be told from them. */
export async function listedIds(list: Promise<AnyDoc[]>, { isSent }: AnyPage): Promise<Id[] | undefined> {
  const ids = (await list).map(({ id }) => id as Id)
  if (ids.some(isNone)) return
  // Where the oldest come first, the newest are on another page.
  const isUpsideDown = ids.length > 1 && isNewer(ids.at(-1)!, ids[0]!)
  return isUpsideDown && !isSent ? undefined : ids
}

/**
 * The record that a save has made or changed. "none" means that the save didn't arrive; without an answer nobody
 * knows. `id` is given where the record was there before the save.
 */
export async function findSent(page: AnyPage, save: SentSave, id?: Id): Promise<AnyDoc | 'none' | undefined> {
  const rows = rowsOf(page.sections)
  const sentFacts = factsOf(rows, save.doc)
  const isSent = (record: AnyDoc) =>
    page.isSent?.(record, save.doc) ?? agree(factsOf(rows, record), sentFacts)

  if (id && page.load) {
    const record = await page.load(String(id))
    if (page.isSent) return isSent(record) ? record : 'none'
    if (page.closed?.(record)) return record
    const { factsBefore } = save
    if (factsBefore && !differences(recordFacts(page, record), factsBefore, true).length) return 'none'
    return isSent(record) ? record : undefined
  }

  const { idsBefore } = save
  if (!page.newestRecords || !idsBefore) return
  // With an `isSent` the list may also bring older records that have come to this user only now.
  const isNew = (id: Id) =>
    page.isSent ? !idsBefore.some(before => isSame(before, id)) : isNewer(id, idsBefore[0] ?? '')
  const newRecords = (await page.newestRecords(save.doc)).filter(({ id }) => isNew(id as Id))
  for (const listed of newRecords.slice(0, 3)) {
    const record = page.load ? await page.load(String(listed.id)) : listed
    if (isSent(record)) return record
  }
  return newRecords.length || page.hidesRecords ? undefined : 'none'
}

/**
 * Gives new lines the ids under which the server has stored them by now. A line is recognised by its values, those of
 * now or those that were sent. Answers the stored lines that match none.
 */
export function identify({ rows }: AnyLines, lines: AnyDoc[], stored: AnyDoc[], sent = lines): AnyDoc[] {
  const isNew = ({ id }: AnyDoc) => isNone(id)
  const [newLines, newSent] = [lines.filter(isNew), sent.filter(isNew)]
  const others = new Set(stored.filter(({ id }) => !isNone(id) && !lines.some(line => isSame(line.id, id))))
  for (const [place, line] of newLines.entries()) {
    const asSent = newSent.length === newLines.length ? newSent[place]! : line
    const facts = [line, asSent].map(version => factsOf(rows, version))
    const found = [...others].find(other => facts.some(each => agree(factsOf(rows, other), each)))
    if (!found) continue
    Object.assign(line, { ...found, ...line, id: found.id as Id })
    others.delete(found)
  }
  return [...others]
}
