import { inject, type InjectionKey } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import type { AnyAction } from '../rows'
import type { usePage } from './usePage'

// Links from drawn rows to their document. They have a file of their own, so that lists don't load the code of forms.

/** The document around a row, for reading and changing it. */
export type Writing = Pick<
  ReturnType<typeof usePage>,
  'doc' | 'errors' | 'errorOf' | 'change' | 'listenersOf' | 'run' | 'isNew' | 'isEditable' | 'keptAs'
>
export const writingKey: InjectionKey<Writing> = Symbol('writing')
export const useWriting = () => inject(writingKey, undefined)

/** Runs the buttons among rows and on lines. */
export const runnerKey: InjectionKey<(action: AnyAction, target: AnyDoc) => unknown> = Symbol('runner')
export const useRunner = () => inject(runnerKey, undefined)
