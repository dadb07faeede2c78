import type { ChildProcess } from 'node:child_process'
import { spawn } from 'node:child_process'
import { existsSync, readdirSync, rmSync } from 'node:fs'
import process from 'node:process'
import { pathToFileURL } from 'node:url'
import { expect, test } from '@playwright/test'
import { limitAsync } from 'es-toolkit'

const PORT = '5199'
const PREPARED = `node_modules/.vite/${PORT}/deps`

/** A file as the development server hands it out, which refuses too many requests at once. */
const served = limitAsync(async (file: string) => (await fetch(`http://127.0.0.1:${PORT}/src/${file}`)).text(), 20)

let server: ChildProcess
test.describe.configure({ mode: 'serial' })
test.beforeAll(async () => {
  rmSync(PREPARED, { recursive: true, force: true })
  server = spawn(process.execPath, ['node_modules/@dcloudio/vite-plugin-uni/bin/uni.js', '--strictPort'], { stdio: 'ignore', env: { ...process.env, PORT, VITE_ENV: 'dev' } })
  await expect.poll(() => served('main.ts').catch(() => '')).toContain('import')
})
test.afterAll(() => void server.kill())

// For a package that it finds only later, the development server reloads the app and begins the sample data anew: the user is logged out.
test('the first start prepares every package that any part of the app needs', async () => {
  await expect.poll(() => existsSync(PREPARED)).toBe(true)
  const prepared = readdirSync(PREPARED)

  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /(?<!\.test|\.d)\.(?:ts|vue)$/.test(file))
  const needed = (await Promise.all(files.map(file => served(file)))).flatMap(code => code.match(/(?<=\/deps\/)[^"'?]+/g) ?? [])
  expect(needed).toContain('solarlunar.js')
  expect(needed.filter(name => !prepared.includes(name))).toEqual([])
})

test('a website that is open beside the app reads nothing through the development server', async ({ request }) => {
  const page = `http://127.0.0.1:${PORT}/`
  const asked = await request.get(page, { headers: { Origin: 'http://website.test' } })
  expect(asked.ok()).toBe(true)
  expect(asked.headers()).not.toHaveProperty('access-control-allow-origin')
  // A website may include any script without leave, so a file outside the project is refused altogether.
  expect((await request.get(`${page}@fs${pathToFileURL(process.execPath).pathname}`)).status()).toBe(403)
  expect((await request.get(page, { headers: { Host: `website.test:${PORT}` } })).status()).toBe(403)
  expect((await request.get(page, { headers: { Host: 'workspace.test' } })).status()).toBe(200)
})
