import { isSame, type Id } from '@/common/options'
import { isNone, type AnyDoc } from '@/components/fields/fields'
import { agree, differences, factsOf, isNewer, type Facts } from './facts'
import type { AnyLines, AnyPage } from '../rows'
import { rowsOf } from './writing'

// What has become of a save that had no reply. No clock tells: only a record that wasn't there before can be it.

/** What is remembered of a save while it is under way. */
export interface Sent {
  doc: AnyDoc
  /** The button that sent it. */
  by: string
  /** The records that were there before it, the newest first; missing when that couldn't be learnt. */
  before?: Id[]
  /** What the record said before it, where there was one. */
  seen?: Facts
}

/** Nobody waits long for a list that is only needed should the reply be lost. */
const patience = 4000

/** What a stored record says, and how it stands: a draft that was submitted unchanged isn't what it was. */
export const factsOfStored = (page: AnyPage, record: AnyDoc): Facts => ({
  status: page.tag?.(record)?.label ?? '',
  ...factsOf(rowsOf(page.sections), record),
})

export async function storedBefore(page: AnyPage, doc: AnyDoc): Promise<Id[] | undefined> {
  const late = new Promise<undefined>(resolve => setTimeout(resolve, patience))
  const found = await Promise.race([page.stored?.(doc).catch(() => undefined), late])
  if (!found) return
  const ids = found.map(({ id }) => id as Id)
  if (ids.some(isNone)) return
  // A list that begins with the oldest has the newest on another page.
  if (!page.isSent && ids.length > 1 && isNewer(ids.at(-1)!, ids[0]!)) return
  return ids
}

/** Where the page knows its own, it may be an older record that has come to its user only now. */
function isAdded({ isSent }: AnyPage, id: Id, before: Id[]): boolean {
  return isSent ? !before.some(one => isSame(one, id)) : isNewer(id, before[0] ?? '')
}

/**
 * The record that the save has made or changed; "none" when it didn't arrive, nothing when that isn't clear. `id` is
 * that of a record that was there before.
 */
export async function findSent(page: AnyPage, sent: Sent, id?: Id): Promise<AnyDoc | 'none' | undefined> {
  const rows = rowsOf(page.sections)
  const facts = factsOf(rows, sent.doc)
  const isSent = (found: AnyDoc) => page.isSent?.(found, sent.doc) ?? agree(factsOf(rows, found), facts)

  if (id && page.load) {
    const now = await page.load(String(id))
    if (page.isSent) return isSent(now) ? now : 'none'
    if (page.closed?.(now)) return now
    if (sent.seen && !differences(factsOfStored(page, now), sent.seen, true).length) return 'none'
    return isSent(now) ? now : undefined
  }

  const { before } = sent
  if (!page.stored || !before) return
  const newer = (await page.stored(sent.doc)).filter(({ id }) => isAdded(page, id as Id, before))
  if (!newer.length) return 'none'
  for (const one of newer.slice(0, 3)) {
    const whole = page.load ? await page.load(String(one.id)) : one
    if (isSent(whole)) return whole
  }
}

/**
 * New lines that the server has stored by now go on under its ids: those that say what it has, or said so when they
 * were sent. Answers what it has beside them.
 */
export function identify({ rows }: AnyLines, lines: AnyDoc[], stored: AnyDoc[], sent = lines): AnyDoc[] {
  const isNew = ({ id }: AnyDoc) => isNone(id)
  const isKnown = (id: unknown) => lines.some(line => isSame(line.id, id))
  const others = new Set(stored.filter(({ id }) => !isNone(id) && !isKnown(id)))
  const [fresh, former] = [lines.filter(isNew), sent.filter(isNew)]
  for (const [place, line] of fresh.entries()) {
    const said = [line, ...(former.length === fresh.length ? [former[place]!] : [])].map(one =>
      factsOf(rows, one),
    )
    const found = [...others].find(one => said.some(facts => agree(factsOf(rows, one), facts)))
    if (!found) continue
    Object.assign(line, { ...found, ...line, id: found.id as Id })
    others.delete(found)
  }
  return [...others]
}
