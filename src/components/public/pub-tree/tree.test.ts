import type { TreeNode, TreeSettings } from './tree'
import { describe, expect, it, vi } from 'vitest'
import { Tree } from './tree'

/*
 * 饮料 1 ┬ 果汁 11 ┬ 橙汁 111
 *        │         ├ 苹果汁 112
 *        │         └ 椰汁 113 (disabled)
 *        └ 茶 12 ── 绿茶 121
 * 零食 2 ── 饼干 21
 */
function goods(): TreeNode[] {
  const node = (id: number, name: string, children: TreeNode[] = []) => ({ id, name, children })
  return [
    node(1, '饮料', [
      node(11, '果汁', [node(111, '橙汁'), node(112, '苹果汁'), { ...node(113, '椰汁'), disabled: true }]),
      node(12, '茶', [node(121, '绿茶')]),
    ]),
    node(2, '零食', [node(21, '饼干')]),
  ]
}

function treeOf(settings: Partial<TreeSettings> = {}, list = goods()) {
  const tree = new Tree({
    nodeKey: 'id',
    fields: { text: 'name' },
    multiple: true,
    checkStrictly: false,
    checkOnlyEndNode: false,
    disabled: false,
    defaultExpandAll: true,
    defaultExpandedKeys: [],
    autoExpandParent: true,
    defaultCheckedKeys: [],
    accordion: false,
    filterPaths: [],
    filterReturnChildren: true,
    ...settings,
  })
  tree.load(list)
  const row = (key: number) => tree.rows().find(branch => branch.key === key)!
  return {
    tree,
    tick: (key: number) => tree.tick(row(key)),
    fold: (key: number) => tree.fold(row(key)),
    shown: () => tree.rows().map(({ key }) => key),
  }
}

describe('marks', () => {
  it('follow their branch, and every branch above sums up what is below', () => {
    const { tree, tick } = treeOf()
    tick(1)
    expect(tree.getCheckedKeys()).toEqual([1, 11, 111, 112, 113, 12, 121])
    tick(111)
    expect(tree.getHalfCheckedKeys()).toEqual([1, 11])
    expect(tree.getCheckedKeys(true)).toEqual([112, 113, 121])
    tick(111)
    expect(tree.getCheckedKeys()).toContain(1)
  })

  it('stay on their own when strict', () => {
    const { tree, tick } = treeOf({ checkStrictly: true })
    tick(1)
    expect(tree.getCheckedKeys()).toEqual([1])
    tree.search('茶')
    tree.search()
    expect(tree.getCheckedKeys()).toEqual([1])
  })

  it('cannot be set by a tap where they are disabled or not shown', () => {
    const { tree, tick } = treeOf({ checkOnlyEndNode: true })
    expect([tick(113), tick(11), tick(111)]).toEqual([false, false, true])
    expect(tree.getCheckedKeys()).toEqual([111])
  })

  it('leave one node in single mode, which a second tap keeps', () => {
    const { tree, tick } = treeOf({ multiple: false, defaultCheckedKeys: [21, 121] })
    expect(tree.getCheckedKeys()).toEqual([21])
    tick(11)
    expect(tick(11)).toBe(true)
    expect(tree.getCheckedKeys()).toEqual([11])
  })

  it('can all be set and cleared, and cleared ones do not come back with a search', () => {
    const { tree } = treeOf()
    tree.checkAll()
    expect(tree.getCheckedKeys()).toHaveLength(9)
    tree.clearChecked()
    tree.search('汁')
    expect(tree.getCheckedKeys()).toEqual([])
  })
})

describe('a search', () => {
  it.each([
    ['果汁', true, [1, 11, 111, 112, 113]],
    ['果汁', false, [1, 11, 112]],
    ['茶', true, [1, 12, 121]],
    ['没有', true, []],
    ['', true, [1, 11, 111, 112, 113, 12, 121, 2, 21]],
  ])('for "%s" with everything below: %s', (text, filterReturnChildren, keys) => {
    const { tree, shown } = treeOf({ filterReturnChildren })
    tree.search(text)
    expect(shown()).toEqual(keys)
  })

  it('unfolds the way to what it finds', () => {
    const { tree, shown } = treeOf({ defaultExpandAll: false })
    tree.search('绿茶')
    expect(shown()).toEqual([1, 12, 121])
  })

  it('keeps the marks that were set before it, during it and beside it', () => {
    const { tree, tick } = treeOf()
    tick(111)
    tree.search('绿茶')
    expect(tree.getHalfCheckedKeys()).toEqual([])
    tick(121)
    expect(tree.getCheckedKeys(true)).toEqual([111, 121])
    tree.setCheckedKeys([2])
    tree.search('饼干')
    tree.setCheckedKeys([21])
    tree.search()
    expect(tree.getCheckedKeys(true)).toEqual([111, 121, 21])
  })

  it('takes back what was set during it', () => {
    const { tree, tick } = treeOf()
    tree.search('橙汁')
    tick(1)
    tick(1)
    tree.search()
    expect(tree.getCheckedKeys()).toEqual([])
  })

  it('forgets the marks of the list before', () => {
    const { tree, tick } = treeOf()
    tick(111)
    tree.load(goods())
    tree.search('茶')
    expect(tree.getCheckedKeys()).toEqual([])
  })
})

describe('paths', () => {
  it.each([
    [['饮料/茶', '零食'], [1, 12, 121, 2, 21]],
    [['饮料/面包'], [1, 11, 111, 112, 113, 12, 121]],
  ])('%j cut the tree', (filterPaths, keys) => {
    expect(treeOf({ filterPaths }).shown()).toEqual(keys)
  })

  it('hold for searches and marks too', () => {
    const { tree, tick, shown } = treeOf({ filterPaths: ['饮料/茶'] })
    tree.search('汁')
    expect(shown()).toEqual([])
    tree.search('茶')
    tick(1)
    expect(tree.getCheckedKeys()).toEqual([1, 12, 121])
  })
})

describe('folding', () => {
  it('opens the ancestors of given nodes, whether these open or close', () => {
    const { tree, shown } = treeOf({ defaultExpandAll: false, defaultExpandedKeys: [11] })
    expect(shown()).toEqual([1, 11, 111, 112, 113, 12, 2])
    tree.setExpandKeys([11, 12], false)
    expect(shown()).toEqual([1, 11, 12, 2])
  })

  it('folds the siblings of an accordion', () => {
    const { fold, shown } = treeOf({ defaultExpandAll: false, accordion: true })
    fold(1)
    expect(fold(2)).toBe(true)
    expect(shown()).toEqual([1, 2, 21])
    expect(fold(21)).toBe(false)
  })
})

describe('editing', () => {
  it('removes nodes and sums up what is left', () => {
    const { tree, tick, shown } = treeOf()
    tick(121)
    tree.remove(['12', 111])
    expect(shown()).toEqual([1, 11, 112, 113, 2, 21])
    expect(tree.getHalfCheckedKeys()).toEqual([])
    tick(21)
    tree.remove([{ id: 21 }])
    expect(tree.getCheckedKeys()).toEqual([])
  })

  it('renames a node without losing a mark or a fold below it', () => {
    const { tree, tick, fold, shown } = treeOf()
    tick(111)
    fold(12)
    const [drinks] = tree.getNodes([1])!
    tree.update({ ...drinks, name: '水' })
    expect(tree.getNodes([1])![0].name).toBe('水')
    expect([tree.getCheckedKeys(), tree.getHalfCheckedKeys()]).toEqual([[111], [1, 11]])
    expect(shown()).toEqual([1, 11, 111, 112, 113, 12, 2, 21])
  })

  it('adds nodes beside and below others, unchecked', () => {
    const { tree, tick, shown } = treeOf()
    tick(2)
    tree.append(21, [{ id: 211, name: '苏打饼干' }])
    tree.insertBefore(21, [{ id: 20, name: '糖', children: [{ id: 201, name: '硬糖' }] }])
    tree.insertAfter(2, { id: 3, name: '粮油' })
    expect(shown().slice(-6)).toEqual([2, 20, 201, 21, 211, 3])
    expect([tree.getCheckedKeys(), tree.getHalfCheckedKeys()]).toEqual([[], []])
  })

  it('says what is wrong with a call, and does nothing', () => {
    const said = vi.spyOn(console, 'error').mockImplementation(() => {})
    const { tree, shown } = treeOf()
    tree.remove('1' as never)
    tree.remove([1, { id: 2 }] as never)
    tree.append(0, [{ id: 5 }])
    expect(said.mock.calls.flat()).toEqual(['入参data必须为数组', 'data数据类型不一致', '缺失参数key'])
    expect(shown()).toHaveLength(9)
    said.mockRestore()
  })
})

it('hands out records that the caller may change', () => {
  const list = [{ id: 1, name: 'A&B', brands: ['x'], children: [{ id: 2, name: 'C' }] }]
  const { tree } = treeOf({}, list)
  const [node] = tree.getNodes([1])!
  expect(node).toEqual({
    id: 1,
    name: 'A&B',
    brands: ['x'],
    show: true,
    originText: 'A&B',
    children: [{ id: 2, name: 'C', show: true, originText: 'C' }],
  })
  node.brands.push('y')
  expect(tree.getNodes([1])![0].brands).toEqual(['x'])
})
