import { nextTick } from 'vue'
import { report } from '@/common/request'
import { isNone, type AnyDoc, type AnyField } from '@/components/fields/fields'
import { withLoading } from '@/host'
import { isLines, isWritten } from '../rows'
import { applyChange } from './changes'
import type { OpenDocument } from './openDocument'
import type { Checks } from './useChecks'
import type { Draft } from './useDraft'

/** What drawn fields tell. An entry goes into the document by `change`, and may bring values for other fields. */
export function useFieldEvents(
  { doc, rows, enteredKeys }: OpenDocument,
  draft: Draft,
  checks: Checks,
  change: (fields: AnyDoc, target: AnyDoc) => void,
) {
  const allRows = rows.flatMap(row => (isLines(row) ? [row, ...row.rows] : row))
  /** What the last choice in each field has brought, for the document and for each line. */
  const lastBrought = new WeakMap<AnyDoc, Record<string, AnyDoc>>()
  /**
   * The same choice once more takes nothing from what was written since, but brings what a colleague has corrected, such
   * as a supplier's account or a customer's credit. What can't be loaded now stays.
   */
  function withoutWritten(field: AnyField, filled: AnyDoc, target: AnyDoc): AnyDoc {
    const before = lastBrought.get(target)?.[field.key]
    const isUntouched = (key: string) =>
      before ? target[key] === before[key] : target === doc && !enteredKeys.has(key)
    const isTaken = (key: string, value: unknown) =>
      isWritten(allRows, key)
        ? !isNone(value) && typeof value !== 'object' && isUntouched(key)
        : value !== undefined
    return Object.fromEntries(
      Object.entries(filled).filter(([key, value]) => isNone(target[key]) || isTaken(key, value)),
    )
  }

  const noteBrought = (field: AnyField, filled: AnyDoc, target: AnyDoc) =>
    lastBrought.set(target, { ...lastBrought.get(target), [field.key]: filled })

  const filling = new Set<Promise<unknown>>()
  function awaits(work: Promise<unknown>) {
    const ended = work.catch(() => {}).finally(() => filling.delete(ended))
    filling.add(ended)
  }
  /** The values that an entry brings for other fields; nothing if the user has changed it in the meantime. */
  async function broughtBy(field: AnyField, chosen: unknown, target: AnyDoc): Promise<AnyDoc | undefined> {
    if (!field.fills) return
    const value = target[field.key] as unknown
    const work = Promise.resolve(field.fills(chosen, target, doc)).catch(report)
    awaits(work)
    const filled = await work
    return target[field.key] === value ? (filled ?? undefined) : undefined
  }

  return {
    /** For a field of the document or of one of its lines. */
    listenersOf: (field: AnyField, target: AnyDoc) => ({
      change: (fields: AnyDoc) => change(fields, target),
      async entered(chosen: unknown, isAgain?: boolean) {
        const filled = await broughtBy(field, chosen, target)
        if (filled) {
          if (target === doc) draft.noteFilled(field, filled)
          change(isAgain ? withoutWritten(field, filled, target) : filled, target)
          noteBrought(field, filled, target)
        }
        await checks.checkEntry(target, field.key)
      },
      /** A choice that the app makes for the user. It isn't part of the draft. */
      async preset(fields: AnyDoc, chosen: unknown) {
        applyChange(rows, doc, target, fields)
        const filled = await broughtBy(field, chosen, target)
        if (filled) {
          applyChange(rows, doc, target, filled)
          noteBrought(field, filled, target)
        }
        checks.unmarkChanged(target)
      },
      awaits,
    }),
    /** Waits for the requests that fill in further fields. */
    async allFilled(): Promise<void> {
      if (filling.size) await withLoading('处理中...', () => Promise.all(filling))
      await nextTick()
    },
  }
}
