import { spawn } from 'node:child_process'
import { once } from 'node:events'
import process from 'node:process'
import { test as base, expect } from '@playwright/test'
import { Client } from '../../backend/testing/client'

/**
 * Each worker serves the web build and a back end of its own, and each test begins with fresh
 * sample data: no test depends on what another has sold, paid or signed in, nor on its own first try.
 */
export const test = base.extend<object, { server: string }>({
  // eslint-disable-next-line no-empty-pattern -- the runner reads a fixture's needs from this pattern
  server: [async ({}, use) => {
    const server = spawn(process.execPath, ['--import', 'tsx', 'backend/serve.ts'], {
      stdio: ['ignore', 'pipe', 'inherit'],
      env: { ...process.env, PORT: '0', GREETING: 'none' },
    })
    const [data] = await once(server.stdout, 'data')
    const address = String(data).trim()
    // The first request has the samples booked, which takes long on a busy machine. No test's login is to wait for that.
    const manager = await new Client({ request: (path, init) => fetch(address + path, init) }).logIn('王建国')
    await manager.get('sys/global/params/detail')
    await use(address)
    server.kill()
  }, { scope: 'worker', timeout: 5 * 60_000 }],

  baseURL: async ({ server }, use) => {
    const { ok, status } = await fetch(`${server}/dev/reset`, { method: 'POST' })
    if (!ok)
      throw new Error(`The sample data could not be reset: ${status}`)
    await use(server)
    const unknown = await fetch(`${server}/dev/unknown`)
    expect((await unknown.json()).result, 'Requests to addresses that the back end lacks').toEqual([])
  },
})
