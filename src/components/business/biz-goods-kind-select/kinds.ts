import type { Category } from '@/api/category'

/** The lowest categories at or below a category. For the root, whose row has no subcategories, there are none: it filters nothing. */
export function endsOf(kind: Category): Category[] {
  const { isExtremity, treeLevel, children = [] } = kind
  return Number(isExtremity) || (treeLevel > 1 && !children.length) ? [kind] : children.flatMap(endsOf)
}

/** The categories from the root down to the one with that path. */
export function trailTo(fullPath: string, roots: Category[]): Category[] {
  const ids = fullPath.split('/')
  const next = roots.find(({ id }) => ids.includes(String(id)))
  return next ? [next, ...trailTo(fullPath, next.children ?? [])] : []
}
