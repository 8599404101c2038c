/** A reply without its empty values: what has no value is missing, so that its readers' defaults hold. */
export function withoutNulls<T>(value: T): T {
  if (Array.isArray(value)) return value.map(withoutNulls) as T
  if (!value || typeof value !== 'object') return value
  // Lists of ten thousand rows come through here: a plain loop is ten times as fast as entries.
  const filled = {} as typeof value
  for (const key in value) if (value[key] !== null) filled[key] = withoutNulls(value[key])
  return filled
}

/** A figure that is reckoned with, whether it came as a number or as its text. */
export function figureOf(value: unknown): number | undefined {
  const figure = value === '' || value === null ? NaN : Number(value)
  return Number.isFinite(figure) ? figure : undefined
}
/** A record with these fields as figures. */
export const withFigures = <T extends object>(record: T, ...keys: (keyof T)[]): T => ({
  ...record,
  ...Object.fromEntries(keys.map(key => [key, figureOf(record[key])])),
})

/** What nobody has entered is stored as 0; in a form its field is empty. */
export const entered = <T>(value: T): NonNullable<T> | '' => (Number(value ?? 0) === 0 ? '' : value!)

/** The fields that have a value: over another record they fill in, and hide nothing. */
export const valuesOf = <T extends object>(record: T | undefined): Partial<T> =>
  Object.fromEntries(
    Object.entries(record ?? {}).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  ) as Partial<T>
