import type { UndoItem } from '@/api/common'
import type { MenuGroup } from '@/common/types'
import { expect, it } from 'vitest'
import { knownFunctions, relevantToDos, toDoAddress } from './toDos'

const functions = knownFunctions([{
  name: '查单',
  children: [{
    children: [
      { id: '1', name: '销售单 (PC2)', path: '/pages/sale/edit?add=true', meta: { icon: '' } },
      { id: '2', name: '销售单', path: '/pages/sale/list/list?add=true', meta: { icon: '' } },
      { id: '3', name: '采购单', path: '/pages/purchase/list/index', meta: { icon: '' } },
      { id: '4', name: '收款单', path: '/pages/receipt/edit', meta: { icon: '' } },
      { id: '5', name: '调拨单', path: '/pages/dispatch/list/list', meta: { icon: '' } },
      { id: '6', name: '盘点单', meta: { icon: '' } },
    ],
  }],
}] satisfies MenuGroup[])

function toDo(billCatId: number, billCatName: string): UndoItem {
  return { billCatId, billCatName, billStateName: '已保存', billStates: '0,6', billCount: 1 }
}

it.each([
  // The sale list reads the category by its id, the purchase list by its value.
  ['销售单', '/pages/sale/list/list?state=0,6&dateRangeKind=90&billCatIds=[{"text":"销售单","id":5}]'],
  ['采购单', '/pages/purchase/list/index?state=0,6&dateRangeKind=90&billCatIds=[{"text":"采购单","value":18}]'],
  ['调拨单', '/pages/dispatch/list/list?state=0,6&dateRangeKind=90'],
  // No list to show them in.
  ['收款单', undefined],
  ['盘点单', undefined],
])('opens the list of the bills to do: %s', (name, address) => {
  expect(toDoAddress(toDo(5, name), functions)).toBe(address)
})

it('lists only what counts as to-do and has a function in the menu', () => {
  const entries = [toDo(5, '销售单'), toDo(7, '销售单'), toDo(9, '盘点盈亏单')]
  expect(relevantToDos(entries, functions)).toEqual([entries[0]])
})
