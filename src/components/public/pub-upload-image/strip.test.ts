import type { FileRecord } from '@/common/types'
import { expect, it } from 'vitest'
import { stripRules, toIds } from './strip'

const { add, withMain, handOut } = stripRules('isDefault')

function file(id: string, isDefault?: number | boolean): FileRecord {
  return { id, url: `files.example.com/${id}`, ...(isDefault !== undefined && { isDefault }) }
}

function show(files: FileRecord[]): string {
  return files.map(({ id, isDefault }) => `${id}${isDefault}`).join(' ')
}

it('makes the first picture of an empty strip its main one, and no later one', () => {
  const first = add([], [file('a'), file('b', false)])
  expect(show(first)).toBe('a1 b0')
  expect(show(add(first, [file('c', false)]))).toBe('c0 a1 b0')
})

it('moves a new main picture to the front, and leaves the others in their order', () => {
  const files = [file('a', 1), file('b', 0), file('c', 0)]
  expect(show(withMain(files, files[2]))).toBe('c1 a0 b0')
  expect(show(files)).toBe('a1 b0 c0')
})

it('hands out records with the page\'s own name for the main mark', () => {
  const stored = { ...file('a'), thUrl: 'small', filename: 'shop.jpg', name: 'x', contentType: 'image/jpeg', isCover: 1 }
  expect(stripRules('isCover').handOut(stored)).toEqual({ id: 'a', url: stored.url, thUrl: 'small', name: 'shop.jpg', isCover: 1 })
  expect(handOut(file('b'))).toMatchObject({ isDefault: 0 })
})

it.each([
  ['a text', '1,2,', ['1', '2']],
  ['a list', [1, '2', ''], ['1', '2']],
  ['nothing', null, []],
])('reads ids from %s', (_, given, ids) => {
  expect(toIds(given)).toEqual(ids)
})
