import { cloneDeep } from 'es-toolkit'

/** A record of the caller, with fields that only he knows. */
// eslint-disable-next-line ts/no-explicit-any -- so that typed records go in and come out without a cast
export type TreeNode = Record<string, any>

export type Mark = 'none' | 'half' | 'checked'

/** Which fields of a record the tree reads. */
export interface Fields {
  key: string
  text: string
  children: string
  disabled: string
}

/** A record in its place in the tree, with what the tree knows about it. */
export interface Branch {
  record: TreeNode
  key: unknown
  label: string
  isDisabled: boolean
  parent?: Branch
  depth: number
  children: Branch[]
  isExpanded: boolean
  mark: Mark
  /** The branch that this one is a copy of. */
  source?: Branch
}

export function grow(records: TreeNode[], fields: Fields, isExpanded: boolean, parent?: Branch): Branch[] {
  return records.map((record) => {
    const branch: Branch = {
      record,
      key: record[fields.key],
      label: String(record[fields.text] ?? ''),
      isDisabled: Boolean(record[fields.disabled]),
      parent,
      depth: parent ? parent.depth + 1 : 0,
      children: [],
      isExpanded,
      mark: 'none',
    }
    branch.children = grow(record[fields.children] ?? [], fields, isExpanded, branch)
    return branch
  })
}

/** A copy of the record as the caller gave it, which the caller may change. */
export function handOut(branch: Branch, fields: Fields): TreeNode {
  const { record, label, children } = branch
  const node: TreeNode = {}
  for (const field of Object.keys(record)) {
    const value = record[field]
    if (field !== fields.children)
      node[field] = typeof value === 'object' ? cloneDeep(value) : value
  }
  node.show = true
  node.originText = label
  if (record[fields.children] || children.length)
    node[fields.children] = children.map(child => handOut(child, fields))
  return node
}

/** Branches with all below them, from top to bottom. `unfolded` leaves out what lies in a folded branch. */
export function flatten(branches: Branch[], unfolded = false, into: Branch[] = []): Branch[] {
  for (const branch of branches) {
    into.push(branch)
    if (!unfolded || branch.isExpanded)
      flatten(branch.children, unfolded, into)
  }
  return into
}

export function ancestors(branch: Branch): Branch[] {
  return branch.parent ? [branch.parent, ...ancestors(branch.parent)] : []
}

/** Keeps what lies on one of the paths ("饮料/果汁"). Where no path names a child of a branch, all its children stay. */
export function cutToPaths(branches: Branch[], paths: string[]): Branch[] {
  const steps = paths.map(path => path.split('/'))
  const isNamed = (branch: Branch) => steps.some(path => path[branch.depth] === branch.label)

  function cut(children: Branch[]): void {
    for (const branch of children) {
      const named = branch.children.filter(isNamed)
      if (named.length)
        branch.children = named
      cut(branch.children)
    }
  }

  if (!paths.length)
    return branches
  const roots = branches.filter(isNamed)
  cut(roots)
  return roots
}

/**
 * Copies the branches that match, and those on the way to them.
 * `withAllBelow` also keeps everything under a match.
 */
export function copyMatching(
  branches: Branch[],
  matches: (branch: Branch) => boolean,
  withAllBelow: boolean,
  parent?: Branch,
): Branch[] {
  const copies: Branch[] = []
  for (const source of branches) {
    const isMatch = matches(source)
    const copy: Branch = { ...source, parent, source }
    copy.children = copyMatching(source.children, isMatch && withAllBelow ? () => true : matches, withAllBelow, copy)
    // What was looked for must not stay hidden in a folded branch.
    copy.isExpanded ||= !isMatch
    if (isMatch || copy.children.length)
      copies.push(copy)
  }
  return copies
}

/** Works the marks out again from below, for these branches and all above them. */
export function sumUp(branches: (Branch | undefined)[]): void {
  const changed = new Set(branches.flatMap(branch => branch ? [branch, ...ancestors(branch)] : []))
  for (const branch of [...changed].sort((a, b) => b.depth - a.depth)) {
    const below = flatten(branch.children)
    const checked = below.filter(({ mark }) => mark === 'checked').length
    branch.mark = !checked ? 'none' : checked === below.length ? 'checked' : 'half'
  }
}

/** Marks branches and all that is below them, and sums up above them. */
export function setMarks(branches: Branch[], mark: Mark): void {
  for (const branch of flatten(branches))
    branch.mark = mark
  sumUp(branches.map(branch => branch.parent))
}
