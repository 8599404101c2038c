import {
  computed,
  inject,
  onBeforeUnmount,
  provide,
  reactive,
  ref,
  toRaw,
  type InjectionKey,
  type Ref,
} from 'vue'
import { from, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { isRefusal, report } from '@/common/request'
import { useKept } from '@/composables/useKept'
import { useSubmit } from '@/composables/useSubmit'
import { useUnsentFiles } from '@/composables/useUploads'
import { onShow, showToast, useScreen } from '@/host'
import { isAction, type AnyAction, type AnyPage } from './rows'
import { begin, change as settle, problems, rowsOf, told, withoutBlanks, type Problem } from './writing'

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
  const isWritten = given.writes ?? ref(!readonly && hasSaves)

  const doc = reactive<AnyDoc>({})
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The user has entered something that isn't saved. */
  const isTouched = ref(false)
  /** The fields that the user has entered, perhaps before the document was there. */
  const own = new Set<string>()
  const entries = (): AnyDoc => Object.fromEntries([...own].map(key => [key, doc[key]]))

  // --- What is kept on the device

  const kept = isWritten.value && !saved && !given.writes ? useKept<AnyDoc>() : undefined
  const attempt = ref<number>()
  let base: string | undefined
  const isRestored = ref(false)
  function keep() {
    isTouched.value = true
    kept?.keep({ writing: toRaw(doc), attempt: attempt.value, base })
  }

  async function restore(): Promise<void> {
    const found = kept?.found
    if (!found || isTouched.value) return
    const question = '这条记录之后有过修改。要恢复您上次未保存的内容吗？'
    if (found.base !== base && !(await screen.confirm(question))) return kept.forget()
    fill(found.writing)
    attempt.value = found.attempt
    isTouched.value = isRestored.value = true
  }

  /** The user would rather begin anew. */
  async function startAnew(): Promise<void> {
    kept?.forget()
    attempt.value = undefined
    isTouched.value = isRestored.value = false
    if (kept) kept.found = undefined
    await load()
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
      const next = loaded ? withOneLine(loaded) : { ...begin(rows), ...(await page.initial?.()), ...start }
      if (isTouched.value && state.value === 'ready') return
      // The user was quicker, and what they entered stays; so does what is written beside a document that is read.
      if (isTouched.value || !isWritten.value) Object.assign(next, entries())
      if (loaded) base = JSON.stringify(loaded)
      fill(next)
      if (state.value !== 'ready') await restore()
      state.value = 'ready'
    } catch (failure) {
      report(failure)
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
  /** What is entered in one field may settle another, which is no longer asked for. */
  function unmarkSettled() {
    const failing = problems(page.sections, doc)
    for (const [target, marked] of errors) {
      const isFailing = (key: string) => failing.some(one => one.target === target && one.key === key)
      unmark(
        target,
        [...marked.keys()].filter(key => !isFailing(key)),
      )
    }
  }

  function change(changed: AnyDoc, target: AnyDoc = doc) {
    if (target === doc) Object.keys(changed).forEach(key => own.add(key))
    settle(rows, doc, target, changed)
    unmark(target, Object.keys(changed))
    if (errors.size) unmarkSettled()
    if (isWritten.value) keep()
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
      if (fills) change(fills, target)
    }
    // A mark pushes down what stands below it: the tap that left the field has to land there first.
    await new Promise(resolve => setTimeout(resolve, 200))
    const failing = problems(page.sections, doc).find(one => one.target === target && one.key === field.key)
    if (failing && !failing.isMissing) mark(failing)
  }

  /** The server has all of it. */
  function settled() {
    isTouched.value = false
    own.clear()
    given.entered?.({})
  }

  /** Chosen for the user: nothing that would have to be kept. */
  async function preset(fields: AnyDoc, field: AnyField, chosen: unknown, target: AnyDoc = doc) {
    settle(rows, doc, target, fields)
    const fills = field.fills && (await bringAlong(field, chosen, target))
    if (fills) settle(rows, doc, target, fills)
    if (errors.size) unmarkSettled()
  }

  // --- Saving

  const { submit, isBusy } = useSubmit(attempt)
  const unsent = useUnsentFiles()

  /** Counts the saves that a check has stopped. */
  const stops = ref(0)
  /** False, with the user told and the fields marked, while something is missing. */
  function isComplete(needs?: string[]): boolean {
    const failing = problems(page.sections, doc, needs)
    errors.clear()
    failing.forEach(mark)
    const [first] = failing
    if (!first) return true
    stops.value++
    const isAboutMany = failing.filter(({ isMissing }) => isMissing).length > 1
    showToast((isAboutMany && page.missing) || told(first), undefined, 2000)
    return false
  }

  /** Whether to send once more what had no reply; what is found is gone on with under its id. */
  async function again(since: number): Promise<boolean | 'done'> {
    if (!page.find)
      return id ? true : screen.confirm('上次提交没有收到答复，可能已经成功。确定再提交一次吗？')
    const found = await page.find(doc, since)
    if (!found) return true
    if (found.isOpen) {
      doc.id = found.id
      return true
    }
    if (doc.id) return 'done'
    const question = {
      message: `${found.text}\n还要再提交一份吗？`,
      confirmText: '再提交一份',
      cancelText: '不用了',
    }
    return (await screen.confirm(question)) || 'done'
  }

  const sent = () => withoutBlanks(rows, toPlain(doc))
  function answered(answer: unknown, target: AnyDoc) {
    if (answer && typeof answer === 'object') Object.assign(target, answer)
  }

  /** Runs an action at the foot of the page. */
  async function act(action: AnyAction): Promise<void> {
    if (isBusy.value) return
    await Promise.all(filling)
    if (!action.done) return run(action, doc)
    if (unsent.value) return showToast(unsent.value)
    if (isWritten.value && !isComplete(action.needs)) return
    clearInterval(timer)
    await saving
    const list = action.leave ?? page.leave
    const isSaved = await submit({
      question: from(action.question, doc),
      again,
      request: async () => {
        kept?.keep({ writing: toRaw(doc), attempt: attempt.value, base })
        answered(await action.run(sent()), doc)
        kept?.forget()
      },
      waiting: '处理中...',
      done: from(action.done, doc),
      leave: saved ?? (list ? () => screen.leaveTo(from(list, doc)) : undefined),
      pause: saved ? 0 : undefined,
    })
    if (isSaved) isTouched.value = false
    else if (isWritten.value) keep()
  }

  /** A button among the rows; it works on the document or on one of its lines. */
  const acting = ref(false)
  async function run(action: AnyAction, target: AnyDoc): Promise<void> {
    if (acting.value) return
    if (action.closes) given.close?.()
    if (action.done) {
      const failing = problems(page.sections, doc).filter(
        problem => target === doc || problem.target === target,
      )
      failing.forEach(mark)
      if (failing[0]) return showToast(told(failing[0]))
      const request = async () => answered(await action.run(toPlain(target)), target)
      const question = from(action.question, target)
      const isSaved = await submit({ question, request, done: from(action.done, target) })
      if (isSaved && target === doc) settled()
      return
    }
    acting.value = true
    try {
      if (action.question && !(await screen.confirm(from(action.question, target)))) return
      const answer = await action.run(target)
      if (answer && typeof answer === 'object') change(answer, target)
    } catch (failure) {
      report(failure)
    } finally {
      acting.value = false
    }
  }

  // --- Saving by itself

  let saving: Promise<void> | undefined
  const { autosave } = page
  const timer = autosave && isWritten.value ? setInterval(saveQuietly, 30_000) : undefined
  onBeforeUnmount(() => clearInterval(timer))

  function saveQuietly() {
    if (saving || isBusy.value || !isTouched.value || state.value !== 'ready') return
    if (autosave!.needs.some(key => !String(doc[key] ?? '').trim())) return
    saving = store().finally(() => (saving = undefined))
  }
  async function store(): Promise<void> {
    const since = Date.now()
    const writing = JSON.stringify(toRaw(doc))
    try {
      const hasReply = !attempt.value
      const known = hasReply ? undefined : await page.find?.(doc, attempt.value!)
      if (known) doc.id = known.id
      attempt.value = since
      const answer = await autosave!.run(sent())
      // Not every reply names the new document: then its list does.
      doc.id ||= answer?.id ?? (await page.find?.(doc, since))?.id
      attempt.value = undefined
      if (writing === JSON.stringify({ ...toRaw(doc), id: JSON.parse(writing).id })) isTouched.value = false
    } catch (failure) {
      if (isRefusal(failure)) attempt.value = undefined
      report(failure)
    }
  }

  const title = computed(() => from(page.title, doc))
  const writing = { doc, errors, errorOf, change, entered, preset, run, isNew: !id, isWritten }
  provide(writingKey, writing)
  provide(runnerKey, run)
  return { ...writing, state, load, title, act, isBusy, isRestored, startAnew, isComplete, stops, isTouched }
}

const toPlain = (doc: AnyDoc): AnyDoc => JSON.parse(JSON.stringify(doc)) as AnyDoc

/** The document being written, for the rows that draw it. */
export type Writing = Pick<
  ReturnType<typeof usePage>,
  'doc' | 'errors' | 'errorOf' | 'change' | 'entered' | 'preset' | 'run' | 'isNew' | 'isWritten'
>
export const writingKey: InjectionKey<Writing> = Symbol('writing')
export const useWriting = () => inject(writingKey, undefined)

/** Runs the buttons that stand among rows and on lines, in a document as on the cards of a list. */
export const runnerKey: InjectionKey<(action: AnyAction, target: AnyDoc) => unknown> = Symbol('runner')
export const useRunner = () => inject(runnerKey, undefined)
