import { defineComponent, h, ref, shallowRef, type Component } from 'vue'
import { showToast } from './notices'
import { loadPart } from './parts'

/**
 * A component that is loaded when it is first needed: a panel when it opens, any other when it is drawn. If it
 * doesn't come, the user is told, and the next try loads it again.
 */
export function late<Part>(load: () => Promise<{ default: Part }>): Part {
  const part = shallowRef<Component>()
  const state = ref<'waiting' | 'loading' | 'failed'>('waiting')

  async function fetch(close?: (open: boolean) => void) {
    state.value = 'loading'
    try {
      part.value = await loadPart(load as () => Promise<{ default: Component }>)
    } catch (failure) {
      console.error(failure)
      state.value = close ? 'waiting' : 'failed'
      close?.(false)
      showToast('加载失败，请检查网络后重试')
    }
  }

  const drawn = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      return () => {
        if (part.value) return h(part.value, attrs, slots)
        const isPanel = 'open' in attrs
        const close = attrs['onUpdate:open'] as ((open: boolean) => void) | undefined
        if (state.value === 'waiting' && (!isPanel || attrs.open)) void fetch(isPanel ? close : undefined)
        if (state.value !== 'failed') return null
        return h(
          'button',
          { type: 'button', class: 'link', onClick: () => void fetch() },
          '加载失败，点击重试',
        )
      }
    },
  })
  loaders.set(drawn, async () => void (part.value || (await fetch())))
  return drawn as unknown as Part
}

const loaders = new WeakMap<object, () => Promise<void>>()
/** Loads such a part before it is drawn, so that it is there at once. Any other part is there already. */
export const loadAhead = async (part: Component): Promise<void> => loaders.get(part)?.()
