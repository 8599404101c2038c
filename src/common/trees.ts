interface Entry {
  id: number | string
  parentId?: number | string | null
}

type Tree<T> = T & { children?: Tree<T>[] }

/** The trees that a flat list describes: entries without a parent in the list are roots, leaves have no children. */
export function handleTree<T extends Entry>(list: T[]): Tree<T>[] {
  const ids = new Set(list.map(entry => String(entry.id)))
  const childrenOf = new Map<string, T[]>()
  for (const entry of list) {
    const siblings = childrenOf.get(String(entry.parentId))
    if (siblings) siblings.push(entry)
    else childrenOf.set(String(entry.parentId), [entry])
  }
  const grow = (entries: T[]): Tree<T>[] =>
    entries.map(entry => {
      const children = childrenOf.get(String(entry.id))
      return { ...entry, children: children && grow(children) }
    })
  return grow(list.filter(entry => !ids.has(String(entry.parentId))))
}
