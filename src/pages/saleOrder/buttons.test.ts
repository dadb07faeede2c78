import type { Bill } from '@/api/bill'
import type { Permission, Permissions } from '@/bills/core/permissions'
import { expect, it } from 'vitest'
import { orderBar } from './buttons'

const named = (text: string) => ({ text })
const buttons = { change: named('change'), changeAlone: named('alone'), active: named('active'), inactive: named('inactive'), over: named('over'), antiOver: named('antiOver') }

it.each<[Partial<Bill>, Permission[], string[]]>([
  [{ billState: 0 }, ['active'], ['active', 'change']],
  [{ billState: 0 }, [], ['alone']],
  [{ billState: 0, busiType: '0' }, ['active'], ['active']],
  [{ billState: 11 }, [], ['alone']],
  [{ billState: 6 }, ['active'], []],
  [{ billState: 3 }, ['over', 'inactive', 'anti_over'], ['over', 'inactive']],
  [{ billState: 3, busiType: 1 }, ['over', 'inactive'], ['over']],
  [{ billState: 3, busiType: 1 }, ['inactive'], ['inactive']],
  [{ billState: 3, overStatus: 15 }, ['over', 'inactive', 'anti_over'], ['antiOver']],
  [{ billState: 3, overStatus: 10 }, ['over', 'inactive'], []],
])('the bar of %o with %o is %o', (order, granted, texts) => {
  const may = Object.fromEntries(granted.map(name => [name, true])) as Permissions
  const { main, sub } = orderBar({ busiType: 2, ...order } as Bill, may, buttons)
  expect([...main ? [main] : [], ...sub].map(({ text }) => text)).toEqual(texts)
})
