import { reactive, ref } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { showToast } from '@/host'
import type { AnyAction, AnyPage } from '../rows'
import { noticeOf, problems, type Problem } from './problems'

export type Checks = ReturnType<typeof useChecks>

/** What stops a save: errors, which stand beside their fields, and files that the server doesn't have yet. */
export function useChecks(page: AnyPage, doc: AnyDoc) {
  const files = useFilesOnTheirWay()
  const errors = reactive(new Map<AnyDoc, Map<string, string>>())
  /** Counts the saves that a check has stopped. */
  const stoppedSaves = ref(0)

  const mark = ({ target, key, sentence }: Problem) =>
    errors.set(target, new Map([...(errors.get(target) ?? []), [key, sentence]]))

  /** Shows all problems beside their fields, and the first one as a notice. Answers true if there are none. */
  function passes(wrong: Problem[], missing?: string): boolean {
    errors.clear()
    wrong.forEach(mark)
    const [first] = wrong
    if (!first) return true
    stoppedSaves.value++
    const isIncomplete = wrong.some(({ isMissing }) => isMissing)
    showToast((isIncomplete && (missing || page.missing)) || noticeOf(first), undefined, 2000)
    return false
  }

  return {
    errors,
    errorOf: (target: AnyDoc, key: string) => errors.get(target)?.get(key),
    stoppedSaves,
    /** Whether the fields in `needs`, by default all, are filled in as they should be. */
    checkFields: (needs?: string[]) => passes(problems(page.sections, doc, needs)),
    /** Whether this button can save the document, or the line that it stands on. Waits for uploads. */
    async checkSave({ needs, missing }: AnyAction, target: AnyDoc): Promise<boolean> {
      const wrong = () => problems(page.sections, doc, needs, target === doc ? undefined : target)
      if (files.own.value.length) {
        const others = wrong().filter(({ isFile }) => !isFile)
        if (others.length) return passes(others) // the uploads needn't be awaited
        if (!(await files.arrived())) return false
      }
      return passes(wrong(), missing)
    },
    /** Marks a wrong entry when its field is left. What is missing may still come. */
    async checkEntry(target: AnyDoc, key: string): Promise<void> {
      // An error moves the buttons below it, so it waits until the tap that left the field has reached its button.
      await new Promise(resolve => setTimeout(resolve, 200))
      const wrong = problems(page.sections, doc).find(one => one.target === target && one.key === key)
      if (wrong && !wrong.isMissing) mark(wrong)
    },
    /** Removes the errors of changed fields, and those in other fields that the change has solved. */
    unmarkChanged(changed: AnyDoc, keys: string[] = []) {
      if (!errors.size) return
      const still = problems(page.sections, doc)
      for (const [target, marked] of errors) {
        const isChanged = (key: string) => target === changed && keys.includes(key)
        const isFailing = (key: string) => still.some(one => one.target === target && one.key === key)
        const left = [...marked].filter(([key]) => !isChanged(key) && isFailing(key))
        if (left.length < marked.size) errors.set(target, new Map(left))
      }
    },
  }
}
