export interface Option {
  value: number | string
  label: string
}

interface Named {
  /** Where the value is kept; without a choice there is no such entry. */
  key: string
  title: string
  /** Stands in the empty field. */
  placeholder?: string
}
interface Ranged extends Omit<Named, 'key'> {
  startKey: string
  endKey: string
  /** False: there is always a range. */
  clearable?: boolean
}

/** One filter of a list. */
export type Field =
  | (Named & { kind: 'text' })
  /** A few options side by side; a second tap takes the choice back. */
  | (Named & { kind: 'choice'; options: Option[] })
  /** Many options, in a list of their own. */
  | (Named & {
      kind: 'select'
      /** The options, or what loads them once they are needed; it may look at the other filters. */
      options?: Option[] | ((values: Values) => Promise<Option[]>)
      /** Filters whose change takes this choice back and loads its options anew. */
      dependsOn?: string[]
      /** Finds options by the typed text. */
      search?: (text: string) => Promise<Option[]>
      /** The value is a list. */
      multiple?: boolean
      max?: number
      disabled?: boolean
      clearable?: boolean
    })
  /** Yes (1) or no entry. */
  | (Named & { kind: 'flag' })
  /** "YYYY-MM-DD", today at the latest unless `max` says otherwise. */
  | (Named & {
      kind: 'day'
      max?: string
      /** What to write under the days of a month "YYYY-MM", by day. */
      marks?: (month: string, values: Values) => Promise<Record<string, string>>
    })
  /** Two days "YYYY-MM-DD". */
  | (Ranged & { kind: 'days' })
  /** Two months "YYYY-MM". */
  | (Ranged & { kind: 'months' })
  /** Chosen elsewhere, in a picker or a screen that the host opens. */
  | (Named & { kind: 'record'; pick: () => Promise<Option | undefined> })

export type Values = Record<string, unknown>
