import type { MenuGroup } from '../types'
import { expect, it } from 'vitest'
import { functionGroups, readCommonApps } from './menu'

const sale = { id: '1', name: '销售单', path: '/pages/sale/list/list', meta: { icon: 'bill_sale.png' } }

it('leaves out the groups of a menu that hold no functions', () => {
  const menu = [
    { name: '开单', children: [{ children: [sale] }] },
    { name: '空', children: [] },
    { name: '缺', children: [{}] },
    { name: '无' },
  ] as unknown as MenuGroup[]
  expect(functionGroups(menu)).toEqual([{ name: '开单', functions: [sale] }])
})

it.each([
  ['a record', sale],
  ['text', JSON.stringify(sale)],
])('reads common functions whose menu entry is %s', (_, componentName) => {
  const [app] = readCommonApps(JSON.stringify([{ name: '销售单', componentName }]))
  expect(app.componentName).toEqual(sale)
})
