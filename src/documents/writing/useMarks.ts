import { reactive, ref } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import { showToast } from '@/host'
import type { AnyPage } from '../rows'
import { noticeOf, problems, type Problem } from './problems'

/** The errors beside the fields, which stop a save. */
export function useMarks(page: AnyPage, doc: AnyDoc) {
  const errors = reactive(new Map<AnyDoc, Map<string, string>>())
  const failing = (needs?: string[], line?: AnyDoc) => problems(page.sections, doc, needs, line)

  const mark = ({ target, key, sentence }: Problem) =>
    errors.set(target, new Map([...(errors.get(target) ?? []), [key, sentence]]))
  function unmark(target: AnyDoc, keys: string[]) {
    const marked = errors.get(target)
    if (marked && keys.some(key => marked.has(key))) {
      errors.set(target, new Map([...marked].filter(([key]) => !keys.includes(key))))
    }
  }
  /** Removes errors that an entry in another field has solved. */
  function unmarkSolved() {
    if (!errors.size) return
    const still = failing()
    for (const [target, marked] of errors) {
      const isFailing = (key: string) => still.some(one => one.target === target && one.key === key)
      unmark(
        target,
        [...marked.keys()].filter(key => !isFailing(key)),
      )
    }
  }

  /** Counts the saves that a check has stopped. */
  const stoppedSaves = ref(0)
  /** Shows all problems beside their fields, and the first one as a notice. Answers true if there are none. */
  function markProblems(wrong: Problem[], missing?: string): boolean {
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
    failing,
    mark,
    unmark,
    unmarkSolved,
    stoppedSaves,
    markProblems,
  }
}
