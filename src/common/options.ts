export type Id = number | string

/** A choice that is offered to the user. */
export interface Option {
  value: Id
  label: string
  /** The text in the list of options, if it says more than the label in the field. All options have it, or none. */
  listed?: string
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

/** Whether a record came after another one. Ids are compared as texts: long ones are too large for a number. */
export const isNewer = (id: Id, than: Id) => {
  const [newer, older] = [String(id), String(than)]
  return newer.length === older.length ? newer > older : newer.length > older.length
}
/** The records in the order of their ids, the newest first. */
export const sortByNewest = <Row extends { id?: Id }>(rows: Row[]): Row[] =>
  [...rows].sort((first, second) => (isNewer(first.id ?? '', second.id ?? '') ? -1 : 1))

/** The option with this value. */
export const optionOf = <Choice extends { value: Id }>(options: readonly Choice[], value: unknown) =>
  options.find(option => isSame(option.value, value))
