export type Id = number | string

/** What can be chosen. */
export interface Option {
  value: Id
  label: string
  /** More of it, below the label. */
  detail?: string
  /** Chosen already in a new document. */
  preset?: boolean
  record?: unknown
}
