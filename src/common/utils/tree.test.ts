import { expect, it } from 'vitest'
import { getUUID, toArray, toTree } from './tree'

interface Kind {
  id: number
  parentId: number | string
  children?: Kind[]
}

it('nests a list whose ids are numbers or their texts, and flattens it again', () => {
  const list: Kind[] = [
    { id: 2, parentId: 1 },
    { id: 1, parentId: -1 },
    { id: 3, parentId: '1', children: [] },
    { id: 4, parentId: 2 },
  ]
  const tree = toTree(list, '-1')
  expect(tree).toStrictEqual([
    { id: 1, parentId: -1, children: [
      { id: 2, parentId: 1, children: [{ id: 4, parentId: 2 }] },
      { id: 3, parentId: '1' },
    ] },
  ])
  expect(toArray(tree).map(kind => kind.id)).toEqual([1, 2, 4, 3])
  expect(toArray(null)).toEqual([])
})

it('makes node keys of 16 hexadecimal digits', () => {
  expect(getUUID()).toMatch(/^[0-9a-f]{16}$/)
  expect(getUUID()).not.toBe(getUUID())
})
