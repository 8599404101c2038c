export type Id = number | string

/** A choice that is offered to the user. */
export interface Option {
  value: Id
  label: string
  /** A second line below the label. */
  detail?: string
  /** A new document starts with this option. */
  preset?: boolean
  record?: unknown
}

/**
 * Whether two ids or codes are the same. One reply has them as numbers, another as texts, so their texts are compared:
 * as numbers "02" would equal 2, and long ids would lose digits. A missing id equals nothing, not even another one.
 */
export const isSame = (first: unknown, second: unknown): boolean =>
  first !== undefined && first !== null && first !== '' && String(first) === String(second)

/** An id as a number, for requests that want one. An id with too many digits for a number stays a text. */
export const idNumber = (id: Id): Id => (Number.isSafeInteger(Number(id)) ? Number(id) : id)

/** The option with this value. */
export const optionOf = <Choice extends { value: Id }>(options: readonly Choice[], value: unknown) =>
  options.find(option => isSame(option.value, value))
