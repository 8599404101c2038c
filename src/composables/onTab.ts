import { inject, watch, type InjectionKey, type Ref } from 'vue'

/** Whether the tab is looked at that a part lies under. */
export const tabKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('tab')

/** Called when the user comes back to the tab that this part lies under. */
export function onTab(tell: () => unknown): void {
  const isShown = inject(tabKey, undefined)
  if (isShown) watch(isShown, shown => shown && tell())
}
