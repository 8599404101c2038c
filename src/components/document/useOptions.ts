/*
 * Supplies the options of a field together with the state of getting them. A fixed list is ready
 * at once and its `load` does nothing; any other source is asked by a watcher, at the start and
 * after changes, or by a caller who runs `load` again.
 */
import { ref, shallowRef, watch } from 'vue'
import { latest } from '@/common/latest'
import type { FormField, Option } from '@/documents/document'

/** What a field offers to choose from, asked anew whenever the field that it depends on changes. */
export function useOptions<Doc extends object>(field: FormField<Doc>, values: () => Doc) {
  const source = field.options
  if (!source || Array.isArray(source)) {
    return { options: shallowRef(source ?? []), state: ref('ready' as const), load: async () => {} }
  }

  const options = shallowRef<Option[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const ask = latest(() => source.load(values()))
  // Without `dependsOn` this stays true, so the watcher loads just once.
  const needed = () => (source.dependsOn ? values()[source.dependsOn] : true)

  async function load(): Promise<void> {
    options.value = []
    if (!needed()) {
      // An answer for the former choice must not fill the list just emptied.
      ask.drop()
      state.value = 'ready'
      return
    }
    state.value = 'loading'
    try {
      const loaded = await ask()
      if (!loaded) return // a newer choice decides
      options.value = loaded
      state.value = 'ready'
    } catch {
      state.value = 'failed'
    }
  }
  watch(needed, load, { immediate: true })

  return { options, state, load }
}
