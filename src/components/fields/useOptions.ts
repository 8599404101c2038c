import { ref, shallowRef, toRaw, watch, watchEffect, type Ref } from 'vue'
import { latest } from '@/common/latest'
import { quietly, report } from '@/common/request'
import { asOptions, isNone, type AnyDoc, type ChoiceField, type Option } from './fields'

const nameIn = ({ nameKey }: ChoiceField<AnyDoc>, doc: AnyDoc) => String((nameKey && doc[nameKey]) ?? '')

/**
 * The options of a field. If their source is a function of the record, it is called again when the values that it reads
 * change, and only the newest result counts.
 */
export function useOptions(
  field: ChoiceField<AnyDoc>,
  doc: AnyDoc,
  {
    loadsAtOnce = true,
    awaits,
  }: { loadsAtOnce?: boolean; awaits?: (options: Promise<unknown>) => void } = {},
) {
  const options = shallowRef<Option[]>([])
  const state = ref<'waiting' | 'loading' | 'ready' | 'failed'>('waiting')
  const { options: given } = field
  const search = 'search' in given ? given.search : undefined
  const source = 'search' in given ? (given.first ?? []) : given

  const newest = latest(async (choices: Promise<readonly (Option | string)[]>) => asOptions(await choices))
  async function find(): Promise<void> {
    if (typeof source !== 'function') return
    try {
      const choices = source(doc)
      if (!(choices instanceof Promise)) {
        newest.drop()
        options.value = asOptions(choices)
        state.value = 'ready'
        return
      }
      state.value = 'loading'
      const loading = newest(choices)
      const record = toRaw(doc) // so that a new choice in this field doesn't load the options again
      if (isNone(record[field.key]) && nameIn(field, record)) awaits?.(loading)
      const loaded = await loading
      if (!loaded) return // a newer request has started
      options.value = loaded
      state.value = 'ready'
    } catch (failure) {
      report(failure)
      options.value = []
      state.value = 'failed'
    }
  }

  /** What is offered may have changed since it was loaded. The list in hand shows until another one is there. */
  async function renew(): Promise<void> {
    if (typeof source !== 'function' || state.value !== 'ready') return
    const loaded = await newest(quietly(Promise.resolve(source(doc)))).catch(report)
    if (loaded && JSON.stringify(loaded) !== JSON.stringify(options.value)) options.value = loaded
  }

  const isNeeded = ref(loadsAtOnce)
  function load() {
    if (isNeeded.value) void find()
    else isNeeded.value = true
  }

  if (typeof source === 'function') {
    watchEffect(() => isNeeded.value && void find())
  } else {
    options.value = asOptions(source)
    state.value = 'ready'
  }
  return { options, state, load, renew, search }
}

/**
 * Chooses an option for the user when the options have loaded. In a new record that is the preset one. If a record has
 * only the name of a choice, it is the option with this name.
 */
export function usePreset(
  options: Ref<Option[]>,
  target: () => { field: ChoiceField<AnyDoc>; doc: AnyDoc; isNew?: boolean },
  choose: (fields: AnyDoc, chosen: unknown) => void,
) {
  watch(
    [options, () => nameIn(target().field, target().doc)] as const,
    ([newOptions, name], [oldOptions]) => {
      const { field, doc, isNew } = target()
      const mayPreset = isNew && newOptions !== oldOptions // a choice that the user has removed isn't made again
      const option = newOptions.find(({ label, preset }) => (name ? label === name : mayPreset && preset))
      if (!option || !isNone(doc[field.key])) return
      const fields = { [field.key]: option.value, ...(field.nameKey && { [field.nameKey]: option.label }) }
      choose(fields, option.record ?? option.value)
    },
    { immediate: true },
  )
}
