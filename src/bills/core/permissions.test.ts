import { expect, it } from 'vitest'
import { getPageOperPerm } from './permissions'

it.each([
  ['grants what the server lists for the screen', { tbView: [20, 128], tbEdit: [35] }, 'update quick_active single_quick_active'],
  ['grants nothing for codes that are texts', { tbView: ['20'] as unknown as number[] }, ''],
  ['grants nothing without a list', { tbEdit: [20] }, ''],
  ['grants nothing without a bill', undefined, ''],
])('%s', (_, grants, granted) => {
  const permissions = getPageOperPerm(grants, 'tbView')
  expect(Object.entries(permissions).filter(([, isGranted]) => isGranted).map(([name]) => name).join(' ')).toBe(granted)
})
