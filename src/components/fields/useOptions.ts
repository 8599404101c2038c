import { ref, shallowRef, toRaw, watch, watchEffect, type Ref } from 'vue'
import { latest } from '@/common/latest'
import { report } from '@/common/request'
import { asOptions, isNone, type AnyDoc, type ChoiceField, type Option } from './fields'

const nameIn = ({ nameKey }: ChoiceField<AnyDoc>, doc: AnyDoc) => String((nameKey && doc[nameKey]) ?? '')

/**
 * What a field offers to choose from. A source that looks at the record is asked again whenever the values that it
 * looked at change; the newest question wins.
 */
export function useOptions(
  field: ChoiceField<AnyDoc>,
  doc: AnyDoc,
  { soon = true, awaits }: { soon?: boolean; awaits?: (options: Promise<unknown>) => void } = {},
) {
  const options = shallowRef<Option[]>([])
  const state = ref<'waiting' | 'loading' | 'ready' | 'failed'>('waiting')
  const { options: source } = field
  const search = !Array.isArray(source) && 'search' in source ? source.search : undefined

  const ask = latest(async (given: Promise<readonly (Option | string)[]>) => asOptions(await given))
  async function find(): Promise<void> {
    if (typeof source !== 'function') return
    try {
      const offered = source(doc)
      if (!(offered instanceof Promise)) {
        ask.drop()
        options.value = asOptions(offered)
        state.value = 'ready'
        return
      }
      state.value = 'loading'
      const loading = ask(offered)
      const record = toRaw(doc) // what is chosen is no reason to ask anew
      if (isNone(record[field.key]) && nameIn(field, record)) awaits?.(loading)
      const loaded = await loading
      if (!loaded) return // a newer choice decides
      options.value = loaded
      state.value = 'ready'
    } catch (failure) {
      report(failure)
      options.value = []
      state.value = 'failed'
    }
  }

  const isAsked = ref(soon)
  function load() {
    if (isAsked.value) void find()
    else isAsked.value = true
  }

  if (typeof source === 'function') {
    watchEffect(() => isAsked.value && void find())
  } else {
    options.value = search ? [] : asOptions(source as Option[])
    state.value = 'ready'
  }
  return { options, state, load, search }
}

/**
 * Chooses for the user once the options are there: in a new record the one that is preset, and in any record the one
 * that it knows by its name alone.
 */
export function usePreset(
  options: Ref<Option[]>,
  given: () => { field: ChoiceField<AnyDoc>; doc: AnyDoc; isNew?: boolean },
  choose: (fields: AnyDoc, chosen: unknown) => void,
) {
  watch(
    [options, () => nameIn(given().field, given().doc)] as const,
    ([offered, name], [former]) => {
      const { field, doc, isNew } = given()
      const isOffered = isNew && offered !== former // a choice that was taken back stays so
      const found = offered.find(({ label, preset }) => (name ? label === name : isOffered && preset))
      if (!found || !isNone(doc[field.key])) return
      const fields = { [field.key]: found.value, ...(field.nameKey && { [field.nameKey]: found.label }) }
      choose(fields, found.record ?? found.value)
    },
    { immediate: true },
  )
}
