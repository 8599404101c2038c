import { inject, type InjectionKey } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import type { AnyAction } from '../rows'
import type { usePage } from './usePage'

// Links from drawn rows to their page. They have a file of their own, so that lists don't load the code of forms.

type PageLink = Pick<
  ReturnType<typeof usePage>,
  'errors' | 'errorOf' | 'change' | 'listenersOf' | 'isNew' | 'isEditable' | 'keptAs'
>
export const pageKey: InjectionKey<PageLink> = Symbol('page')
/** The page around a row, or nothing in a list. */
export const usePageLink = () => inject(pageKey, undefined)

/** Runs the buttons among rows and on lines. */
export const runnerKey: InjectionKey<(action: AnyAction, target: AnyDoc) => unknown> = Symbol('runner')
export const useRunner = () => inject(runnerKey, undefined)
