import { computed, nextTick, provide, reactive, ref, type Ref } from 'vue'
import { isUnavailable, report } from '@/common/request'
import { from, type AnyDoc, type AnyField } from '@/components/fields/fields'
import type { Submission } from '@/composables/useSubmit'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { onShow, useScreen, withLoading } from '@/host'
import { rowsOf, type AnyAction, type AnyPage } from '../rows'
import { pageKey, runnerKey } from './pageLink'
import { applyChange, blankDoc, linesKeyOf, toPlain, withOneLine } from './changes'
import type { SentSave } from './lostReplies'
import { useActions } from './useActions'
import { useDraft } from './useDraft'
import { useMarks } from './useMarks'
import { useSaves } from './useSaves'
import { useStored } from './useStored'

/** Where a page is shown: on a screen of its own, unless a sheet gives `closeSheet` or a larger part gives `owner`. */
interface Frame {
  /** The id of a stored document. */
  id?: string
  /** What the screen before tells about the document. */
  start?: AnyDoc
  /** Closes the sheet that the page is in: after a save, or before an action opens something else. */
  closeSheet?: (isSaved: boolean) => void
  /**
   * The page is part of something larger, such as an approver's card. Its owner calls `load`, says whether fields can
   * be changed, and is given the user's entries to keep them.
   */
  owner?: { isEditable: Ref<boolean>; keep: (entries: AnyDoc) => void }
}

/**
 * The state of a shown document: loads it, takes the user's entries and runs its buttons. Its parts:
 * - `useStored`: what the phone knows of the server's record.
 * - `useDraft`: what the user has entered, which the phone keeps until the server has it.
 * - `useSaves`: sends the document once, also after a lost reply (lostReplies.ts).
 * - `useMarks`: the errors beside the fields (problems.ts).
 * - changes.ts: what follows from an entry. facts.ts: whether two documents say the same.
 */
export function usePage(page: AnyPage, { id, start, closeSheet, owner }: Frame) {
  const screen = useScreen()
  const rows = rowsOf(page.sections)

  const doc = reactive<AnyDoc>({})
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The server has no such document, or refused to send it. */
  const hasNoDocument = ref(false)
  /** The user has entered something that isn't saved. */
  const isTouched = ref(false)
  /** The fields that the user has entered, perhaps before the document was loaded. */
  const enteredKeys = new Set<string>()
  const entries = (): AnyDoc => Object.fromEntries([...enteredKeys].map(key => [key, doc[key] as unknown]))
  // Until a stored document has loaded, only its id tells that it isn't a new one.
  const title = computed(() => from(page.title, state.value === 'ready' ? doc : { id, ...doc }))

  /** The user writes here, and the phone keeps it until the server has it. */
  const isForm = !page.readonly && !owner
  /** A sheet has no address of its own, so its draft needs a name. */
  const draftName = closeSheet ? `#${from(page.title, {}) ?? ''}${page.about ?? ''}` : ''
  const opened = { doc, rows, id, enteredKeys, entries, isTouched }
  const stored = useStored(page, opened)
  const draft = useDraft(page, opened, stored, isForm ? draftName : undefined)
  const saves = useSaves(page, opened, stored, draft)
  const { isClosed, whyClosed } = stored
  const isEditable = computed(() => owner?.isEditable.value ?? (isForm && !isClosed.value))

  // --- Loading

  function replaceDoc(next: AnyDoc) {
    for (const key of Object.keys(doc)) if (!(key in next)) delete doc[key]
    Object.assign(doc, next)
  }

  /** Goes up with each load and each entry: a reply from before them is out of date. */
  let version = 0
  async function load(): Promise<void> {
    const ownVersion = ++version
    if (state.value !== 'ready') state.value = 'loading'
    try {
      const loaded = id && page.load ? await page.load(id) : undefined
      const next = loaded
        ? { ...(isEditable.value ? withOneLine(rows, loaded) : loaded), ...page.presets?.(loaded) }
        : { ...blankDoc(rows), ...(await page.initial?.()), ...start }
      // A sheet for a stored document gets the record from `initial`.
      const record = loaded ?? (page.load && next.id ? { ...next } : undefined)
      if (state.value === 'ready' && (isTouched.value || ownVersion !== version)) return
      // Entries from before the document was loaded stay.
      if (isTouched.value || !isEditable.value) Object.assign(next, entries())
      if (record) stored.noteRecord(record)
      replaceDoc(next)
      if (state.value !== 'ready') await resume()
    } catch (failure) {
      report(failure)
      hasNoDocument.value = isUnavailable(failure)
      if (state.value !== 'ready') state.value = 'failed'
    }
  }
  /** Goes on where the user was when the app or the screen was left. */
  async function resume(): Promise<void> {
    const arrivedSave = await draft.restore()
    state.value = 'ready'
    // The app was reloaded before the reply came: the page closes as after the save.
    if (arrivedSave?.button && screen.isFirst && !closeSheet)
      return wayOut(buttonOf(arrivedSave), arrivedSave.doc)?.()
    // A sheet may be saved without an entry.
    if (isForm && (closeSheet || isTouched.value)) saves.loadList()
  }

  if (id && start) replaceDoc(start) // until the whole is there
  // A new document begins once. A stored one is loaded each time its screen is shown, until the user writes in it.
  if (!owner) {
    if (isForm && !id) void load()
    else onShow(() => isTouched.value || load())
  }

  /** Another number draws the fields anew, so that they make their first choices again. */
  const formKey = ref(0)
  async function startAnew(): Promise<void> {
    draft.forget()
    await load()
    marks.errors.clear()
    formKey.value++
  }

  // --- Entering

  const marks = useMarks(page, doc)

  function change(changed: AnyDoc, target: AnyDoc = doc) {
    const keys = target === doc ? Object.keys(changed) : [linesKeyOf(rows, doc, target)]
    for (const key of keys) if (key) enteredKeys.add(key)
    applyChange(rows, doc, target, changed)
    marks.unmark(target, Object.keys(changed))
    marks.unmarkSolved()
    if (isEditable.value) {
      version++
      isTouched.value = true
      draft.keep()
      saves.loadList()
    }
    owner?.keep(entries())
  }

  /** Requests that fill in further fields. A save waits for them. */
  const filling = new Set<Promise<unknown>>()
  function awaits(work: Promise<unknown>) {
    const ended = work.catch(() => {}).finally(() => filling.delete(ended))
    filling.add(ended)
  }
  /** The values that an entry brings for other fields; nothing if the user has changed it in the meantime. */
  async function bringAlong(field: AnyField, chosen: unknown, target: AnyDoc): Promise<AnyDoc | undefined> {
    if (!field.fills) return
    const value = target[field.key] as unknown
    const work = Promise.resolve(field.fills(chosen, target, doc)).catch(report)
    awaits(work)
    const filled = await work
    return target[field.key] === value ? (filled ?? undefined) : undefined
  }

  async function entered(field: AnyField, chosen: unknown, target: AnyDoc) {
    const filled = await bringAlong(field, chosen, target)
    if (filled && target === doc) draft.noteFilled(field, filled)
    if (filled) change(filled, target)
    // An error moves the buttons below it, so it waits until the tap that left the field has reached its button.
    await new Promise(resolve => setTimeout(resolve, 200))
    const wrong = marks.failing().find(one => one.target === target && one.key === field.key)
    if (wrong && !wrong.isMissing) marks.mark(wrong)
  }

  /** A choice that the app makes for the user. It isn't part of the draft. */
  async function preset(fields: AnyDoc, field: AnyField, chosen: unknown, target: AnyDoc) {
    applyChange(rows, doc, target, fields)
    const filled = await bringAlong(field, chosen, target)
    if (filled) applyChange(rows, doc, target, filled)
    marks.unmarkSolved()
  }

  /** Takes what a drawn field tells about the document or one of its lines. */
  const listenersOf = (field: AnyField, target: AnyDoc) => ({
    change: (fields: AnyDoc) => change(fields, target),
    entered: (chosen: unknown) => entered(field, chosen, target),
    preset: (fields: AnyDoc, chosen: unknown) => preset(fields, field, chosen, target),
    awaits,
  })

  // --- What still stops a save

  const files = useFilesOnTheirWay()
  /** Waits for uploads, unless something else stops the save anyway. */
  async function isReady(action: AnyAction, target: AnyDoc): Promise<boolean> {
    if (filling.size) await withLoading('处理中...', () => Promise.all(filling))
    await nextTick() // what has come is filled in
    const wrong = () => marks.failing(action.needs, target === doc ? undefined : target)
    if (files.own.value.length) {
      const others = wrong().filter(({ isFile }) => !isFile)
      if (others.length) return marks.markProblems(others)
      if (!(await files.arrived())) return false
    }
    return marks.markProblems(wrong(), action.missing)
  }

  // --- Acting

  const buttonOf = ({ button, doc }: SentSave) =>
    page.actions?.find(({ label }) => from(label, doc) === button)
  /** How the page closes after this action; nothing where it stays open. */
  function wayOut(action: AnyAction | undefined, sentDoc: AnyDoc): (() => void) | undefined {
    if (closeSheet) return () => closeSheet(true)
    const isGone = page.readonly && action?.danger // what was deleted can't be shown any more
    const list = action?.leave ?? page.leave ?? (isGone ? '' : undefined)
    // The list forgets its filters, which may hide a new record.
    const unfiltered = (address: string) => `${address}${address.includes('?') ? '&' : '?'}unfiltered=`
    const isNew = !stored.id()
    const leaveTo = (address: string) =>
      address ? screen.leaveTo(isNew ? unfiltered(address) : address) : screen.back()
    return list === undefined ? undefined : () => leaveTo(from(list, sentDoc))
  }

  async function prepare(action: AnyAction, target: AnyDoc): Promise<Partial<Submission> | false> {
    const isAtFoot = page.actions?.includes(action)
    const closing = isAtFoot ? { leave: wayOut(action, doc), pause: closeSheet ? 0 : undefined } : {}
    if (!isEditable.value) return closing
    if (!(await isReady(action, target))) return false
    const linesKey = linesKeyOf(rows, doc, target)
    if (target !== doc) return linesKey ? saves.ofLine(linesKey, target) : {}
    const running = saves.runningAutosave()
    if (running) await withLoading('处理中...', running)
    return { ...saves.ofDocument(from(action.label, doc) ?? ''), ...closing }
  }

  const { act: run, isBusy } = useActions({
    prepare,
    toSend: target => (target === doc ? saves.sentDoc() : toPlain(target)),
    answered(fields, target, isSaved) {
      if (isSaved) Object.assign(target, fields)
      else change(fields, target)
    },
    closeSheet: closeSheet && (() => closeSheet(false)),
  })

  /** Runs a button at the foot, among the rows or on a line. */
  async function act(action: AnyAction, target: AnyDoc = doc): Promise<void> {
    const linesKey = linesKeyOf(rows, doc, target) // the action may delete the line
    const isDone = await run(action, target)
    if (!action.done || !isEditable.value) return
    if (target !== doc) {
      if (isDone && linesKey) await saves.lineSaved(linesKey)
    } else if (isDone) {
      draft.forget()
      saves.forgetList()
      owner?.keep({})
    } else if (isTouched.value) draft.keep()
  }
  if (isForm) saves.startAutosave(() => !isBusy.value && state.value === 'ready')

  const link = {
    errors: marks.errors,
    errorOf: marks.errorOf,
    change,
    listenersOf,
    isNew: !id,
    isEditable,
    keptAs: draft.keptAs,
  }
  provide(pageKey, link)
  provide(runnerKey, act)
  return {
    ...link,
    doc,
    state,
    hasNoDocument,
    load,
    title,
    act,
    isBusy,
    isRestored: draft.isRestored,
    isClosed,
    whyClosed,
    startAnew,
    formKey,
    checkFields: (needs?: string[]) => marks.markProblems(marks.failing(needs)),
    stoppedSaves: marks.stoppedSaves,
    isTouched,
    /** A save had no reply: nobody knows what the server has. */
    isUnanswered: () => !!draft.attempt(),
  }
}
