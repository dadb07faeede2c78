import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import registry from './pages.json'

// The registry is merged line by line, which can double a line or bring back one that was removed.
it('registers each page once, and none without its file', () => {
  const paths = registry.pages.map(({ path }) => path)
  expect(paths.filter((path, index) => paths.indexOf(path) !== index)).toEqual([])
  expect(paths.filter(path => !existsSync(`src/${path}.vue`))).toEqual([])
})

// The page stack refuses an unknown path without a word to the user.
it('has every page that the code names', () => {
  const paths = registry.pages.map(({ path }) => path)
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /(?<!\.test|\.d)\.(?:ts|vue)$/.test(file))
  const named = sources.flatMap(file => [...readFileSync(`src/${file}`, 'utf8').matchAll(/['"`]\/?(pages\/[\w/-]+)(.)/g)]
    .map(([, path, next]) => ({ file, path, isFolder: next === '$' || path.split('/').length === 2 })))
  expect(named.length).toBeGreaterThan(0)
  expect(named.filter(({ path, isFolder }) => !paths.some(page => page === path || (isFolder && page.startsWith(path))))).toEqual([])
})
