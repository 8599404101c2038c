export interface Group<T> {
  name: string
  items: T[]
}

/** Groups entries by name. The groups stand in the order in which their names first occur. */
export function groupBy<T>(entries: readonly T[], nameOf: (entry: T) => string): Group<T>[] {
  const groups = new Map<string, T[]>()
  for (const entry of entries) {
    const items = groups.get(nameOf(entry))
    if (items) items.push(entry)
    else groups.set(nameOf(entry), [entry])
  }
  return [...groups].map(([name, items]) => ({ name, items }))
}
