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

/**
 * Whether two ids or codes are the same. They come as numbers from one reply and as texts from another, so their
 * texts count; as numbers "02" would be 2, and long ids would lose digits. What is missing is the same as nothing.
 */
export const isSame = (first: unknown, second: unknown): boolean =>
  first !== undefined && first !== null && first !== '' && String(first) === String(second)

/** An id as the number that a request asks for, unless it has more digits than a number holds. */
export const idNumber = (id: Id): Id => (Number.isSafeInteger(Number(id)) ? Number(id) : id)

/** What is offered under this id or code. */
export const optionOf = <Given extends { value: Id }>(offered: readonly Given[], value: unknown) =>
  offered.find(option => isSame(option.value, value))
