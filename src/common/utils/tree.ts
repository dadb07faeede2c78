interface TreeNode<T> {
  children?: T[] | null
}

interface TreeEntry<T> {
  id: string | number
  parentId?: string | number | null
  children?: T[]
}

/** A local key of 16 hexadecimal digits; ids of records come from the server instead. */
export function getUUID(): string {
  return Array.from({ length: 16 }, () => Math.floor(Math.random() * 16).toString(16)).join('')
}

/** All nodes of a tree, each before its children. */
export function toArray<T extends TreeNode<T>>(tree: T[] | null = []): T[] {
  return (tree ?? []).flatMap(node => [node, ...toArray(node.children)])
}

/** Nests a flat list by `parentId`, changing its entries; a number and its text are the same id. */
export function toTree<T extends TreeEntry<T>>(list: T[], parentId: string | number): T[] {
  const childrenOf = new Map<string, T[]>()
  for (const entry of list) {
    const parent = String(entry.parentId)
    const siblings = childrenOf.get(parent)
    if (siblings)
      siblings.push(entry)
    else
      childrenOf.set(parent, [entry])
  }
  for (const entry of list) {
    const children = childrenOf.get(String(entry.id))
    if (children)
      entry.children = children
    else
      delete entry.children
  }
  return childrenOf.get(String(parentId)) ?? []
}
