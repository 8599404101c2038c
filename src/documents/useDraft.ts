import { onBeforeUnmount, ref, toRaw, type Ref } from 'vue'
import type { Id } from '@/common/options'
import { isLost, isMissing, report } from '@/common/request'
import { asOptions, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { useKept, type Kept } from '@/composables/useKept'
import { askAgain, type Attempt, type Memory, type Submission } from '@/composables/useSubmit'
import { showToast, useScreen, withLoading } from '@/host'
import { differences, factsOf, type Facts } from './facts'
import { isField, isLines, labelOf, type AnyPage, type AnyRow } from './rows'
import { factsOfStored, findSent, identify, storedBefore, type Sent } from './sent'
import { change as settle, intoLines, linesOf, withoutBlankLines } from './writing'

/** The document that is being written. */
interface Paper {
  doc: AnyDoc
  rows: AnyRow[]
  /** Under which id it was opened; a new one gets its own with the first save. */
  id?: string
  /** The fields that the user has entered. */
  own: Set<string>
  /** Something has been entered that isn't saved. */
  isTouched: Ref<boolean>
  /** The device keeps it under this name beside the screen's; nothing is kept without one. */
  name?: string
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

const askForNew = {
  message: '服务器上找不到这条记录，可能已被删除。要把填写的内容另存为一条新的吗？',
  confirmText: '另存为新的',
}

export const toPlain = (doc: AnyDoc): AnyDoc => JSON.parse(JSON.stringify(toRaw(doc))) as AnyDoc

/**
 * The way of a document to the server: kept on the device until it is there, sent once, looked for when a reply was
 * lost, and never put over what somebody else has written meanwhile.
 */
export function useDraft(page: AnyPage, { doc, rows, own, isTouched, name, ...opened }: Paper) {
  const screen = useScreen()
  let { id } = opened
  const storedId = () => (id ?? doc.id) as Id | undefined
  const sent = () => withoutBlankLines(rows, toPlain(doc))

  /** What the server's record says, as it was last seen; exactly so, unless it follows from what was sent. */
  let base: Facts | undefined
  let isExact = false
  /** Somebody decides on it by now, or has: it is only read. */
  const isClosed = ref(false)
  const whyClosed = ref('')
  function look(record: AnyDoc) {
    base = factsOfStored(page, record)
    isExact = true
    const closed = page.closed?.(record)
    isClosed.value = !!closed
    whyClosed.value = typeof closed === 'string' ? closed : '已提交审批，现在不能修改'
  }

  // --- Kept on the device

  /** However it is opened, a stored document has one place. */
  const placeOf = (stored?: Id) => (stored ? `${screen.path}:${stored}` : screen.address) + name
  const kept = name === undefined ? undefined : useKept<AnyDoc, Draft>(placeOf(id))
  let found = kept?.found
  let brought: Record<string, string[]> = {}
  const isRestored = ref(false)

  let attempt: Attempt | undefined
  const memory: Memory | undefined = kept && {
    read: () => attempt,
    write(_, next) {
      attempt = next
      if (next || isTouched.value) keep()
      else kept.forget()
    },
  }
  function keep() {
    const writing = toPlain(Object.fromEntries([...own].map(key => [key, doc[key] as unknown])))
    kept?.keep({ writing, brought, attempt, base })
  }
  function forget() {
    kept?.forget()
    found = attempt = undefined
    isTouched.value = isRestored.value = false
    own.clear()
  }

  /** Puts back what was entered before the app or the screen was left; all else is as the server tells it now. */
  async function restore(): Promise<void> {
    const draft = found
    if (!draft || isTouched.value) return
    if (isClosed.value || (await hasArrived(draft))) return kept?.forget()
    const keys = Object.keys(draft.writing)
    const facts = factsOf(rows, doc, keys)
    const others = differences(facts, factsOf(rows, { ...doc, ...draft.writing }, keys), true)
    const isChanged =
      draft.base && differences(facts, draft.base).some(key => keys.includes(key) && others.includes(key))
    const question = {
      message: '这条记录之后有过修改。要恢复您上次未保存的内容吗？',
      confirmText: '恢复',
      cancelText: '不恢复',
    }
    if (isChanged && !(await screen.confirm(question))) return
    brought = draft.brought ?? {}
    attempt = draft.attempt
    const [stored, entered] = [{ ...doc }, enteredIn(draft)]
    settle(rows, doc, doc, entered)
    Object.assign(doc, entered)
    identifyLines(stored)
    // What the server has is no longer unsaved.
    if (!differences(facts, factsOf(rows, doc, keys), true).length)
      return attempt ? undefined : kept?.forget()
    keys.forEach(key => own.add(key))
    isTouched.value = isRestored.value = true
    rows.filter(isField).forEach(field => void askAnew(field).catch(report))
  }
  /** Lines that the server gives are as they are now, with what was typed in them. */
  function enteredIn({ writing }: Draft): AnyDoc {
    const alongWith = Object.values(brought).flat()
    const lines = rows.filter(isLines).filter(({ key }) => key in writing && !alongWith.includes(key))
    const merged = lines.map(row => [row.key, intoLines(row, doc[row.key], writing[row.key] as AnyDoc[])])
    return { ...writing, ...Object.fromEntries(merged) }
  }

  /** The reply was lost, but not the save: nothing is left to be restored. */
  async function hasArrived({ attempt: former, writing }: Draft): Promise<boolean> {
    const was = former?.known as Sent | undefined
    if (!was?.doc || (id && !was.by)) return false
    const now = await findSent(page, was, id).catch(() => undefined)
    if (!now || now === 'none') return false
    if (differences(factsOf(rows, writing), factsOf(rows, was.doc)).length) return false
    if (was.by || page.closed?.(now)) showToast('上次提交的内容已经保存', undefined, 2500)
    else {
      // It had saved itself, and is still being written.
      const blank = rows
        .filter(row => isLines(row) && !now[row.key]?.length)
        .map(({ key }) => [key, doc[key!]])
      Object.assign(doc, now, Object.fromEntries(blank))
      look(now)
      belongTo(now.id as Id)
    }
    return true
  }
  /** From now on the screen is that of a stored document, also after a reload. */
  function belongTo(stored: Id) {
    screen.readdress({ id: stored })
    kept?.move(placeOf(stored))
  }

  /** What came with a choice may have changed since. */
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
    for (const key of keys) if (key in fills) doc[key] = fills[key] as unknown
  }

  // --- Sent once

  /** What a save of this document needs beside its request; `by` names its button. */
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
        seen: storedId() && isExact ? base : undefined,
      }),
    }
  }
  const listed = async () => (storedId() ? undefined : storedBefore(page, doc))

  /** What a colleague has changed meanwhile isn't overwritten without a word, and nothing is sent that can't be saved. */
  async function isAsSeen(): Promise<boolean> {
    const stored = storedId()
    if (!stored || !page.load || !base) return true
    const seen = isExact ? base : undefined
    let now: AnyDoc
    try {
      now = await withLoading('处理中...', () => page.load!(String(stored)))
    } catch (failure) {
      if (!page.stored || !isMissing(failure) || !(await screen.confirm(askForNew))) throw failure
      id = doc.id = undefined
      return true
    }
    identifyLines(now, tried?.doc)
    look(now)
    if (isClosed.value) {
      forget()
      Object.assign(doc, now)
      showToast(whyClosed.value)
      return false
    }
    const others = differences(base, factsOfStored(page, doc), true)
    const changed = differences(base, seen ?? base, true).filter(
      key => key !== tried?.key && others.includes(key),
    )
    tried = undefined
    if (!changed.length) return true
    for (const key of changed) if (!own.has(key)) doc[key] = now[key] as unknown
    const names = rows.filter(row => row.key && changed.includes(row.key))
    const list = names.map(row => labelOf(row as AnyField, doc)).filter(Boolean)
    return screen.confirm({
      message: `这条记录刚刚被修改过${list.length ? `（${list.join('、')}）` : ''}。仍要保存您填写的内容吗？`,
      confirmText: '仍然保存',
      cancelText: '再看看',
    })
  }

  /** Whether to send once more what had no reply; what is found is gone on with under its id. */
  async function again(was: Sent | undefined, by: string): Promise<boolean | 'done'> {
    const now = was?.doc && (await findSent(page, was, storedId()).catch(report))
    if (now === 'none') return true
    if (!now) return screen.confirm(askAgain)
    const isAll = !differences(factsOf(rows, was!.doc), factsOf(rows, doc), true).length
    const isOver = !!page.closed?.(now)
    if (isAll && (isOver || was!.by === by)) return 'done'
    if (!isOver) {
      adopt(now, was!)
      return true
    }
    const question = {
      message: '上次提交已经成功，之后填写的内容没有保存。要把现在的内容再提交一份吗？',
      confirmText: '再提交一份',
      cancelText: '不用了',
    }
    return (await screen.confirm(question)) || 'done'
  }
  /** The server has the document, though no reply had told. */
  function adopt(record: AnyDoc, was: Sent) {
    doc.id = record.id as unknown
    identifyLines(record, was.doc)
    look(record)
  }
  /** New lines have got ids there; answers the lines that only the server has. */
  const identifyLines = (record: AnyDoc, was?: AnyDoc) =>
    rows
      .filter(isLines)
      .flatMap(row => identify(row, linesOf(doc, row), linesOf(record, row), was && linesOf(was, row)))

  // --- Lines that the server stores one by one

  /** Among which lines, and as it was then, the document has one that was sent and has had no reply. */
  let tried: { key: string; doc: AnyDoc } | undefined
  const lineSaving = (key: string, line: AnyDoc): Partial<Submission> => ({
    async again() {
      const now = !line.id && storedId() && (await page.load?.(String(storedId())))
      const isSure = now && !identifyLines(now, tried?.doc).length
      // With an id it becomes the same once more.
      return !!line.id || isSure || screen.confirm(askAgain)
    },
    known: async () => void (tried = { key, doc: toPlain(doc) }),
  })
  /** One of these has been saved or removed: so much of the record has changed by the user's own hand. */
  async function lineSaved(key: string): Promise<void> {
    tried = undefined
    const now = page.load && (await page.load(String(storedId())).catch(report))
    if (!now || !base) return void (isExact = false)
    base = { ...base, [key]: factsOf(rows, now)[key] ?? '' }
    if (differences(factsOf(rows, doc), base, true).length) keep()
    else forget()
  }

  // --- Saved by itself

  const { autosave } = page
  let quiet: Promise<void> | undefined
  /** Once the fields that it needs are there. */
  function saveQuietly() {
    if (quiet || !isTouched.value || isClosed.value || !screen.inFront() || !kept?.isOwn()) return
    if (autosave!.needs.some(key => !String(doc[key] ?? '').trim())) return
    quiet = store()
      .catch(report)
      .finally(() => (quiet = undefined))
  }
  async function store(): Promise<void> {
    const was = attempt?.known as Sent | undefined
    if (attempt) {
      const now = was && (await findSent(page, was, storedId()))
      if (!now) return // the user is asked about it with the next save
      if (now !== 'none') adopt(now, was)
      attempt = undefined
      if (isClosed.value) return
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
    attempt = undefined
    base = factsOf(rows, writing)
    isExact = false
    if (!id) belongTo(doc.id as Id)
    if (JSON.stringify({ ...writing, id: doc.id as unknown }) !== JSON.stringify(sent())) return keep()
    isTouched.value = false
    kept?.forget()
  }

  /** Saves every half a minute while `isIdle`. */
  function saveBySelf(isIdle: () => boolean) {
    if (!autosave) return
    const timer = setInterval(() => isIdle() && saveQuietly(), 30_000)
    onBeforeUnmount(() => clearInterval(timer))
  }

  return {
    isClosed,
    whyClosed,
    isRestored,
    look,
    keep,
    forget,
    restore,
    sent,
    saving,
    lineSaving,
    lineSaved,
    saveBySelf,
    keptAs: kept?.name,
    /** What this field's entry has filled in. */
    brings: (field: AnyField, fills: AnyDoc) => void (brought[field.key] = Object.keys(fills)),
    /** A save that runs by itself ends first. */
    settled: () => quiet,
    /** A save had no reply: nobody knows what the server has. */
    isUnanswered: () => !!attempt,
  }
}
