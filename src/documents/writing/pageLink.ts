import { inject, type InjectionKey } from 'vue'
import type { AnyDoc } from '@/components/fields/fields'
import type { AnyAction } from '../rows'
import type { usePage } from './usePage'

// How what is drawn reaches what it belongs to. Lists draw documents too, and shouldn't wait for what forms need.

/** The document being written, for the rows that draw it. */
export type Writing = Pick<
  ReturnType<typeof usePage>,
  | 'doc'
  | 'errors'
  | 'errorOf'
  | 'change'
  | 'entered'
  | 'preset'
  | 'awaits'
  | 'run'
  | 'isNew'
  | 'isEditable'
  | 'keptAs'
>
export const writingKey: InjectionKey<Writing> = Symbol('writing')
export const useWriting = () => inject(writingKey, undefined)

/** Runs the buttons that stand among rows and on lines, in a document as on the cards of a list. */
export const runnerKey: InjectionKey<(action: AnyAction, target: AnyDoc) => unknown> = Symbol('runner')
export const useRunner = () => inject(runnerKey, undefined)
