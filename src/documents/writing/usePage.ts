import { computed, nextTick, provide, reactive, ref, type Ref } from 'vue'
import { isMissing, report } from '@/common/request'
import { from, type AnyDoc, type AnyField } from '@/components/fields/fields'
import type { Submission } from '@/composables/useSubmit'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { onShow, useScreen, withLoading } from '@/host'
import { isAction, type AnyAction, type AnyPage } from '../rows'
import { useActions } from './useActions'
import { useDraft } from './useDraft'
import { useMarks } from './useMarks'
import { useSaves } from './useSaves'
import { useStored } from './useStored'
import { runnerKey, writingKey } from './pageLink'
import type { SentSave } from './sent'
import { begin, linesWith, rowsOf, settle, toPlain } from './writing'

interface PageGiven {
  id?: string
  /** Of a new document: values from the screen that opened it. */
  start?: AnyDoc
  /** The page is only read. */
  readonly?: boolean
  /** Whether fields can be changed. By default they can if the page has a save button. */
  writes?: Ref<boolean>
  /** The caller loads the page. By default it loads each time the screen is shown. */
  byHand?: boolean
  /** Gets all entries of the user, if the caller keeps them. */
  entered?: (fields: AnyDoc) => void
  /** Called after a save at the foot. By default the screen closes. */
  saved?: () => void
  /** Closes the sheet before an action opens something else. */
  close?: () => void
}

/**
 * The state of a document on a screen or in a sheet: loading, the user's entries and what follows from them, checks,
 * and saves. The phone keeps the entries until the server has them.
 */
export function usePage(page: AnyPage, given: PageGiven = {}) {
  const { id, start, readonly = false, saved } = given
  const isSheet = !!saved
  const screen = useScreen()
  const rows = rowsOf(page.sections)
  const hasSaves = [...(page.actions ?? []), ...rows.filter(isAction)].some(({ done }) => done)

  const doc = reactive<AnyDoc>({})
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The server has answered that there is no such document. */
  const isLacking = ref(false)
  /** The user has entered something that isn't saved. */
  const isTouched = ref(false)
  /** The fields that the user has entered, perhaps before the document was loaded. */
  const enteredKeys = new Set<string>()
  const entries = (): AnyDoc => Object.fromEntries([...enteredKeys].map(key => [key, doc[key] as unknown]))
  // Until a stored document has loaded, only its id tells that it isn't a new one.
  const title = computed(() => from(page.title, state.value === 'ready' ? doc : { id, ...doc }))

  const isForm = !readonly && hasSaves
  const keepsDraft = isForm && !given.writes
  /** A sheet has no address of its own, so its draft needs a name. */
  const draftName = isSheet ? `#${from(page.title, start ?? {}) ?? ''}${page.about ?? ''}` : ''
  const opened = { doc, rows, id, enteredKeys, isTouched }
  const stored = useStored(page, opened)
  const draft = useDraft(page, opened, stored, keepsDraft ? draftName : undefined)
  const saves = useSaves(page, opened, stored, draft)
  const { isClosed, whyClosed } = stored
  const isEditable = computed(() => given.writes?.value ?? (isForm && !isClosed.value))

  /** Goes up with each new beginning, so that the fields are drawn anew and make their first choices again. */
  const round = ref(0)
  async function startAnew(): Promise<void> {
    draft.forget()
    await load()
    marks.errors.clear()
    round.value++
  }

  // --- Loading

  function fill(next: AnyDoc) {
    for (const key of Object.keys(doc)) if (!(key in next)) delete doc[key]
    Object.assign(doc, next)
  }

  /** Goes up with each load and each entry: a reply from before them is out of date. */
  let newest = 0
  async function load(): Promise<void> {
    const number = ++newest
    if (state.value !== 'ready') state.value = 'loading'
    try {
      const loaded = id && page.load ? await page.load(id) : undefined
      const next = loaded
        ? { ...withOneLine(loaded), ...page.presets?.(loaded) }
        : { ...begin(rows), ...(await page.initial?.()), ...start }
      if (state.value === 'ready' && (isTouched.value || number !== newest)) return
      // Entries from before the document was loaded stay.
      if (isTouched.value || !isEditable.value) Object.assign(next, entries())
      if (loaded) stored.update(loaded)
      fill(next)
      const arrived = state.value === 'ready' ? undefined : await draft.restore()
      state.value = 'ready'
      // The app was reloaded before the reply came: the page closes as after the save.
      if (arrived?.button && screen.isFirst && !isSheet) return wayOut(buttonOf(arrived), arrived.doc)?.()
      // A sheet may be saved without an entry.
      if (isForm && (isSheet || isTouched.value)) saves.listAhead()
    } catch (failure) {
      report(failure)
      isLacking.value = isMissing(failure)
      if (state.value !== 'ready') state.value = 'failed'
    }
  }
  /** There is always a line to write in. */
  const withOneLine = (loaded: AnyDoc) => {
    const fresh = isEditable.value ? begin(rows) : {}
    const lines = Object.entries(fresh).filter(([key, value]) => value.length && !loaded[key]?.length)
    return { ...loaded, ...Object.fromEntries(lines) }
  }

  if (id && start) fill(start) // until the whole is there
  // A new document begins once. A stored one is loaded each time its screen is shown, until the user writes in it.
  if (!given.byHand) {
    if (isEditable.value && !id) void load()
    else onShow(() => isTouched.value || load())
  }

  // --- Entering

  const marks = useMarks(page, doc)

  function change(changed: AnyDoc, target: AnyDoc = doc) {
    const keys = target === doc ? Object.keys(changed) : [linesWith(rows, doc, target)]
    for (const key of keys) if (key) enteredKeys.add(key)
    settle(rows, doc, target, changed)
    marks.unmark(target, Object.keys(changed))
    marks.unmarkSettled()
    if (isEditable.value) {
      newest++
      isTouched.value = true
      draft.keep()
      saves.listAhead()
    }
    given.entered?.(entries())
  }

  /** Requests that fill in further fields. A save waits for them. */
  const filling = new Set<Promise<unknown>>()
  function awaits(work: Promise<unknown>) {
    const ended = work.catch(() => {}).finally(() => filling.delete(ended))
    filling.add(ended)
  }
  /** The values that an entry brings for other fields; nothing if the user has changed it in the meantime. */
  async function bringAlong(field: AnyField, chosen: unknown, target: AnyDoc): Promise<AnyDoc | undefined> {
    const value = target[field.key] as unknown
    const work = Promise.resolve(field.fills?.(chosen, target)).catch(report)
    awaits(work)
    const fills = await work
    return target[field.key] === value ? (fills ?? undefined) : undefined
  }

  async function entered(field: AnyField, chosen: unknown, target: AnyDoc) {
    if (field.fills) {
      const fills = await bringAlong(field, chosen, target)
      if (target === doc && fills) draft.noteFilled(field, fills)
      if (fills) change(fills, target)
    }
    // An error moves the content below it. The tap that left the field has to reach its button first.
    await new Promise(resolve => setTimeout(resolve, 200))
    const wrong = marks.failing().find(one => one.target === target && one.key === field.key)
    if (wrong && !wrong.isMissing) marks.mark(wrong)
  }

  /** A choice that the app makes for the user. It isn't part of the draft. */
  async function preset(fields: AnyDoc, field: AnyField, chosen: unknown, target: AnyDoc) {
    settle(rows, doc, target, fields)
    const fills = field.fills && (await bringAlong(field, chosen, target))
    if (fills) settle(rows, doc, target, fills)
    marks.unmarkSettled()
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
    const wrong = () =>
      target === doc
        ? marks.failing(action.needs)
        : marks.failing(action.needs, target).filter(one => one.target === target)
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
    const list = action?.leave ?? page.leave
    const leaveTo = (address: string) => (address ? screen.leaveTo(address) : screen.back())
    return list === undefined ? undefined : () => leaveTo(from(list, sentDoc))
  }

  async function submissionFor(action: AnyAction, target: AnyDoc): Promise<Partial<Submission> | false> {
    if (isEditable.value && !(await isReady(action, target))) return false
    const lines = linesWith(rows, doc, target)
    if (target !== doc) return isForm && lines ? saves.lineSubmissionFor(lines, target) : {}
    const running = saves.settled()
    if (running) await withLoading('处理中...', running)
    return {
      ...(isEditable.value && saves.submissionFor(from(action.label, doc) ?? '')),
      ...(page.actions?.includes(action) && {
        leave: saved ?? wayOut(action, doc),
        pause: isSheet ? 0 : undefined,
      }),
    }
  }

  const actions = useActions({
    submissionFor,
    sent: target => (target === doc ? saves.sentDoc() : toPlain(target)),
    answered(fields, target, isSaved) {
      if (isSaved) Object.assign(target, fields)
      else change(fields, target)
    },
    close: given.close,
  })
  const { isBusy } = actions

  /** Runs a button at the foot, among the rows or on a line. */
  async function act(action: AnyAction, target: AnyDoc = doc): Promise<void> {
    const lines = linesWith(rows, doc, target)
    const isDone = await actions.act(action, target)
    if (!action.done || !isEditable.value) return
    if (target !== doc) return void (isDone && lines && (await saves.lineSaved(lines)))
    if (!isDone) return void (isTouched.value && draft.keep())
    draft.forget()
    saves.forgetList()
    given.entered?.({})
  }
  if (isForm) saves.saveBySelf(() => !isBusy.value && state.value === 'ready')

  const writing = {
    doc,
    errors: marks.errors,
    errorOf: marks.errorOf,
    change,
    listenersOf,
    run: act,
    isNew: !id,
    isEditable,
    keptAs: draft.keptAs,
  }
  provide(writingKey, writing)
  provide(runnerKey, act)
  return {
    ...writing,
    state,
    isLacking,
    load,
    title,
    act,
    isBusy,
    isRestored: draft.isRestored,
    isClosed,
    whyClosed,
    startAnew,
    round,
    checkFields: (needs?: string[]) => marks.markProblems(marks.failing(needs)),
    stops: marks.stops,
    isTouched,
    isUnanswered: saves.isUnanswered,
  }
}
