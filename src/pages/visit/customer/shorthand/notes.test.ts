import type { NoteDraft } from './notes'
import { expect, it } from 'vitest'
import { isEditable, isOnlyViewed, noteBody } from './notes'

const draft: NoteDraft = {
  id: '1',
  shorthandType: '10',
  title: '标题',
  remarks: ' 补货 ',
  atUsers: [{ userId: 'u', isDone: true }],
  atCustomerIds: ['a'],
  fileIds: ['f'],
}

it.each([
  ['a note', '10', '', { title: '', atUsers: [{ userId: 'u' }], atCustomerIds: ['a'], fileIds: [] }],
  ['a post', '20', '', { title: '标题', atUsers: [{ userId: 'u' }], atCustomerIds: [], fileIds: ['f'] }],
  ['a note from another customer\'s list', '10', 'b', { atCustomerIds: ['a', 'b'] }],
  ['a note from its own customer\'s list', '10', 'a', { atCustomerIds: ['a'] }],
] as const)('sends of %s only what belongs to it', (_, shorthandType, customerId, sent) => {
  expect(noteBody({ ...draft, shorthandType }, customerId)).toStrictEqual({ id: '1', shorthandType, remarks: '补货', ...sent })
})

it.each([
  ['its writer', {}, {}, true],
  ['a colleague', { createBy: 'other' }, {}, false],
  ['its writer among the finished ones', {}, { isDone: true }, false],
  ['its writer once a colleague has finished it', { isDoneCount: '1' }, {}, false],
  ['its writer in the list of its one customer', { atCustomerIds: ['a'] }, { customerId: 'a' }, true],
  ['its writer in the list of one of its customers', { atCustomerIds: ['a', 'b'] }, { customerId: 'a' }, false],
])('knows whether %s may change a note', (_, own, list, mayChange) => {
  const note = { id: '1', shorthandType: '10' as const, createBy: 'me', isDoneCount: '0', ...own }
  expect(isEditable({ ...note, isView: isOnlyViewed(note, { userId: 'me', isDone: false, customerId: '', ...list }) })).toBe(mayChange)
})
