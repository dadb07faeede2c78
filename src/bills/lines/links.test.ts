import type { Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { forEditor, withEdited, withoutLines } from './links'

const line = (id: string, more: Partial<Line> = {}) => ({ id, goodsId: id, ...more }) as Line
const lines = [line('tea'), line('cup', { parentId: 'tea' }), line('rice'), line('left over', { parentId: 'gone' })]

it('edits a line together with its gift, whichever was tapped', () => {
  for (const tapped of lines.slice(0, 2))
    expect(forEditor(lines, tapped)).toMatchObject({ id: 'tea', gift: { id: 'cup' } })
  expect(forEditor(lines, lines[2]).gift).toBeUndefined()
  expect(forEditor(lines, lines[3])).toMatchObject({ id: 'left over', parentId: '' })
})

it('deletes a gift with its goods, and goods without their gift', () => {
  const left = (...gone: string[]) => withoutLines(lines, new Set(gone)).map(({ id }) => id)
  expect([left('tea'), left('cup')]).toEqual([['rice', 'left over'], ['tea', 'rice', 'left over']])
})

it('takes over what was edited, added and emptied, in place', () => {
  const opened = forEditor(lines, lines[0])
  const after = withEdited(lines, opened, [line('tea', { remarks: '热' }), line('spoon', { parentId: 'tea' })])
  expect(after.map(({ id }) => id)).toEqual(['tea', 'rice', 'left over', 'spoon'])
  expect(after[0].remarks).toBe('热')
})
