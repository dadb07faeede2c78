import type { Category } from '@/api/category'

/** The end categories in and below one. */
export function endsOf(kind: Category): Category[] {
  return kind.isExtremity || !kind.children?.length ? [kind] : kind.children.flatMap(endsOf)
}

/** The categories from the root down to the one with that path. */
export function trailTo(fullPath: string, roots: Category[]): Category[] {
  const ids = fullPath.split('/')
  const next = roots.find(({ id }) => ids.includes(id))
  return next ? [next, ...trailTo(fullPath, next.children ?? [])] : []
}
