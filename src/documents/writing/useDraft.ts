import { ref } from 'vue'
import type { Id } from '@/common/options'
import { report } from '@/common/request'
import { asOptions, type AnyDoc, type AnyField, type DateField } from '@/components/fields/fields'
import { recordName, useKept, type Kept } from '@/composables/useKept'
import type { Attempt, Memory } from '@/composables/useSubmit'
import { showToast, useScreen } from '@/host'
import { isField, isLines, isWritten, type AnyPage, type AnyRow } from '../rows'
import { differences, factsOf, type Facts } from './facts'
import { applyChange, mergeLines, toPlain, withOneLine } from './changes'
import { findSent, type SentSave } from './lostReplies'
import type { OpenDocument } from './openDocument'
import type { StoredRecord } from './useStored'

/** What the user has entered, as the phone keeps it until the server has it. */
interface KeptDraft extends Kept<AnyDoc> {
  /** Of a new document: whoever goes on with it tomorrow still writes about the day that it began with. */
  days?: AnyDoc
  /** For each field with a choice: the keys that the choice has filled in. They are loaded again after a restart. */
  filledByChoice?: Record<string, string[]>
  /** The draft was sent, and no reply has come yet. */
  attempt?: Attempt
  /** The facts of the server's record at that time. */
  recordFacts?: Facts
}

const askToRestore = {
  message: '这条记录之后有过修改。要恢复您上次未保存的内容吗？',
  confirmText: '恢复',
  cancelText: '不恢复',
}

/** The days and times that a document has, whether the user has entered them or not. */
function daysIn(rows: AnyRow[], doc: AnyDoc): AnyDoc {
  const fields = rows.filter(isField).filter(({ kind }) => kind === 'date' || kind === 'time')
  const keys = fields.flatMap(field => [field.key, (field as DateField<AnyDoc>).dayKey ?? field.key])
  return Object.fromEntries(keys.filter(key => doc[key]).map(key => [key, doc[key] as unknown]))
}

export type Draft = ReturnType<typeof useDraft>

/**
 * What the phone keeps of a document that is being written, until the server has it. It lies under the screen's
 * address and `name`; without a name nothing is kept.
 */
export function useDraft(page: AnyPage, opened: OpenDocument, stored: StoredRecord, name?: string) {
  const { doc, rows, enteredKeys, entries, isTouched } = opened
  const screen = useScreen()

  /** A stored document has one place, however it is opened. */
  const placeOf = (id?: Id) => (id ? recordName(screen.path, id) : screen.address) + name
  const kept = name === undefined ? undefined : useKept<AnyDoc, KeptDraft>(placeOf(opened.id))
  let filledByChoice: Record<string, string[]> = {}
  const isRestored = ref(false)

  let attempt: Attempt | undefined
  function noteAttempt(newAttempt?: Attempt) {
    attempt = newAttempt
    if (attempt || isTouched.value) keep()
    else kept?.forget()
  }
  const keep = () =>
    kept?.keep({
      writing: toPlain(entries()),
      days: stored.id() ? undefined : daysIn(rows, doc),
      filledByChoice,
      attempt,
      recordFacts: stored.facts(),
    })
  function forget() {
    kept?.forget()
    attempt = undefined
    isTouched.value = isRestored.value = false
    enteredKeys.clear()
  }
  /** The screen shows a stored document from now on, also after a reload. */
  function belongTo(id: Id) {
    screen.readdress({ id })
    kept?.move(placeOf(id))
  }

  // --- Restoring

  /**
   * Puts back what was entered before the app or the screen was left. All other fields stay as the server tells them.
   * If a save had arrived after all, nothing is put back, and that save is answered.
   */
  async function restore(): Promise<SentSave | void> {
    const draft = kept?.found
    if (!draft || isTouched.value) return
    const arrivedSave = stored.isClosed.value ? undefined : await findArrived(draft)
    if (isTouched.value) return // the app was shown again meanwhile, and has put it back already
    if (stored.isClosed.value || arrivedSave) {
      kept?.forget()
      return arrivedSave
    }
    if (isInConflict(draft) && !(await screen.confirm(askToRestore))) return // asked again next time

    filledByChoice = draft.filledByChoice ?? {}
    attempt = draft.attempt
    const keys = Object.keys(draft.writing)
    const record = { ...doc }
    const facts = factsOf(rows, doc, keys)
    const restored = enteredIn(draft)
    applyChange(rows, doc, doc, restored)
    Object.assign(doc, restored)
    stored.identifyLines(record)
    if (!differences(facts, factsOf(rows, doc, keys), true).length) {
      if (!attempt) kept?.forget() // the record says the same
      return
    }
    Object.assign(doc, draft.days)
    keys.forEach(key => enteredKeys.add(key))
    isTouched.value = isRestored.value = true
    rows.filter(isField).forEach(field => void refill(field).catch(report))
  }

  /** Whether the record has changed since, in a field that the draft changes too. */
  function isInConflict({ writing, recordFacts }: KeptDraft): boolean {
    if (!recordFacts) return false
    const keys = Object.keys(writing)
    const facts = factsOf(rows, doc, keys)
    const changedByDraft = differences(facts, factsOf(rows, { ...doc, ...writing }, keys), true)
    return differences(facts, recordFacts).some(key => keys.includes(key) && changedByDraft.includes(key))
  }

  /** The draft's fields. Lines that come from the server are as they are there now, with what was typed in them. */
  function enteredIn({ writing }: KeptDraft): AnyDoc {
    const filledKeys = Object.values(filledByChoice).flat()
    const lines = rows.filter(isLines).filter(({ key }) => key in writing && !filledKeys.includes(key))
    const merged = lines.map(row => [row.key, mergeLines(row, doc[row.key], writing[row.key] as AnyDoc[])])
    return { ...writing, ...Object.fromEntries(merged) }
  }

  /** The save of this draft, if only its reply was lost. */
  async function findArrived({ attempt: lastAttempt, writing }: KeptDraft): Promise<SentSave | undefined> {
    const save = lastAttempt?.remembered as SentSave | undefined
    if (!save?.doc || (opened.id && !save.button)) return
    const record = await findSent(page, save, stored.id()).catch(() => undefined)
    if (!record || record === 'none') return
    const writtenSince = differences(
      factsOf(rows, { ...save.doc, ...writing }),
      factsOf(rows, save.doc),
      true,
    )
    if (writtenSince.length) return
    if (save.button || page.closed?.(record)) {
      showToast('上次提交的内容已经保存', undefined, 2500)
      return save
    }
    // The document had saved itself, and is still being written.
    Object.assign(doc, withOneLine(rows, record))
    stored.noteRecord(record)
    belongTo(record.id as Id)
    return save
  }

  /** What a choice has filled in may have changed on the server since. */
  async function refill(field: AnyField): Promise<void> {
    const keys = (filledByChoice[field.key] ?? []).filter(key => !isWritten(rows, key))
    if (!keys.length || !field.fills) return
    let chosen = doc[field.key] as unknown
    if ('options' in field && typeof field.options === 'function') {
      const offered = asOptions(await field.options(doc))
      const option = offered.find(({ value }) => String(value) === String(chosen))
      if (!option) return
      chosen = option.record ?? chosen
    }
    const filled: AnyDoc = await field.fills(chosen, doc, doc)
    for (const key of keys) if (key in filled) doc[key] = filled[key] as unknown
  }

  return {
    isRestored,
    /** The save that is under way, or had no reply. */
    attempt: () => attempt,
    noteAttempt,
    /** Where `useSubmit` keeps the attempt: one for the whole document, whichever button sent it. */
    memory: kept && ({ read: () => attempt, write: (_, next) => noteAttempt(next) } satisfies Memory),
    keep,
    forget,
    restore,
    belongTo,
    /** Remembers what the choice in this field has filled in. */
    noteFilled: (field: AnyField, filled: AnyDoc) => void (filledByChoice[field.key] = Object.keys(filled)),
    /** Nobody else has logged in since. */
    isOwn: () => !!kept?.isOwn(),
    keptAs: kept?.name,
  }
}
