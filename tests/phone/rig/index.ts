import type { System } from './device'
import { expect } from '@playwright/test'
import { test as base } from '../../support/server'
import { Phone } from './phone'

export { expect }
export type { Phone }

interface Fixtures {
  /** `test.use({ system: 'iOS' })` for the other one. */
  system: System
  /** A phone with the app installed and not yet started. No error of either layer passes unseen. */
  phone: Phone
}

export const test = base.extend<Fixtures>({
  system: ['Android', { option: true }],
  phone: async ({ browser, baseURL, system }, use, info) => {
    const phone = new Phone({ browser, backEnd: baseURL!, system })
    await use(phone)
    if (info.status !== info.expectedStatus) {
      const path = info.outputPath('screen.png')
      await phone.screenshot(path).then(() => info.attach('screen', { path }), failure => console.warn('no screenshot', failure))
    }
    await phone.stop()
    expect(phone.errors).toEqual([])
  },
})
