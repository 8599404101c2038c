interface Entry {
  id: number | string
  parentId?: number | string | null
}

type Tree<T> = T & { children?: Tree<T>[] }

/** Builds trees from a flat list. Entries without a parent in the list are the roots. */
export function treesOf<T extends Entry>(list: T[]): Tree<T>[] {
  const ids = new Set(list.map(entry => String(entry.id)))
  const childrenOf = new Map<string, T[]>()
  for (const entry of list) {
    const siblings = childrenOf.get(String(entry.parentId))
    if (siblings) siblings.push(entry)
    else childrenOf.set(String(entry.parentId), [entry])
  }
  const withChildren = (entries: T[]): Tree<T>[] =>
    entries.map(entry => {
      const children = childrenOf.get(String(entry.id))
      return { ...entry, children: children && withChildren(children) }
    })
  return withChildren(list.filter(entry => !ids.has(String(entry.parentId))))
}
