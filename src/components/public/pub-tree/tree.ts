import type { Branch, Fields, Mark, TreeNode } from './branch'
import { ancestors, copyMatching, cutToPaths, flatten, grow, handOut, setMarks, sumUp } from './branch'

export type { TreeNode } from './branch'

export type Key = string | number

export interface TreeSettings {
  nodeKey: string
  fields: Partial<Omit<Fields, 'key'>>
  multiple: boolean | string
  checkStrictly: boolean | string
  checkOnlyEndNode: boolean | string
  disabled: boolean | string
  defaultExpandAll: boolean | string
  defaultExpandedKeys: Key[]
  autoExpandParent: boolean | string
  defaultCheckedKeys: Key[]
  accordion: boolean | string
  filterPaths: string[]
  filterReturnChildren: boolean | string
}

/**
 * A tree with its marks, without its looks. Two trees are kept: the whole one as it was loaded,
 * and the one that is shown, which searching cuts down and editing changes. A mark is set in both,
 * so it outlives a search that hides it; every search starts from the whole tree.
 */
export class Tree {
  keywords = ''
  private whole: Branch[] = []
  private shown: Branch[] = []

  /** The settings may change while the tree lives. */
  constructor(private readonly settings: TreeSettings) {}

  load(list: TreeNode[]): void {
    const { multiple, defaultCheckedKeys, defaultExpandedKeys, filterPaths } = this.settings
    this.keywords = ''
    this.whole = cutToPaths(this.grow(list), filterPaths)
    this.shown = this.whole
    this.setExpandKeys(defaultExpandedKeys)
    this.setCheckedKeys(multiple ? defaultCheckedKeys : defaultCheckedKeys.slice(0, 1))
    this.search()
  }

  /** The branches to draw, from top to bottom. */
  rows(): Branch[] {
    return flatten(this.shown, true)
  }

  search(text = ''): void {
    this.keywords = text
    this.shown = copyMatching(this.whole, ({ label }) => label.includes(text), Boolean(this.settings.filterReturnChildren))
    if (text && this.spreadsMarks)
      sumUp(flatten(this.shown).filter(({ children }) => children.length))
  }

  /** A tap on a mark. Tells whether the branch can be marked. */
  tick(branch: Branch): boolean {
    const { multiple, checkOnlyEndNode } = this.settings
    if (branch.isDisabled || (checkOnlyEndNode && branch.children.length))
      return false
    if (!multiple)
      this.clearChecked()
    this.mark([branch], branch.mark === 'checked' ? 'none' : 'checked')
    return true
  }

  /** A tap on the arrow. Tells whether there is anything to fold. */
  fold(branch: Branch): boolean {
    if (!branch.children.length)
      return false
    const isExpanded = !branch.isExpanded
    if (isExpanded && this.settings.accordion)
      this.siblings(branch).forEach(sibling => sibling.isExpanded = false)
    branch.isExpanded = isExpanded
    return true
  }

  handOut(branch: Branch): TreeNode {
    return handOut(branch, this.fields)
  }

  getCheckedNodes(leafOnly = false): TreeNode[] {
    return this.checked(leafOnly).map(branch => this.handOut(branch))
  }

  getCheckedKeys(leafOnly = false): Key[] {
    return this.checked(leafOnly).map(({ key }) => key as Key)
  }

  getHalfCheckedNodes(): TreeNode[] {
    return this.halfChecked().map(branch => this.handOut(branch))
  }

  getHalfCheckedKeys(): Key[] {
    return this.halfChecked().map(({ key }) => key as Key)
  }

  setCheckedKeys(keys: Key[]): void {
    this.mark(this.find(keys), 'checked')
  }

  setCheckedNodes(nodes: TreeNode[]): void {
    this.setCheckedKeys(this.keysOf(nodes))
  }

  checkAll(): void {
    if (!this.settings.multiple)
      return
    const all = flatten(this.shown)
    // Marks only the end nodes, from which the marks above follow: a branch that a search shows in part must not be marked whole.
    this.mark(this.spreadsMarks ? all.filter(({ children }) => !children.length) : all, 'checked')
  }

  clearChecked(): void {
    for (const branch of flatten([...this.shown, ...this.whole]))
      branch.mark = 'none'
  }

  setExpandKeys(keys: Key[], expand = true): void {
    const found = this.find(keys)
    if (this.settings.autoExpandParent)
      found.flatMap(ancestors).forEach(branch => branch.isExpanded = true)
    found.forEach(branch => branch.isExpanded = expand)
  }

  setExpandNodes(nodes: TreeNode[], expand = true): void {
    this.setExpandKeys(this.keysOf(nodes), expand)
  }

  getNodes(keysOrNodes: Key[] | TreeNode[]): TreeNode[] | undefined {
    const keys = this.readKeys(keysOrNodes)
    return keys && this.find(keys).map(branch => this.handOut(branch))
  }

  remove(keysOrNodes: Key[] | TreeNode[]): void {
    for (const branch of this.findLoosely(this.readKeys(keysOrNodes) ?? []))
      this.replace(branch)
  }

  /** Puts new records in the place of those with the same key. Marks and folds stay as they were. */
  update(nodes: TreeNode | TreeNode[]): void {
    for (const node of [nodes].flat()) {
      for (const old of this.findLoosely([node[this.settings.nodeKey]])) {
        const [branch] = this.grow([node], old.parent)
        this.takeOver(old, branch)
        this.replace(old, branch)
      }
    }
  }

  append(key: Key, nodes: TreeNode | TreeNode[]): void {
    const parent = this.findOne(key)
    if (!parent)
      return
    parent.children = [...parent.children, ...this.grow([nodes].flat(), parent)]
    this.sumUp(parent)
  }

  insertBefore(key: Key, nodes: TreeNode | TreeNode[]): void {
    const next = this.findOne(key)
    if (next)
      this.replace(next, ...this.grow([nodes].flat(), next.parent), next)
  }

  insertAfter(key: Key, nodes: TreeNode | TreeNode[]): void {
    const previous = this.findOne(key)
    if (previous)
      this.replace(previous, previous, ...this.grow([nodes].flat(), previous.parent))
  }

  /** All nodes of a list, each before its children. */
  toArray(list: TreeNode[] = []): TreeNode[] {
    return list.flatMap(node => [node, ...this.toArray(node[this.fields.children] ?? [])])
  }

  private get fields(): Fields {
    const { nodeKey, fields } = this.settings
    return { text: 'text', children: 'children', disabled: 'disabled', ...fields, key: nodeKey }
  }

  /** Whether a mark reaches the branches above and below. */
  private get spreadsMarks(): boolean {
    const { multiple, checkStrictly, disabled } = this.settings
    return Boolean(multiple && !checkStrictly && !disabled)
  }

  private grow(records: TreeNode[], parent?: Branch): Branch[] {
    return grow(records, this.fields, Boolean(this.settings.defaultExpandAll), parent)
  }

  private mark(branches: Branch[], mark: Mark): void {
    const sources = branches.flatMap(branch => branch.source ?? [])
    if (this.spreadsMarks) {
      setMarks(branches, mark)
      setMarks(sources, mark)
    }
    else {
      [...branches, ...sources].forEach(branch => branch.mark = mark)
    }
  }

  private sumUp(branch?: Branch): void {
    if (this.spreadsMarks)
      sumUp([branch])
  }

  private siblings(branch: Branch): Branch[] {
    return branch.parent?.children ?? this.shown
  }

  private replace(branch: Branch, ...by: Branch[]): void {
    const siblings = this.siblings(branch).flatMap(each => each === branch ? by : each)
    if (branch.parent)
      branch.parent.children = siblings
    else
      this.shown = siblings
    this.sumUp(branch.parent)
  }

  private takeOver(old: Branch, branch: Branch): void {
    const before = new Map(flatten([old]).map(each => [String(each.key), each]))
    for (const each of flatten([branch])) {
      const same = before.get(String(each.key))
      // What is new under a checked branch is checked with it.
      each.mark = same?.mark ?? (old.mark === 'checked' ? 'checked' : 'none')
      each.isExpanded = same?.isExpanded ?? each.isExpanded
    }
    if (branch.children.length || branch.mark === 'half')
      this.sumUp(branch)
  }

  /** During a search, marks outside of what it shows count too. */
  private checked(leafOnly: boolean): Branch[] {
    return flatten(this.keywords ? this.whole : this.shown)
      .filter(({ mark, children }) => mark === 'checked' && !(leafOnly && children.length))
  }

  private halfChecked(): Branch[] {
    return flatten(this.shown).filter(({ mark }) => mark === 'half')
  }

  private find(keys: unknown[]): Branch[] {
    const wanted = new Set(keys)
    return wanted.size ? flatten(this.shown).filter(({ key }) => wanted.has(key)) : []
  }

  /** A number and its text are the same key here. */
  private findLoosely(keys: unknown[]): Branch[] {
    const wanted = new Set(keys.map(String))
    return wanted.size ? flatten(this.shown).filter(({ key }) => wanted.has(String(key))) : []
  }

  private findOne(key: Key): Branch | undefined {
    if (key)
      return this.findLoosely([key])[0]
    console.error('缺失参数key')
  }

  private keysOf(nodes: TreeNode[]): Key[] {
    return nodes.map(node => node[this.settings.nodeKey])
  }

  /** Callers name nodes by their keys or by their records, but not by both at once. */
  private readKeys(keysOrNodes: Key[] | TreeNode[]): Key[] | undefined {
    if (!Array.isArray(keysOrNodes)) {
      console.error('入参data必须为数组')
      return
    }
    const nodes = keysOrNodes.filter(entry => typeof entry === 'object') as TreeNode[]
    if (!keysOrNodes.length)
      return
    if (!nodes.length)
      return keysOrNodes as Key[]
    if (nodes.length === keysOrNodes.length)
      return this.keysOf(nodes)
    console.error('data数据类型不一致')
  }
}
