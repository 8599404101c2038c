import { onBeforeUnmount } from 'vue'
import type { Id } from '@/common/options'
import { isLost, isUnavailable, isTooEarly, report } from '@/common/request'
import { from, type AnyDoc } from '@/components/fields/fields'
import { askAgain, type Submission } from '@/composables/useSubmit'
import { showToast, useScreen, withLoading } from '@/host'
import { namesOf, type AnyAction, type AnyPage } from '../rows'
import { differences, factsOf, type Facts } from './facts'
import { linesKeyOf, takeOver, toPlain, withoutBlankLines } from './changes'
import { findSent, recordFacts, type SentSave } from './lostReplies'
import type { OpenDocument } from './openDocument'
import type { Draft } from './useDraft'
import { useListBefore } from './useListBefore'
import type { StoredRecord } from './useStored'

const askForNew = {
  message: '服务器上找不到这条记录，可能已被删除。要把填写的内容另存为一条新的吗？',
  confirmText: '另存为新的',
}
const askForAnother = {
  message: '上次提交已经成功，之后填写的内容没有保存。要把现在的内容再提交一份吗？',
  confirmText: '再提交一份',
  cancelText: '不用了',
}
const askToOverwrite = (names: string[]) => ({
  message: `这条记录刚刚被修改过${names.length ? `（${names.join('、')}）` : ''}。仍要保存您填写的内容吗？`,
  confirmText: '仍然保存',
  cancelText: '再看看',
})

/**
 * Sends a document to the server, and never twice: after a lost reply the app looks for the record first. Changes by
 * a colleague are never overwritten without a question.
 */
export function useSaves(page: AnyPage, opened: OpenDocument, stored: StoredRecord, draft: Draft) {
  const { doc, rows, enteredKeys, isTouched } = opened
  const screen = useScreen()
  const sentDoc = () => withoutBlankLines(rows, toPlain(doc))

  /** The document at the time when one of its lines was sent without a reply. `key` is the key of those lines. */
  let lineAttempt: { key: string; doc: AnyDoc } | undefined

  const listBefore = useListBefore(page, doc)
  const loadList = () => stored.id() || listBefore.load()

  const remember = (button: string): SentSave =>
    stored.id()
      ? { doc: sentDoc(), button, factsBefore: stored.loadedFacts() }
      : { doc: sentDoc(), button, idsBefore: listBefore.ids() }

  // --- The whole document, by a button

  const ofDocument = (button: string): Partial<Submission> => ({
    memory: draft.memory,
    afterLostReply: save => findOrAsk(save as SentSave | undefined, button),
    checkBeforeSending: mayOverwrite,
    rememberForRetry: () => remember(button),
  })

  /** Loads the record before the save. If a colleague has changed it, the user is asked; a closed one isn't saved. */
  async function mayOverwrite(): Promise<boolean> {
    const id = stored.id()
    if (!id || !page.load || !stored.facts()) return true
    const seenFacts = stored.loadedFacts()
    let record: AnyDoc
    try {
      record = await withLoading('处理中...', () => page.load!(String(id)))
    } catch (failure) {
      if (!page.newestRecords || !isUnavailable(failure) || !(await screen.confirm(askForNew))) throw failure
      stored.forget()
      return true
    }
    stored.identifyLines(record, lineAttempt?.doc)
    stored.noteRecord(record)
    if (stored.isClosed.value) {
      draft.forget()
      Object.assign(doc, record)
      showToast(stored.whyClosed.value)
      return false
    }
    const changedKeys = changedByOthers(seenFacts)
    lineAttempt = undefined
    if (!changedKeys.length) return true
    const theirKeys = changedKeys.filter(key => !enteredKeys.has(key))
    takeOver(rows, doc, Object.fromEntries(theirKeys.map(key => [key, record[key] as unknown])))
    return screen.confirm(askToOverwrite(namesOf(page.sections, doc, changedKeys)))
  }
  /** The fields in which the record has changed since the user saw it, and differs from what is saved now. */
  function changedByOthers(seenFacts?: Facts): string[] {
    if (!seenFacts) return [] // after the user's own save there is nothing to compare with
    const facts = stored.facts()!
    const unlikeDoc = differences(facts, recordFacts(page, doc), true)
    // Lines whose reply was lost are the user's own.
    return differences(facts, seenFacts, true).filter(
      key => key !== lineAttempt?.key && unlikeDoc.includes(key),
    )
  }

  /**
   * After a lost reply: looks for the record, and asks the user if that isn't clear. True sends again, 'done' means that
   * the save has arrived.
   */
  async function findOrAsk(save: SentSave | undefined, button: string): Promise<boolean | 'done'> {
    const record = save?.doc && (await findSent(page, save, stored.id()).catch(askInstead))
    if (record === 'none') return true
    if (!record) return screen.confirm(askAgain)
    const isUnchanged = !differences(factsOf(rows, save!.doc), factsOf(rows, doc), true).length
    // Where records can't be opened again, each save makes another one.
    const isClosed = !page.load || !!page.closed?.(record)
    if (isUnchanged && (isClosed || save!.button === button)) return 'done'
    if (isClosed) {
      listBefore.add(record.id as Id)
      if (!(await screen.confirm(askForAnother))) return 'done'
      stored.forget()
      return true
    }
    stored.adopt(record, save!.doc)
    return true
  }

  /** The user needn't decide what the app can find out with the next try. */
  function askInstead(failure: unknown): void {
    if (isTooEarly(failure)) throw failure
    report(failure)
  }

  // --- Lines that the server stores one by one

  const ofLine = (key: string, line: AnyDoc): Partial<Submission> => ({
    async afterLostReply() {
      const record = !line.id && stored.id() && (await page.load?.(String(stored.id())))
      const isClear = record && !stored.identifyLines(record, lineAttempt?.doc).length
      // A line with an id can be saved twice without harm.
      return !!line.id || isClear || screen.confirm(askAgain)
    },
    rememberForRetry: () => void (lineAttempt = { key, doc: toPlain(doc) }),
  })
  /** After a line was saved or removed: these lines in the record are now the user's own. */
  async function lineSaved(key: string): Promise<void> {
    lineAttempt = undefined
    const record = page.load && (await page.load(String(stored.id())).catch(report))
    stored.noteLines(key, record || undefined)
    if (!record || !stored.facts()) return
    if (differences(factsOf(rows, doc), stored.facts()!, true).length) draft.keep()
    else draft.forget()
  }

  // --- Autosave

  const { autosave } = page
  let running: Promise<void> | undefined
  function autosaveNow() {
    if (running || !isTouched.value || stored.isClosed.value || !screen.inFront() || !draft.isOwn()) return
    loadList() // it may have failed before
    if (listBefore.isLoading()) return // the next turn is soon enough
    if (autosave!.needs.some(key => !String(doc[key] ?? '').trim())) return
    running = storeDraft()
      .catch(report)
      .finally(() => (running = undefined))
  }
  async function storeDraft(): Promise<void> {
    const attempt = draft.attempt()
    if (attempt) {
      const save = attempt.remembered as SentSave | undefined
      const record = save && (await findSent(page, save, stored.id()))
      // A stored document can be saved twice without harm. For a new one, the next save by a button asks the user.
      if (!record && !stored.id()) return
      if (record && record !== 'none') stored.adopt(record, save.doc)
      draft.noteAttempt()
      if (stored.isClosed.value) return
    }
    const save = remember('')
    draft.noteAttempt({ remembered: save })
    try {
      const answer = await autosave!.run(save.doc)
      // Not every reply names the new document: then its list does.
      const record = answer?.id ? answer : !doc.id && (await findSent(page, save))
      if (record && record !== 'none') doc.id = record.id
      if (!doc.id) return // the next save looks for it again
    } catch (failure) {
      if (!isLost(failure)) draft.noteAttempt()
      throw failure
    }
    stored.noteSaved(factsOf(rows, save.doc))
    draft.isRestored.value = false // the server has it now: beginning anew would no longer undo it
    if (!opened.id) draft.belongTo(doc.id as Id)
    // What was typed in the meantime isn't saved yet.
    if (JSON.stringify({ ...save.doc, id: doc.id as unknown }) === JSON.stringify(sentDoc()))
      isTouched.value = false
    draft.noteAttempt()
  }

  /** Saves every half a minute while `isIdle`, once the fields that it needs are there. */
  function startAutosave(isIdle: () => boolean) {
    if (!autosave) return
    const timer = setInterval(() => isIdle() && autosaveNow(), 30_000)
    onBeforeUnmount(() => clearInterval(timer))
  }

  return {
    sentDoc,
    loadList,
    forgetList: listBefore.forget,
    /** How a button saves the document, or the line that it stands on. An autosave that runs now ends first. */
    async settingsOf({ label }: AnyAction, target: AnyDoc): Promise<Partial<Submission>> {
      const linesKey = linesKeyOf(rows, doc, target)
      if (target !== doc) return linesKey ? ofLine(linesKey, target) : {}
      if (running) await withLoading('处理中...', running)
      return ofDocument(from(label, doc) ?? '')
    },
    lineSaved,
    startAutosave,
  }
}
