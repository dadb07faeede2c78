import { expect, it } from 'vitest'
import { menuFor } from './menu'
import { roles } from './rights'

const pages = new Set(['/pages/sale/list/list', '/pages/purchase/list/index', '/pages/mine/undo'])

function namesFor(role: keyof typeof roles): string[] {
  return menuFor(roles[role].rights, pages).flatMap(({ name, children: [{ children }] }) => children.map(entry => `${name}/${entry.name}`))
}

it('offers the functions whose page is built and which the user may use', () => {
  expect(namesFor('manager')).toEqual(['开单/销售单', '开单/采购单', '查单/销售单', '查单/采购单', '办公/待办事项'])
  expect(namesFor('salesman')).toEqual(['开单/销售单', '查单/销售单', '办公/待办事项'])
  expect(namesFor('clerk')).toEqual(['办公/待办事项'])
})
