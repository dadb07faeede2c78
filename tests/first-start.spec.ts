import { spawn } from 'node:child_process'
import { existsSync, readdirSync, rmSync } from 'node:fs'
import process from 'node:process'
import { expect, test } from '@playwright/test'
import { limitAsync } from 'es-toolkit'

const PORT = '5199'
const PREPARED = `node_modules/.vite/${PORT}/deps`

/** As the development server hands it out. It turns away whoever asks for everything at once. */
const served = limitAsync(async (file: string) => (await fetch(`http://127.0.0.1:${PORT}/src/${file}`)).text(), 20)

// For a package that it prepares later it reloads the app, and begins the sample data anew: whoever tries the app is thrown out.
test('the first start prepares every package that any part of the app needs', async () => {
  rmSync(PREPARED, { recursive: true, force: true })
  const server = spawn(process.execPath, ['node_modules/@dcloudio/vite-plugin-uni/bin/uni.js', '--strictPort'], { stdio: 'ignore', env: { ...process.env, PORT, VITE_ENV: 'dev' } })
  try {
    await expect.poll(() => served('main.ts').catch(() => '')).toContain('import')
    await expect.poll(() => existsSync(PREPARED)).toBe(true)
    const prepared = readdirSync(PREPARED)

    const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /(?<!\.test|\.d)\.(?:ts|vue)$/.test(file))
    const needed = (await Promise.all(files.map(file => served(file)))).flatMap(code => code.match(/(?<=\/deps\/)[^"'?]+/g) ?? [])
    expect(needed).toContain('solarlunar.js')
    expect(needed.filter(name => !prepared.includes(name))).toEqual([])
  }
  finally {
    server.kill()
  }
})
