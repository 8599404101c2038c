import { ref } from 'vue'
import type { Id } from '@/common/options'
import { report } from '@/common/request'
import { asOptions, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { recordName, useKept, type Kept } from '@/composables/useKept'
import type { Attempt, Memory } from '@/composables/useSubmit'
import { showToast, useScreen } from '@/host'
import { isField, isLines, type AnyPage } from '../rows'
import { differences, factsOf, type Facts } from './facts'
import { findSent, type SentSave } from './sent'
import type { OpenDocument, StoredRecord } from './useStored'
import { intoLines, settle, toPlain } from './writing'

/** What the user has entered, as the phone keeps it until the server has it. */
interface KeptDraft extends Kept<AnyDoc> {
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

export type Draft = ReturnType<typeof useDraft>

/**
 * What the phone keeps of a document that is being written, until the server has it. It lies under the screen's
 * address and `name`; without a name nothing is kept.
 */
export function useDraft(page: AnyPage, opened: OpenDocument, stored: StoredRecord, name?: string) {
  const { doc, rows, enteredKeys, isTouched } = opened
  const screen = useScreen()

  /** A stored document has one place, however it is opened. */
  const placeOf = (id?: Id) => (id ? recordName(screen.path, id) : screen.address) + name
  const kept = name === undefined ? undefined : useKept<AnyDoc, KeptDraft>(placeOf(opened.id))
  let keptDraft = kept?.found
  let filledByChoice: Record<string, string[]> = {}
  const isRestored = ref(false)

  /** One for the whole document, whichever button sent it: the names in a `Memory` don't count here. */
  let attempt: Attempt | undefined
  const memory: Memory | undefined = kept && {
    read: () => attempt,
    write(_, newAttempt) {
      attempt = newAttempt
      if (attempt || isTouched.value) keep()
      else kept.forget()
    },
  }
  function keep() {
    const writing = toPlain(Object.fromEntries([...enteredKeys].map(key => [key, doc[key] as unknown])))
    kept?.keep({ writing, filledByChoice, attempt, recordFacts: stored.facts() })
  }
  function forget() {
    kept?.forget()
    keptDraft = attempt = undefined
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
   * Where a save had arrived after all, nothing is left to put back, and it is answered.
   */
  async function restore(): Promise<SentSave | void> {
    const draft = keptDraft
    if (!draft || isTouched.value) return
    const arrivedSave = stored.isClosed.value ? undefined : await findArrived(draft)
    if (stored.isClosed.value || arrivedSave) {
      kept?.forget()
      return arrivedSave
    }
    const keys = Object.keys(draft.writing)
    const docFacts = factsOf(rows, doc, keys)
    const changedByDraft = differences(docFacts, factsOf(rows, { ...doc, ...draft.writing }, keys), true)
    const changedSince = draft.recordFacts ? differences(docFacts, draft.recordFacts) : []
    const isInConflict = changedSince.some(key => keys.includes(key) && changedByDraft.includes(key))
    if (isInConflict && !(await screen.confirm(askToRestore))) return

    filledByChoice = draft.filledByChoice ?? {}
    attempt = draft.attempt
    const record = { ...doc }
    const writing = enteredIn(draft)
    settle(rows, doc, doc, writing)
    Object.assign(doc, writing)
    stored.identifyLines(record)
    const isUnsaved = differences(docFacts, factsOf(rows, doc, keys), true).length > 0
    if (!isUnsaved) {
      if (!attempt) kept?.forget()
      return
    }
    keys.forEach(key => enteredKeys.add(key))
    isTouched.value = isRestored.value = true
    rows.filter(isField).forEach(field => void askAnew(field).catch(report))
  }

  /** The draft's fields. Lines that come from the server are as they are there now, with what was typed in them. */
  function enteredIn({ writing }: KeptDraft): AnyDoc {
    const filledKeys = Object.values(filledByChoice).flat()
    const lines = rows.filter(isLines).filter(({ key }) => key in writing && !filledKeys.includes(key))
    const merged = lines.map(row => [row.key, intoLines(row, doc[row.key], writing[row.key] as AnyDoc[])])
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
    // The document had saved itself, and is still being written: empty lists keep their one blank line.
    const emptyLists = rows.filter(row => isLines(row) && !record[row.key]?.length)
    const blankLines = emptyLists.map(({ key }) => [key, doc[key!]])
    Object.assign(doc, record, Object.fromEntries(blankLines))
    stored.update(record)
    belongTo(record.id as Id)
    return save
  }

  /** What a choice has filled in may have changed on the server since. */
  async function askAnew(field: AnyField): Promise<void> {
    const keys = (filledByChoice[field.key] ?? []).filter(key => !rows.some(row => row.key === key))
    if (!keys.length || !field.fills) return
    let chosen = doc[field.key] as unknown
    if ('options' in field && typeof field.options === 'function') {
      const offered = asOptions(await field.options(doc))
      const option = offered.find(({ value }) => String(value) === String(chosen))
      if (!option) return
      chosen = option.record ?? chosen
    }
    const fills: AnyDoc = await field.fills(chosen, doc)
    for (const key of keys) if (key in fills) doc[key] = fills[key] as unknown
  }

  return {
    isRestored,
    /** Of the save that is under way, or had no reply. */
    memory,
    keep,
    forget,
    restore,
    belongTo,
    /** Remembers what the choice in this field has filled in. */
    noteFilled: (field: AnyField, fills: AnyDoc) => void (filledByChoice[field.key] = Object.keys(fills)),
    /** Nobody else has logged in since. */
    isOwn: () => !!kept?.isOwn(),
    keptAs: kept?.name,
  }
}
