import { expect, it } from 'vitest'
import { menuFor } from './menu'

function namesFor(...rights: string[]): string[] {
  return menuFor(rights).flatMap(({ name, children: [{ children }] }) => children.map(entry => `${name}/${entry.name}`))
}

it('offers the functions that need no right, and those for which the user holds one', () => {
  expect(namesFor()).toEqual(['办公/待办事项', '办公/商城分享'])
  expect(namesFor('bill:sale:query', 'sys:param:query')).toEqual(['查单/销售单', '办公/待办事项', '办公/参数配置', '办公/商城分享'])
})
