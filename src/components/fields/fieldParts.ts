import type { AnyDoc, AnyField } from './fields'

/** The texts and marks of the row around an input; FormRow draws them. */
export interface RowLook {
  label?: string
  required?: boolean
  hint?: string
  error?: string
  placeholder?: string
  boxed?: boolean
}

/** The properties of every component that draws a field. */
export interface FieldProps<Field = AnyField> {
  field: Field
  /** The record that holds the value. */
  doc: AnyDoc
  look: RowLook
  /** The field can't be used before another one is filled in: this sentence tells the user which. */
  locked?: string
  /** Preset options are chosen in a new record only. */
  isNew?: boolean
}

/** The events of every component that draws a field. */
export interface FieldEvents {
  /** The user is changing the value: sent with each letter. */
  change: [fields: AnyDoc]
  /** The user has finished the entry, or has chosen again what was chosen before. */
  entered: [chosen: unknown, isAgain?: boolean]
  /** The app has chosen an option for the user. */
  preset: [fields: AnyDoc, chosen: unknown]
  /** The record has only the name of a choice, and its value comes with these options. A save waits for them. */
  awaits: [options: Promise<unknown>]
}
