import { reactive, ref } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import type { AnyRow } from '../rows'
import { applyChange, linesKeyOf } from './changes'

export type OpenDocument = ReturnType<typeof openDocument>

/** The document as the screen shows it, and what the user has entered in it, perhaps before it was loaded. */
export function openDocument(rows: AnyRow[], id?: string) {
  const doc = reactive<AnyDoc>({})
  const enteredKeys = new Set<string>()
  return {
    doc,
    rows,
    /** Under which id it was opened; a new one gets its own with the first save. */
    id,
    /** The fields that the user has entered. */
    enteredKeys,
    entries: (): AnyDoc => Object.fromEntries([...enteredKeys].map(key => [key, doc[key] as unknown])),
    /** Something has been entered that isn't saved. */
    isTouched: ref(false),
    /** Takes entries in the document or in one of its lines. */
    enter(entered: AnyDoc, target: AnyDoc) {
      const keys = target === doc ? Object.keys(entered) : [linesKeyOf(rows, doc, target)]
      for (const key of keys) if (key) enteredKeys.add(key)
      applyChange(rows, doc, target, entered)
    },
    replace(next: AnyDoc) {
      for (const key of Object.keys(doc)) if (!(key in next)) delete doc[key]
      Object.assign(doc, next)
    },
  }
}
