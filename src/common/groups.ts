export interface Group<T> {
  name: string
  items: T[]
}

/** One group for each name, in the order in which the names first occur. */
export function groupBy<T>(entries: readonly T[], nameOf: (entry: T) => string): Group<T>[] {
  const groups = new Map<string, T[]>()
  for (const entry of entries) {
    const items = groups.get(nameOf(entry))
    if (items) items.push(entry)
    else groups.set(nameOf(entry), [entry])
  }
  return [...groups].map(([name, items]) => ({ name, items }))
}
