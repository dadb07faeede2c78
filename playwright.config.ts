import process from 'node:process'
import { defineConfig, devices } from '@playwright/test'

/** Browser, back end, the phone's script and the tests must agree on what day it is. */
const TIME_ZONE = 'Asia/Shanghai'
process.env.TZ = TIME_ZONE

export default defineConfig({
  testDir: 'tests',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  fullyParallel: true,
  workers: '75%',
  // A machine that is busy with other things can be slower than a thumb is quick. What fails twice is broken.
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  forbidOnly: Boolean(process.env.CI),
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    // Rows follow a finger only in a browser that says it is a phone's.
    userAgent: devices['Pixel 7'].userAgent,
    locale: 'zh-CN',
    timezoneId: TIME_ZONE,
    launchOptions: {
      executablePath: process.env.CHROME_PATH || undefined,
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--no-first-run',
        '--disable-quic',
        // A phone's web views load the app from its files.
        '--allow-file-access-from-files',
      ],
    },
  },
  projects: [
    { name: 'phone', testDir: 'tests/phone', timeout: 120_000, use: { actionTimeout: 20_000 } },
    { name: 'web', testIgnore: '**/tests/phone/**' },
  ],
})
