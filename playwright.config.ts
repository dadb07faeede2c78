import type { Build } from './tests/support/app'
import process from 'node:process'
import { defineConfig, devices } from '@playwright/test'
import { findBrowser } from './scripts/setup.mjs'

/** Browser, back end, the phone's script and the tests must agree on what day it is. */
const TIME_ZONE = 'Asia/Shanghai'
process.env.TZ = TIME_ZONE

const ARGS = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-first-run',
  '--disable-quic',
  // No address but the back end's is reached.
  '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1',
]

/** The phone build's pages are files, as on a phone, and no rule of the web keeps them from the back end. */
const PHONE_ARGS = [...ARGS, '--allow-file-access-from-files', '--disable-web-security']

/** The phone build takes longer: its pages are loaded one by one, and its script runs in the process of the test. */
const phone = {
  timeout: 240_000,
  use: {
    build: 'phone',
    launchOptions: { executablePath: findBrowser(), args: PHONE_ARGS },
  },
} as const

export default defineConfig<Build>({
  testDir: 'tests',
  // Patience costs nothing where all is well, and a busy machine may need half a minute for a login.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  fullyParallel: true,
  workers: '75%',
  // On a busy machine a test can fail by its timing alone. What fails twice is broken.
  retries: 1,
  reporter: 'list',
  forbidOnly: Boolean(process.env.CI),
  use: {
    // Runs out before the time of the whole test, so that a tap in vain is reported with its line.
    actionTimeout: 30_000,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    // The platform and its components tell phones from computers by this.
    userAgent: devices['Pixel 7'].userAgent,
    locale: 'zh-CN',
    timezoneId: TIME_ZONE,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findBrowser(), args: ARGS },
  },
  projects: [
    { name: 'phone', testMatch: /tests\/(?:phone|journeys)\/[^/]+\.spec\.ts$/, ...phone },
    { name: 'iPhone', testDir: 'tests/journeys', grep: /@iPhone/, ...phone, use: { ...phone.use, system: 'iOS' } },
    // Many phones are this narrow.
    { name: 'web', testIgnore: ['**/tests/phone/**', '**/tests/bad-days/**'], use: { viewport: { width: 360, height: 844 } } },
  ],
})
