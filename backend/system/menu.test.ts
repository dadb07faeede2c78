import { readFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import { FUNCTION_PICTURES } from '@/components/business/biz-function-tile/pictures'
import { menuFor } from './menu'
import { roles } from './rights'

const tilesFor = (...rights: string[]) => menuFor(rights).flatMap(({ children: [{ children }] }) => children)
const namesFor = (...rights: string[]) => tilesFor(...rights).map(({ name }) => name)

it('offers the functions that need no right, and those for which the user holds one', () => {
  expect(namesFor()).toContain('待办事项')
  expect(namesFor()).not.toContain('参数配置')
  expect(namesFor('sys:param:query')).toEqual(expect.arrayContaining(['待办事项', '参数配置']))
})

describe('every tile', () => {
  const { pages } = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }
  const addresses = pages.map(({ path }) => `/${path}`)

  it.each(tilesFor(...Object.values(roles).flatMap(({ rights }) => rights)))('$name leads to a page and has its picture', ({ path, meta }) => {
    expect(addresses).toContain(path.split('?')[0])
    expect([...FUNCTION_PICTURES]).toContain(meta.icon)
  })
})
