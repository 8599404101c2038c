/** Removes the fields of a reply that are null, so that the default values of its readers apply. */
export function withoutNulls<T>(value: T): T {
  if (Array.isArray(value)) return value.map(withoutNulls) as T
  if (!value || typeof value !== 'object') return value
  // Replies may have ten thousand rows, and this loop is ten times as fast as Object.entries.
  const filled = {} as typeof value
  for (const key in value) if (value[key] !== null) filled[key] = withoutNulls(value[key])
  return filled
}

/** A value as a number, whether the server sent a number or a text. Undefined if it is neither. */
export function figureOf(value: unknown): number | undefined {
  const figure = value === '' || value === null ? NaN : Number(value)
  return Number.isFinite(figure) ? figure : undefined
}
/** The record with these fields as numbers. */
export const withFigures = <T extends object>(record: T, ...keys: (keyof T)[]): T => ({
  ...record,
  ...Object.fromEntries(keys.map(key => [key, figureOf(record[key])])),
})

/** The server stores 0 for an empty field. In a form the field is shown empty again. */
export const blankIfZero = <T>(value: T): NonNullable<T> | '' => (Number(value ?? 0) === 0 ? '' : value!)

/** The fields of a record that have a value. Spread over another record, they don't empty any of its fields. */
export const valuesOf = <T extends object>(record: T | undefined): Partial<T> =>
  Object.fromEntries(
    Object.entries(record ?? {}).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  ) as Partial<T>
