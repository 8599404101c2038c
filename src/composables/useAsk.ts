import { onBeforeUnmount, shallowRef, type Component } from 'vue'

interface Asked {
  key: number
  part: Component
  given: object
  answer: (value?: unknown) => void
}

/**
 * Parts that ask the user something, opened as promises: `const people = await ask(PeoplePicker, { role })`.
 * Such a part emits `answer`, without a value when the user gives up. It closes itself and stays until the next
 * question, so that it can fade.
 *
 *     <component :is="asked.part" v-if="asked" :key="asked.key" v-bind="asked.given" @answer="asked.answer" />
 */
export function useAsk() {
  const asked = shallowRef<Asked>()

  function ask<Answer>(part: Component, given: object = {}): Promise<Answer | undefined> {
    asked.value?.answer()
    return new Promise(resolve => {
      const answer = (value?: unknown) => resolve(value as Answer | undefined)
      asked.value = { key: (asked.value?.key ?? 0) + 1, part, given, answer }
    })
  }

  onBeforeUnmount(() => asked.value?.answer())
  return { asked, ask }
}
