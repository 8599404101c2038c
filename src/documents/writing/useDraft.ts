import { ref } from 'vue'
import type { Id } from '@/common/options'
import { report } from '@/common/request'
import { asOptions, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { useKept, type Kept } from '@/composables/useKept'
import type { Attempt, Memory } from '@/composables/useSubmit'
import { showToast, useScreen } from '@/host'
import { differences, factsOf, type Facts } from './facts'
import { isField, isLines, type AnyPage } from '../rows'
import { findSent, type Sent } from './sent'
import type { Paper, Stored } from './useStored'
import { intoLines, settle, toPlain } from './writing'

/** What the user has entered, as the device keeps it until the server has it. */
interface Draft extends Kept<AnyDoc> {
  /** What choices have brought along, by their fields: the server told it, and is asked again. */
  brought?: Record<string, string[]>
  /** It was being sent, and no reply has come. */
  attempt?: Attempt
  /** What the stored record said then. */
  base?: Facts
}

const askToRestore = {
  message: '这条记录之后有过修改。要恢复您上次未保存的内容吗？',
  confirmText: '恢复',
  cancelText: '不恢复',
}

export type DraftOnDevice = ReturnType<typeof useDraft>

/**
 * What the device keeps of a document that is being written, until the server has it: under `name` beside the
 * screen's, and nothing without one.
 */
export function useDraft(page: AnyPage, paper: Paper, stored: Stored, name?: string) {
  const { doc, rows, own, isTouched } = paper
  const screen = useScreen()

  /** However it is opened, a stored document has one place. */
  const placeOf = (id?: Id) => (id ? `${screen.path}:${id}` : screen.address) + name
  const kept = name === undefined ? undefined : useKept<AnyDoc, Draft>(placeOf(paper.id))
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
    kept?.keep({ writing, brought, attempt, base: stored.facts() })
  }
  function forget() {
    kept?.forget()
    found = attempt = undefined
    isTouched.value = isRestored.value = false
    own.clear()
  }
  /** From now on the screen is that of a stored document, also after a reload. */
  function belongTo(id: Id) {
    screen.readdress({ id })
    kept?.move(placeOf(id))
  }

  /** Puts back what was entered before the app or the screen was left; all else is as the server tells it now. */
  async function restore(): Promise<void> {
    const draft = found
    if (!draft || isTouched.value) return
    if (stored.isClosed.value || (await hasArrived(draft))) return kept?.forget()
    const keys = Object.keys(draft.writing)
    const facts = factsOf(rows, doc, keys)
    const others = differences(facts, factsOf(rows, { ...doc, ...draft.writing }, keys), true)
    const isChanged =
      draft.base && differences(facts, draft.base).some(key => keys.includes(key) && others.includes(key))
    if (isChanged && !(await screen.confirm(askToRestore))) return
    brought = draft.brought ?? {}
    attempt = draft.attempt
    const [before, entered] = [{ ...doc }, enteredIn(draft)]
    settle(rows, doc, doc, entered)
    Object.assign(doc, entered)
    stored.identifyLines(before)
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
    if (!was?.doc || (paper.id && !was.by)) return false
    const now = await findSent(page, was, paper.id).catch(() => undefined)
    if (!now || now === 'none') return false
    if (differences(factsOf(rows, writing), factsOf(rows, was.doc)).length) return false
    if (was.by || page.closed?.(now)) showToast('上次提交的内容已经保存', undefined, 2500)
    else {
      // It had saved itself, and is still being written.
      const blank = rows
        .filter(row => isLines(row) && !now[row.key]?.length)
        .map(({ key }) => [key, doc[key!]])
      Object.assign(doc, now, Object.fromEntries(blank))
      stored.look(now)
      belongTo(now.id as Id)
    }
    return true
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

  return {
    isRestored,
    /** Of the save that is under way, or had no reply. */
    memory,
    keep,
    forget,
    restore,
    belongTo,
    /** What this field's entry has filled in. */
    brings: (field: AnyField, fills: AnyDoc) => void (brought[field.key] = Object.keys(fills)),
    /** Nobody else has logged in since. */
    isOwn: () => !!kept?.isOwn(),
    keptAs: kept?.name,
  }
}
