import { computed, provide, ref, type Ref } from 'vue'
import { isUnavailable, quietly, report } from '@/common/request'
import { from, type AnyDoc } from '@/components/fields/fields'
import type { Submission } from '@/composables/useSubmit'
import { onShow, useScreen } from '@/host'
import { rowsOf, type AnyAction, type AnyPage } from '../rows'
import { pageKey, runnerKey } from './pageLink'
import { blankDoc, linesKeyOf, toPlain, withOneLine } from './changes'
import { openDocument } from './openDocument'
import { useActions } from './useActions'
import { useChecks } from './useChecks'
import { useDraft } from './useDraft'
import { useFieldEvents } from './useFieldEvents'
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
 * A page at work: loads its document, takes the user's entries, runs its buttons, and leaves after a save. Its parts:
 * - `openDocument`: the document on the screen, and which of its fields the user has entered.
 * - `useStored`: what the phone knows of the server's record.
 * - `useDraft`: keeps the entries on the phone until the server has them.
 * - `useFieldEvents`: what drawn fields tell, and what a choice fills in.
 * - `useChecks`: what stops a save (problems.ts).
 * - `useSaves`: sends the document once, also after a lost reply (lostReplies.ts).
 * - changes.ts: what follows from an entry. facts.ts: whether two documents say the same.
 */
export function usePage(page: AnyPage, { id, start, closeSheet, owner }: Frame) {
  const screen = useScreen()
  const rows = rowsOf(page.sections)
  const opened = openDocument(rows, id)
  const { doc, entries, isTouched } = opened

  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The server has no such document, or refused to send it. */
  const hasNoDocument = ref(false)
  // Until a stored document has loaded, only its id tells that it isn't a new one.
  const title = computed(() => from(page.title, state.value === 'ready' ? doc : { id, ...doc }))

  /** The user writes here, and the phone keeps it until the server has it. */
  const isForm = !page.readonly && !owner
  /** A sheet has no address of its own, so its draft needs a name. */
  const draftName = closeSheet ? `#${from(page.title, {}) ?? ''}${page.about ?? ''}` : ''
  const stored = useStored(page, opened)
  const draft = useDraft(page, opened, stored, isForm ? draftName : undefined)
  const saves = useSaves(page, opened, stored, draft)
  const checks = useChecks(page, doc)
  const { listenersOf, allFilled } = useFieldEvents(opened, draft, checks, change)
  const { isClosed, whyClosed } = stored
  const isEditable = computed(() => owner?.isEditable.value ?? (isForm && !isClosed.value))

  // --- Loading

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
      opened.replace(next)
      if (state.value !== 'ready') await resume()
    } catch (failure) {
      report(failure)
      hasNoDocument.value = isUnavailable(failure)
      if (state.value !== 'ready') state.value = 'failed'
    }
  }
  /** Goes on where the user was when the app or the screen was left. */
  async function resume(): Promise<void> {
    const arrived = await draft.restore()
    state.value = 'ready'
    // The app was reloaded before the reply came: the page closes as after the save.
    if (arrived?.button && screen.isFirst && !closeSheet) {
      const action = page.actions?.find(({ label }) => from(label, arrived.doc) === arrived.button)
      return wayOut(action, arrived.doc)?.()
    }
    // A sheet may be saved without an entry.
    if (isForm && (closeSheet || isTouched.value)) saves.loadList()
  }

  if (id && start) opened.replace(start) // until the whole is there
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
    checks.errors.clear()
    formKey.value++
  }

  // --- Entering

  function change(entered: AnyDoc, target: AnyDoc = doc) {
    opened.enter(entered, target)
    checks.unmarkChanged(target, Object.keys(entered))
    if (isEditable.value) {
      version++
      isTouched.value = true
      draft.keep()
      saves.loadList()
    }
    owner?.keep(entries())
  }

  // --- Saving and leaving

  /** How the page closes after this action; nothing where it stays open. */
  function wayOut(action: AnyAction | undefined, sentDoc: AnyDoc): (() => void) | undefined {
    if (closeSheet) return () => closeSheet(true)
    const isGone = page.readonly && action?.danger // what was deleted can't be shown any more
    const list = action?.leave ?? page.leave ?? (isGone ? '' : undefined)
    if (list === undefined) return
    const isNew = !stored.id()
    return () => {
      const address = from(list, sentDoc)
      if (!address) return void screen.back()
      // The list forgets its filters, which may hide a new record.
      screen.leaveTo(isNew ? `${address}${address.includes('?') ? '&' : '?'}unfiltered=` : address)
    }
  }

  /** A record that is gone after a lost reply has been deleted. */
  const removing: Partial<Submission> = {
    async afterLostReply() {
      try {
        return !!(await quietly(page.load!(id!)))
      } catch (failure) {
        if (isUnavailable(failure)) return 'done'
        throw failure
      }
    },
  }

  async function prepare(action: AnyAction, target: AnyDoc): Promise<Partial<Submission> | false> {
    const isAtFoot = page.actions?.includes(action)
    const closing = isAtFoot ? { leave: wayOut(action, doc), pause: closeSheet ? 0 : undefined } : {}
    if (!isEditable.value)
      return { ...closing, ...(isAtFoot && action.danger && id && page.load && removing) }
    await allFilled()
    if (!(await checks.checkSave(action, target))) return false
    return { ...(await saves.settingsOf(action, target)), ...closing }
  }

  const { act: run, isBusy } = useActions({
    prepare,
    toSend: target => (target === doc ? saves.sentDoc() : toPlain(target)),
    answered(values, target, isSaved) {
      if (isSaved) Object.assign(target, values)
      else change(values, target)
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

  const shown = {
    doc,
    state,
    hasNoDocument,
    load,
    title,
    isNew: !id,
    isEditable,
    isTouched,
    isClosed,
    whyClosed,
    change,
    listenersOf,
    errors: checks.errors,
    errorOf: checks.errorOf,
    checkFields: checks.checkFields,
    stoppedSaves: checks.stoppedSaves,
    act,
    isBusy,
    isRestored: draft.isRestored,
    startAnew,
    formKey,
    keptAs: draft.keptAs,
    /** A save had no reply: nobody knows what the server has. */
    isUnanswered: () => !!draft.attempt(),
  }
  provide(pageKey, shown)
  provide(runnerKey, act)
  return shown
}
