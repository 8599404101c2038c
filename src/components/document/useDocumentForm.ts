import { ref, watch, type Ref } from 'vue'
import { sendDocument } from '@/api/documents'
import { isNone } from '@/components/docRows'
import { useKept } from '@/composables/useKept'
import { useRecord } from '@/composables/useRecord'
import { useSubmit, type Check } from '@/composables/useSubmit'
import { loadDocument, type DocumentKind, type FormField } from '@/documents/document'
import { useScreen } from '@/host'

/** The state of a document being written: what its fields hold, what fails, and how it is saved. */
export function useDocumentForm<Doc extends object>(kind: DocumentKind<Doc>) {
  const screen = useScreen()
  const id = screen.params.editId || screen.params.id
  const { form, requests } = kind
  const fields = form.sections.flatMap(section => section.fields)

  const values = ref(id ? undefined : start()) as Ref<Doc | undefined>
  const marked = ref(new Set<string>())
  const { submit, isBusy } = useSubmit()

  function start(): Doc {
    const given = Object.fromEntries(fields.map(field => [field.key, field.kind === 'entries' ? [{}] : '']))
    return { ...given, ...form.initial?.() } as Doc
  }

  const isGoingOn = useKept(values)

  // An edited document must be there before anything can be saved over it.
  const { record, failed, load } = useRecord(
    async () => {
      if (!id || isGoingOn) return
      const doc = await loadDocument(kind, id)
      return (await form.read?.(doc)) ?? doc
    },
    { once: true },
  )
  watch(record, loaded => (values.value = loaded))

  /** Gives fields new values, and empties the choices that depended on the former ones. */
  function change(changed: Partial<Doc>): void {
    const former = values.value as Record<string, unknown>
    const next: Record<string, unknown> = { ...former, ...changed }
    for (const { key, nameKey, options } of fields) {
      const depends = options && !Array.isArray(options) ? options.dependsOn : undefined
      if (!depends || String(next[depends]) === String(former[depends])) continue
      next[key] = ''
      if (nameKey) next[nameKey] = ''
    }
    values.value = next as Doc
    Object.keys(changed).forEach(key => marked.value.delete(key))
  }

  /** What fails, in order. */
  function failing(): Check[] {
    const doc = values.value!
    if (form.checks) return form.checks(doc).filter(([holds]) => !holds)
    return fields
      .filter(field => (!field.when || field.when(doc)) && !isFilled(field, doc))
      .map(({ key }) => [false, '请填写必填项', key])
  }

  async function save(draft: boolean): Promise<void> {
    const checks = failing()
    // A type's own checks tell of one field at a time; the common notice is about every field that it marks.
    marked.value = new Set((form.checks ? checks.slice(0, 1) : checks).map(([, , field]) => field ?? ''))
    const body = { ...(form.write?.(values.value!, { draft }) ?? values.value), ...(id && { id }) }
    const request = draft ? requests.draft : (id && requests.update) || requests.submit
    const done = { submit: '提交成功', draft: '暂存成功', ...form.done }
    await submit({
      checks,
      request: () => sendDocument(request, { body }),
      waiting: '处理中...',
      done: draft ? done.draft : (id && done.update) || done.submit,
      leave: () => screen.relaunch(kind.screens.list),
    })
  }

  return { isEdit: !!id, values, marked, failed, load, change, save, isBusy }
}

function isFilled<Doc extends object>(field: FormField<Doc>, doc: Doc): boolean {
  const start = doc[field.key]
  // The number 0 is an amount that nobody has entered; a 0 that was typed is a text.
  if (field.kind !== 'range') return !field.required || (!isNone(start) && start !== 0)
  const end = doc[field.endKey!]
  if (isNone(start) || isNone(end)) return !field.required
  return String(start) <= String(end)
}
