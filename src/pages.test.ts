import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import registry from './pages.json'

// The registry is merged line by line, which can double a line or bring back one that was removed.
it('registers each page once, and none without its file', () => {
  const paths = registry.pages.map(({ path }) => path)
  expect(paths.filter((path, index) => paths.indexOf(path) !== index)).toEqual([])
  expect(paths.filter(path => !existsSync(`src/${path}.vue`))).toEqual([])
})
