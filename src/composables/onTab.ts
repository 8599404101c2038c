import { inject, watch, type InjectionKey, type Ref } from 'vue'

/** Whether the tab around a component is the chosen one. */
export const tabKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('tab')

/** Called when the user comes back to the tab around this component. */
export function onTab(tell: () => unknown): void {
  const isShown = inject(tabKey, undefined)
  if (isShown) watch(isShown, shown => shown && tell())
}
