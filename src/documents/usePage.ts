import { computed, provide, reactive, ref, type Ref } from 'vue'
import { isMissing, report } from '@/common/request'
import { from, type AnyDoc, type AnyField } from '@/components/fields/fields'
import type { Submission } from '@/composables/useSubmit'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { onShow, showToast, useScreen } from '@/host'
import { isAction, type AnyAction, type AnyPage } from './rows'
import { useActions } from './useActions'
import { toPlain, useDraft } from './useDraft'
import { runnerKey, writingKey } from './pageLink'
import { begin, change as settle, linesWith, problems, rowsOf, told, type Problem } from './writing'

export interface PageGiven {
  id?: string
  /** Of a new document: what its opener knows of it. */
  start?: AnyDoc
  /** Nothing can be entered. */
  readonly?: boolean
  /** Whether fields are inputs, where that isn't told by a save among the page's actions. */
  writes?: Ref<boolean>
  /** It is loaded by whoever shows it, and not whenever the screen is shown. */
  byHand?: boolean
  /** Told all that the user has entered, where that has to outlive the page. */
  entered?: (fields: AnyDoc) => void
  /** Called once a save at the foot has succeeded; by default the screen is left. */
  saved?: () => void
  /** Makes room for what an action opens. */
  close?: () => void
}

/**
 * The state of a document on a screen or in a sheet: loading it, what the user enters and what follows from that,
 * what it still lacks, and saving it once. What was written is kept on the device until the server has it.
 */
export function usePage(page: AnyPage, given: PageGiven = {}) {
  const { id, start, readonly = false, saved } = given
  const screen = useScreen()
  const rows = rowsOf(page.sections)
  const hasSaves = [...(page.actions ?? []), ...rows.filter(isAction)].some(({ done }) => done)

  const doc = reactive<AnyDoc>({})
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The server did answer, but without the document. */
  const isLacking = ref(false)
  /** The user has entered something that isn't saved. */
  const isTouched = ref(false)
  /** The fields that the user has entered, perhaps before the document was there. */
  const own = new Set<string>()
  const entries = (): AnyDoc => Object.fromEntries([...own].map(key => [key, doc[key] as unknown]))
  const title = computed(() => from(page.title, doc))

  const isForm = !readonly && hasSaves
  /** In a sheet the screen's address doesn't tell what is written. */
  const name = saved ? `#${from(page.title, start ?? {}) ?? ''}${page.about ?? ''}` : ''
  const keptBy = isForm && !given.writes ? name : undefined
  const draft = useDraft(page, { doc, rows, id, own, isTouched, name: keptBy })
  const { isClosed, whyClosed, isRestored } = draft
  const isWritten = computed(() => given.writes?.value ?? (isForm && !isClosed.value))

  /** Changes with a new beginning, so that choices which a new document has made already are made again. */
  const round = ref(0)
  async function startAnew(): Promise<void> {
    draft.forget()
    await load()
    round.value++
  }

  // --- Loading

  function fill(next: AnyDoc) {
    for (const key of Object.keys(doc)) if (!(key in next)) delete doc[key]
    Object.assign(doc, next)
  }

  async function load(): Promise<void> {
    state.value = state.value === 'ready' ? 'ready' : 'loading'
    try {
      const loaded = id && page.load ? await page.load(id) : undefined
      const next = loaded
        ? { ...withOneLine(loaded), ...page.presets?.(loaded) }
        : { ...begin(rows), ...(await page.initial?.()), ...start }
      if (isTouched.value && state.value === 'ready') return
      // The user was quicker, and what they entered stays; so does what is written beside a document that is read.
      if (isTouched.value || !isWritten.value) Object.assign(next, entries())
      if (loaded) draft.look(loaded)
      fill(next)
      if (state.value !== 'ready') await draft.restore()
      state.value = 'ready'
    } catch (failure) {
      report(failure)
      isLacking.value = isMissing(failure)
      if (state.value !== 'ready') state.value = 'failed'
    }
  }
  /** There is always a line to write in. */
  const withOneLine = (loaded: AnyDoc) => {
    const fresh = isWritten.value ? begin(rows) : {}
    const lines = Object.entries(fresh).filter(([key, value]) => value.length && !loaded[key]?.length)
    return { ...loaded, ...Object.fromEntries(lines) }
  }

  if (id && start) fill(start) // until the whole is there
  if (!given.byHand) {
    if (isWritten.value && !id) void load()
    else onShow(() => isTouched.value || load())
  }

  // --- Entering

  const errors = reactive(new Map<AnyDoc, Map<string, string>>())
  const errorOf = (target: AnyDoc, key: string) => errors.get(target)?.get(key)
  const mark = ({ target, key, sentence }: Problem) =>
    errors.set(target, new Map([...(errors.get(target) ?? []), [key, sentence]]))
  function unmark(target: AnyDoc, keys: string[]) {
    const marked = errors.get(target)
    if (marked && keys.some(key => marked.has(key))) {
      errors.set(target, new Map([...marked].filter(([key]) => !keys.includes(key))))
    }
  }
  const failing = (needs?: string[], line?: AnyDoc) => problems(page.sections, doc, needs, line)
  /** What is entered in one field may settle another, which is no longer asked for. */
  function unmarkSettled() {
    const still = failing()
    for (const [target, marked] of errors) {
      const isFailing = (key: string) => still.some(one => one.target === target && one.key === key)
      unmark(
        target,
        [...marked.keys()].filter(key => !isFailing(key)),
      )
    }
  }

  function change(changed: AnyDoc, target: AnyDoc = doc) {
    const keys = target === doc ? Object.keys(changed) : [linesWith(rows, doc, target)]
    for (const key of keys) if (key) own.add(key)
    settle(rows, doc, target, changed)
    unmark(target, Object.keys(changed))
    if (errors.size) unmarkSettled()
    if (isWritten.value) {
      isTouched.value = true
      draft.keep()
    }
    given.entered?.(entries())
  }

  /** What an entry brings along may take a request; a save waits for it. */
  const filling = new Set<Promise<unknown>>()
  async function bringAlong(field: AnyField, chosen: unknown, target: AnyDoc): Promise<AnyDoc | undefined> {
    const entered = target[field.key] as unknown
    const work = Promise.resolve(field.fills?.(chosen, target)).catch(report)
    filling.add(work)
    const fills = await work
    filling.delete(work)
    return target[field.key] === entered ? (fills ?? undefined) : undefined
  }

  async function entered(field: AnyField, chosen: unknown, target: AnyDoc = doc) {
    if (field.fills) {
      const fills = await bringAlong(field, chosen, target)
      if (target === doc && fills) draft.brings(field, fills)
      if (fills) change(fills, target)
    }
    // A mark pushes down what stands below it: the tap that left the field has to land there first.
    await new Promise(resolve => setTimeout(resolve, 200))
    const wrong = failing().find(one => one.target === target && one.key === field.key)
    if (wrong && !wrong.isMissing) mark(wrong)
  }

  /** Chosen for the user: nothing that would have to be kept. */
  async function preset(fields: AnyDoc, field: AnyField, chosen: unknown, target: AnyDoc = doc) {
    settle(rows, doc, target, fields)
    const fills = field.fills && (await bringAlong(field, chosen, target))
    if (fills) settle(rows, doc, target, fills)
    if (errors.size) unmarkSettled()
  }

  // --- What still stops a save

  /** Counts the saves that a check has stopped. */
  const stops = ref(0)
  /** Marks what is wrong and tells the first of it; true where nothing is. */
  function isFree(wrong: Problem[], missing?: string): boolean {
    errors.clear()
    wrong.forEach(mark)
    const [first] = wrong
    if (!first) return true
    stops.value++
    const empty = wrong.filter(({ isMissing }) => isMissing).length
    showToast((empty && missing) || (empty > 1 && page.missing) || told(first), undefined, 2000)
    return false
  }
  const isComplete = (needs?: string[]) => isFree(failing(needs))

  const files = useFilesOnTheirWay()
  /** Files still on their way are waited for, but not for a save that something else will stop. */
  async function isReady(action: AnyAction, target: AnyDoc): Promise<boolean> {
    await Promise.all(filling)
    const wrong = () =>
      target === doc
        ? failing(action.needs)
        : failing(action.needs, target).filter(one => one.target === target)
    if (files.own.value.length) {
      const others = wrong().filter(({ isFile }) => !isFile)
      if (others.length) return isFree(others)
      if (!(await files.arrived())) return false
    }
    return isFree(wrong(), action.missing)
  }

  // --- Acting

  async function saving(action: AnyAction, target: AnyDoc): Promise<Partial<Submission> | false> {
    if (isWritten.value && !(await isReady(action, target))) return false
    const lines = linesWith(rows, doc, target)
    if (target !== doc) return isForm && lines ? draft.lineSaving(lines, target) : {}
    await draft.settled()
    const list = action.leave ?? page.leave
    const leave = saved ?? (list ? () => screen.leaveTo(from(list, doc)) : undefined)
    return {
      ...(isWritten.value && draft.saving(from(action.label, doc) ?? '')),
      // Of the saves at the foot, each leaves the page.
      ...(page.actions?.includes(action) && { leave, pause: saved ? 0 : undefined }),
    }
  }

  const actions = useActions({
    saving,
    sent: target => (target === doc ? draft.sent() : toPlain(target)),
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
    if (!action.done || !isWritten.value) return
    if (target !== doc) return void (isDone && lines && (await draft.lineSaved(lines)))
    if (!isDone) return void (isTouched.value && draft.keep())
    draft.forget()
    given.entered?.({})
  }
  if (isForm) draft.saveBySelf(() => !isBusy.value && state.value === 'ready')

  const writing = {
    doc,
    errors,
    errorOf,
    change,
    entered,
    preset,
    run: act,
    isNew: !id,
    isWritten,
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
    isRestored,
    isClosed,
    whyClosed,
    startAnew,
    round,
    isComplete,
    stops,
    isTouched,
    isUnanswered: draft.isUnanswered,
  }
}
