import { inject, onBeforeUnmount, provide, reactive, ref, toRaw, computed } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { asOptions, from, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { isLost, isMissing, report } from '@/common/request'
import type { Id } from '@/common/options'
import { useKept, type Kept } from '@/composables/useKept'
import { askAgain, memoryOf, type Attempt, type Memory, type Submission } from '@/composables/useSubmit'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { onShow, showToast, useScreen, withLoading } from '@/host'
import { differences, factsOf, type Facts } from './facts'
import { isAction, isField, isLines, labelOf, type AnyAction, type AnyPage } from './rows'
import { findSent, storedBefore, type Sent } from './sent'
import { useActions } from './useActions'
import {
  begin,
  change as settle,
  intoLines,
  linesWith,
  problems,
  rowsOf,
  told,
  withoutBlanks,
  type Problem,
} from './writing'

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

/** What the user has entered, as the device keeps it until the server has it. */
interface Draft extends Kept<AnyDoc> {
  /** What choices have brought along, by their fields: the server told it, and is asked again. */
  brought?: Record<string, string[]>
  /** It was being sent, and no reply has come. */
  attempt?: Attempt
  /** What the stored record said then. */
  base?: Facts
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
  /** Somebody decides on it by now, or has: it is only read. */
  const isClosed = ref(false)
  const whyClosed = ref('')
  const isWritten = computed(() => given.writes?.value ?? (!readonly && hasSaves && !isClosed.value))
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  /** The server did answer, but without the document. */
  const isLacking = ref(false)
  /** The user has entered something that isn't saved. */
  const isTouched = ref(false)
  /** The fields that the user has entered, perhaps before the document was there. */
  const own = new Set<string>()
  const entries = (): AnyDoc => Object.fromEntries([...own].map(key => [key, doc[key]]))
  /** Under which id the server has the document. */
  const storedId = () => id ?? (doc.id as string | undefined)
  const title = computed(() => from(page.title, doc))

  // --- What is kept on the device

  const sheet = saved ? `#${from(page.title, start ?? {}) ?? ''}${page.about ?? ''}` : ''
  /** However it is opened, a stored document has one place. */
  const placeOf = (stored?: Id) => (stored ? `${screen.path}:${stored}` : screen.address) + sheet
  const isKept = isWritten.value && !given.writes
  const kept = isKept ? useKept<AnyDoc, Draft>(placeOf(id)) : undefined
  let found = kept?.found
  let brought: Record<string, string[]> = {}
  /** What the server's record says, as it was last seen; exactly so, unless it follows from what was sent. */
  let base: Facts | undefined
  let isExact = false
  const isRestored = ref(false)
  /** Changes the key of what is drawn: choices that a new document has made already are made again. */
  const round = ref(0)

  const attempt = ref<Attempt>()
  const memory: Memory | undefined = kept && {
    read: () => attempt.value,
    write(_, next) {
      attempt.value = next
      if (next || isTouched.value) store()
      else kept.forget()
    },
  }
  const store = () => kept?.keep({ writing: toPlain(entries()), brought, attempt: attempt.value, base })
  function keep() {
    isTouched.value = true
    store()
  }

  /** Puts back what was entered before the app or the screen was left; all else is as the server tells it now. */
  async function restore(): Promise<void> {
    const draft = found
    if (!draft || isTouched.value) return
    if (isClosed.value || (await hasArrived(draft))) return kept?.forget()
    const facts = factsOf(rows, doc, Object.keys(draft.writing))
    const changed = draft.base ? differences(facts, draft.base).filter(key => key in draft.writing) : []
    const question = {
      message: '这条记录之后有过修改。要恢复您上次未保存的内容吗？',
      confirmText: '恢复',
      cancelText: '不恢复',
    }
    if (changed.length && !(await screen.confirm(question))) return
    brought = draft.brought ?? {}
    const alongWith = Object.values(brought).flat()
    const entered = Object.fromEntries(
      Object.entries(draft.writing).map(([key, value]) => {
        const row = rows.find(one => isLines(one) && one.key === key)
        const isListed = row && isLines(row) && !alongWith.includes(key)
        return [key, isListed ? intoLines(row, doc[key], value) : (value as unknown)]
      }),
    )
    settle(rows, doc, doc, entered)
    Object.assign(doc, entered)
    attempt.value = draft.attempt
    // What the server has is no longer unsaved.
    const keys = Object.keys(entered)
    if (!differences(facts, factsOf(rows, doc, keys), true).length)
      return attempt.value ? undefined : kept?.forget()
    keys.forEach(key => own.add(key))
    isTouched.value = isRestored.value = true
    rows.filter(isField).forEach(field => void askAnew(field).catch(report))
  }

  /** The reply was lost, but not the save: nothing is left to be restored. */
  async function hasArrived({ attempt: former, writing }: Draft): Promise<boolean> {
    const sent = former?.known as Sent | undefined
    if (!sent?.doc || id) return false
    const now = await findSent(page, sent).catch(() => undefined)
    if (!now || now === 'none') return false
    if (differences(factsOf(rows, writing), factsOf(rows, sent.doc)).length) return false
    showToast('上次提交的内容已经保存', undefined, 2500)
    return true
  }

  /** What came with a choice may have changed since, or the choice itself. */
  async function askAnew(field: AnyField): Promise<void> {
    const keys = (brought[field.key] ?? []).filter(key => !rows.some(row => row.key === key))
    if (!keys.length || !field.fills) return
    let chosen = doc[field.key] as unknown
    if ('options' in field && typeof field.options === 'function') {
      const offered = asOptions(await field.options(doc))
      const option = offered.find(({ value }) => String(value) === String(chosen))
      if (!option) return
      chosen = option.record ?? chosen
    }
    const fills: AnyDoc = await field.fills(chosen, doc)
    for (const key of keys) if (key in fills) doc[key] = fills[key]
  }

  /** The user would rather begin anew. */
  async function startAnew(): Promise<void> {
    kept?.forget()
    found = attempt.value = undefined
    own.clear()
    isTouched.value = isRestored.value = false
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
      if (loaded) look(loaded)
      fill(next)
      if (state.value !== 'ready') await restore()
      state.value = 'ready'
    } catch (failure) {
      report(failure)
      isLacking.value = isMissing(failure)
      if (state.value !== 'ready') state.value = 'failed'
    }
  }
  /** How the server's record stands. */
  function look(record: AnyDoc) {
    base = factsOf(rows, record)
    isExact = true
    const closed = page.closed?.(record)
    isClosed.value = !!closed
    whyClosed.value = typeof closed === 'string' ? closed : '已提交审批，现在不能修改'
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
  const failing = (needs?: string[]) => problems(page.sections, doc, needs)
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
      if (target === doc && fills) brought[field.key] = Object.keys(fills)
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
  function isFree(wrong: Problem[]): boolean {
    errors.clear()
    wrong.forEach(mark)
    const [first] = wrong
    if (!first) return true
    stops.value++
    const isAboutMany = wrong.filter(({ isMissing }) => isMissing).length > 1
    showToast((isAboutMany && page.missing) || told(first), undefined, 2000)
    return false
  }
  const isComplete = (needs?: string[]) => isFree(failing(needs))

  const files = useFilesOnTheirWay()
  /** Files still on their way are waited for, but not for a save that something else will stop. */
  async function isReady(action: AnyAction, target: AnyDoc): Promise<boolean> {
    await Promise.all(filling)
    const wrong = () => failing(action.needs).filter(one => target === doc || one.target === target)
    if (files.own.value.length) {
      const others = wrong().filter(({ isFile }) => !isFile)
      if (others.length) return isFree(others)
      if (!(await files.arrived())) return false
    }
    return isFree(wrong())
  }

  // --- Saving

  /** What a colleague has changed meanwhile isn't overwritten without a word. */
  async function isAsSeen(): Promise<boolean> {
    const stored = storedId()
    if (!stored || !page.load || !base || !isExact) return true
    const now = await withLoading('处理中...', () => page.load!(String(stored)))
    const changed = differences(factsOf(rows, now), base, true)
    look(now)
    if (!changed.length) return true
    for (const key of changed) if (!own.has(key)) doc[key] = now[key]
    const names = rows
      .filter(row => row.key && changed.includes(row.key))
      .map(row => labelOf(row as AnyField, doc))
    const list = names.filter(Boolean).join('、')
    return screen.confirm({
      message: `这条记录刚刚被修改过${list && `（${list}）`}。仍要保存您填写的内容吗？`,
      confirmText: '仍然保存',
      cancelText: '再看看',
    })
  }

  /** Whether to send once more what had no reply; what is found is gone on with under its id. */
  async function again(known: unknown, by: string): Promise<boolean | 'done'> {
    const sent = known as Sent | undefined
    const now =
      sent?.doc && (await findSent(page, sent, storedId(), isExact ? base : undefined).catch(report))
    if (now === 'none') return true
    if (!now) return screen.confirm(askAgain)
    const isAll = !differences(factsOf(rows, sent!.doc), factsOf(rows, doc), true).length
    const isOver = !!page.closed?.(now)
    if (isAll && (isOver || sent!.by === by)) return 'done'
    if (isOver) {
      const question = {
        message: '上次提交已经成功，之后填写的内容没有保存。要把现在的内容再提交一份吗？',
        confirmText: '再提交一份',
        cancelText: '不用了',
      }
      return (await screen.confirm(question)) || 'done'
    }
    adopt(now)
    return true
  }
  /** The server has the document under an id that no reply had told. What the user left as it was sent is as it is there. */
  function adopt(record: AnyDoc) {
    const sent = attempt.value?.known as Sent | undefined
    doc.id = record.id as unknown
    for (const row of rows.filter(isLines)) {
      const [mine, theirs] = [doc, sent?.doc ?? {}].map(one => factsOf([row], one))
      if (!differences(mine!, theirs!, true).length && record[row.key]) doc[row.key] = record[row.key]
    }
    look(record)
  }

  const sent = () => withoutBlanks(rows, toPlain(doc))
  /** Of the saves at the foot, each leaves the page. */
  const leaves = (action: AnyAction) => !!page.actions?.includes(action)

  async function saving(action: AnyAction, target: AnyDoc): Promise<Partial<Submission> | false> {
    if (isWritten.value && !(await isReady(action, target))) return false
    if (target !== doc) return {}
    await quiet
    const by = from(action.label, doc) ?? ''
    const list = action.leave ?? page.leave
    const leave = saved ?? (list ? () => screen.leaveTo(from(list, doc)) : undefined)
    return {
      ...(isWritten.value && {
        memory,
        again: known => again(known, by),
        before: async () => {
          if (!(await isAsSeen())) return false
          const before = storedId() ? undefined : await storedBefore(page, doc)
          return { doc: sent(), by, before } satisfies Sent
        },
      }),
      ...(leaves(action) && { leave, pause: saved ? 0 : undefined }),
    }
  }

  const actions = useActions({
    saving,
    sent: target => (target === doc ? sent() : toPlain(target)),
    answered(fields, target, isSaved) {
      if (isSaved) Object.assign(target, fields)
      else change(fields, target)
    },
    close: given.close,
  })
  const { isBusy } = actions

  /** Runs a button at the foot, among the rows or on a line. */
  async function act(action: AnyAction, target: AnyDoc = doc): Promise<boolean> {
    const isDone = await actions.act(action, target)
    if (!action.done || target !== doc || !isWritten.value) return isDone
    if (isDone) settled()
    else if (isTouched.value) keep()
    return isDone
  }
  /** The server has all of it. */
  function settled() {
    isTouched.value = false
    own.clear()
    kept?.forget()
    given.entered?.({})
  }

  // --- Saving by itself

  let quiet: Promise<void> | undefined
  const { autosave } = page
  const timer = autosave && isWritten.value ? setInterval(saveQuietly, 30_000) : undefined
  onBeforeUnmount(() => clearInterval(timer))

  function saveQuietly() {
    if (quiet || isBusy.value || !isTouched.value || state.value !== 'ready' || !screen.inFront()) return
    if (!isWritten.value || autosave!.needs.some(key => !String(doc[key] ?? '').trim())) return
    quiet = storeQuietly()
      .catch(report)
      .finally(() => (quiet = undefined))
  }
  async function storeQuietly(): Promise<void> {
    const former = attempt.value?.known as Sent | undefined
    if (former) {
      const now = await findSent(page, former, storedId())
      if (!now) return // the user is asked about it with the next save
      if (now !== 'none') adopt(now)
      attempt.value = undefined
      if (isClosed.value) return
    }
    const writing = sent()
    const known: Sent = { doc: writing, by: '', before: doc.id ? undefined : await storedBefore(page, doc) }
    memory?.write('', { known })
    try {
      const answer = await autosave!.run(writing)
      // Not every reply names the new document: then its list does.
      const made = answer?.id ? answer : !doc.id && (await findSent(page, known))
      if (made && made !== 'none') doc.id = made.id
      if (!doc.id) return // looked for again before the next save
    } catch (failure) {
      if (!isLost(failure)) memory?.write('')
      throw failure
    }
    attempt.value = undefined
    base = factsOf(rows, writing)
    isExact = false
    if (!id) {
      // From now on the screen is that of the stored document, also after a reload.
      screen.readdress({ id: doc.id as string })
      kept?.move(placeOf(doc.id as Id))
    }
    if (JSON.stringify({ ...writing, id: doc.id }) !== JSON.stringify({ ...sent(), id: doc.id }))
      return store()
    isTouched.value = false
    kept?.forget()
  }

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
  }
  provide(writingKey, writing)
  provide(runnerKey, act)
  return {
    ...writing,
    ...{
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
    },
    /** A save had no reply: nobody knows what the server has. */
    isUnanswered: () => !!attempt.value || !!memoryOf(screen.address).read(''),
  }
}

const toPlain = (doc: AnyDoc): AnyDoc => JSON.parse(JSON.stringify(toRaw(doc))) as AnyDoc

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
