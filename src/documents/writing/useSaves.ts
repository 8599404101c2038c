import { onBeforeUnmount } from 'vue'
import type { Id } from '@/common/options'
import { isLost, isMissing, report } from '@/common/request'
import type { AnyDoc, AnyField } from '@/components/fields/fields'
import { askAgain, type Submission } from '@/composables/useSubmit'
import { showToast, useScreen, withLoading } from '@/host'
import { differences, factsOf } from './facts'
import { labelOf, type AnyPage } from '../rows'
import { factsOfStored, findSent, storedBefore, type Sent } from './sent'
import type { DraftOnDevice } from './useDraft'
import type { Paper, Stored } from './useStored'
import { toPlain, withoutBlankLines } from './writing'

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
 * The way of a document to the server: sent once, looked for when a reply was lost, and never put over what somebody
 * else has written meanwhile.
 */
export function useSaves(page: AnyPage, paper: Paper, stored: Stored, draft: DraftOnDevice) {
  const { doc, rows, own, isTouched } = paper
  const { memory } = draft
  const screen = useScreen()
  const sent = () => withoutBlankLines(rows, toPlain(doc))
  const listed = async () => (stored.id() ? undefined : storedBefore(page, doc))

  // --- The whole document, by a button

  /** What a save needs beside its request; `by` names its button. */
  function saving(by: string): Partial<Submission> {
    const before = listed() // while the user reads the question
    return {
      memory,
      again: known => again(known as Sent | undefined, by),
      allowed: isAsSeen,
      known: async (): Promise<Sent> => ({
        doc: sent(),
        by,
        before: await before,
        seen: stored.id() ? stored.exactFacts() : undefined,
      }),
    }
  }

  /** What a colleague has changed meanwhile isn't overwritten without a word, and nothing is sent that can't be saved. */
  async function isAsSeen(): Promise<boolean> {
    const id = stored.id()
    if (!id || !page.load || !stored.facts()) return true
    const seen = stored.exactFacts()
    let now: AnyDoc
    try {
      now = await withLoading('处理中...', () => page.load!(String(id)))
    } catch (failure) {
      if (!page.stored || !isMissing(failure) || !(await screen.confirm(askForNew))) throw failure
      stored.isGone()
      return true
    }
    stored.identifyLines(now, tried?.doc)
    stored.look(now)
    if (stored.isClosed.value) {
      draft.forget()
      Object.assign(doc, now)
      showToast(stored.whyClosed.value)
      return false
    }
    const facts = stored.facts()!
    const others = differences(facts, factsOfStored(page, doc), true)
    const changed = differences(facts, seen ?? facts, true).filter(
      key => key !== tried?.key && others.includes(key),
    )
    tried = undefined
    if (!changed.length) return true
    for (const key of changed) if (!own.has(key)) doc[key] = now[key] as unknown
    const fields = rows.filter(row => row.key && changed.includes(row.key))
    const names = fields.map(row => labelOf(row as AnyField, doc) ?? '')
    return screen.confirm(askToOverwrite(names.filter(Boolean)))
  }

  /** Whether to send once more what had no reply; what is found is gone on with under its id. */
  async function again(was: Sent | undefined, by: string): Promise<boolean | 'done'> {
    const now = was?.doc && (await findSent(page, was, stored.id()).catch(report))
    if (now === 'none') return true
    if (!now) return screen.confirm(askAgain)
    const isAll = !differences(factsOf(rows, was!.doc), factsOf(rows, doc), true).length
    const isOver = !!page.closed?.(now)
    if (isAll && (isOver || was!.by === by)) return 'done'
    if (isOver) return (await screen.confirm(askForAnother)) || 'done'
    stored.adopt(now, was!.doc)
    return true
  }

  // --- Lines that the server stores one by one

  /** Among which lines, and as it was then, the document has one that was sent and has had no reply. */
  let tried: { key: string; doc: AnyDoc } | undefined
  const lineSaving = (key: string, line: AnyDoc): Partial<Submission> => ({
    async again() {
      const now = !line.id && stored.id() && (await page.load?.(String(stored.id())))
      const isSure = now && !stored.identifyLines(now, tried?.doc).length
      // With an id it becomes the same once more.
      return !!line.id || isSure || screen.confirm(askAgain)
    },
    known: async () => void (tried = { key, doc: toPlain(doc) }),
  })
  /** One of these has been saved or removed: so much of the record has changed by the user's own hand. */
  async function lineSaved(key: string): Promise<void> {
    tried = undefined
    const now = page.load && (await page.load(String(stored.id())).catch(report))
    stored.lookAtLines(key, now || undefined)
    if (!now || !stored.facts()) return
    if (differences(factsOf(rows, doc), stored.facts()!, true).length) draft.keep()
    else draft.forget()
  }

  // --- By itself

  const { autosave } = page
  let quiet: Promise<void> | undefined
  /** Once the fields that it needs are there. */
  function saveQuietly() {
    if (quiet || !isTouched.value || stored.isClosed.value || !screen.inFront() || !draft.isOwn()) return
    if (autosave!.needs.some(key => !String(doc[key] ?? '').trim())) return
    quiet = store()
      .catch(report)
      .finally(() => (quiet = undefined))
  }
  async function store(): Promise<void> {
    const attempt = memory?.read('')
    if (attempt) {
      const was = attempt.known as Sent | undefined
      const now = was && (await findSent(page, was, stored.id()))
      if (!now) return // the user is asked about it with the next save
      if (now !== 'none') stored.adopt(now, was.doc)
      memory?.write('')
      if (stored.isClosed.value) return
    }
    const writing = sent()
    const known: Sent = { doc: writing, by: '', before: await listed() }
    memory?.write('', { known })
    try {
      const answer = await autosave!.run(writing)
      // Not every reply names the new document: then its list does.
      const made = answer?.id ? answer : !doc.id && (await findSent(page, known))
      if (made && made !== 'none') doc.id = made.id
      if (!doc.id) return // it is looked for again before the next save
    } catch (failure) {
      if (!isLost(failure)) memory?.write('')
      throw failure
    }
    stored.expect(factsOf(rows, writing))
    if (!paper.id) draft.belongTo(doc.id as Id)
    // What was typed in the meantime isn't saved yet.
    if (JSON.stringify({ ...writing, id: doc.id as unknown }) === JSON.stringify(sent()))
      isTouched.value = false
    memory?.write('')
  }

  /** Saves every half a minute while `isIdle`. */
  function saveBySelf(isIdle: () => boolean) {
    if (!autosave) return
    const timer = setInterval(() => isIdle() && saveQuietly(), 30_000)
    onBeforeUnmount(() => clearInterval(timer))
  }

  return {
    sent,
    saving,
    lineSaving,
    lineSaved,
    saveBySelf,
    /** A save that runs by itself ends first. */
    settled: () => quiet,
    /** A save had no reply: nobody knows what the server has. */
    isUnanswered: () => !!memory?.read(''),
  }
}
