import type { AnyDoc, AnyField } from './fields'

/** What the row around a control shows: see FormRow. */
export interface RowLook {
  label?: string
  required?: boolean
  hint?: string
  error?: string
  placeholder?: string
  boxed?: boolean
}

/** What draws a kind of field is given this. */
export interface FieldProps<Field = AnyField> {
  field: Field
  /** The record that holds the value. */
  doc: AnyDoc
  look: RowLook
  /** What must be chosen first, as a sentence. */
  locked?: string
  /** In a new record some choices are made already. */
  isNew?: boolean
}

/** What it answers: new values while the user is at it, and the whole entry once it is made. */
export interface FieldEvents {
  change: [fields: AnyDoc]
  entered: [chosen: unknown]
  /** Chosen for the user, who has not touched the record yet. */
  preset: [fields: AnyDoc, chosen: unknown]
  /** A choice that is known by its name alone gets its value with these options: a save waits for them. */
  awaits: [options: Promise<unknown>]
}
