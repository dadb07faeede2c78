import type { Page } from '@playwright/test'
import { expect, settled, tab, text } from './app'

/** She may change prices in the first of her tenants, and not in the second. */
export const TWO_TENANTS = '罗玉梅'
export const FIRST = '湘江食品配送'
export const SECOND = '长青商贸'

export const BUSINESS = /\/(?:api|prod-api)\//
export const USER = 'sys/user/init'
export const SETUP = 'global/params/detail'

/** The server gets the next `count` requests to this path, but their answers only arrive after `release`. Later requests pass. */
export async function holdBack(page: Page, path: string, count: number) {
  let release = () => {}
  const released = new Promise<void>(resolve => release = resolve)
  let held = 0
  await page.route(`**/${path}*`, async (route) => {
    const response = await route.fetch()
    held++
    await released
    await route.fulfill({ response })
  }, { times: count })
  return {
    asked: () => expect.poll(() => held).toBe(count),
    async release() {
      release()
      await settled(page)
    },
  }
}

export async function tap(page: Page, words: string) {
  await text(page, words).tap()
  // Taps that follow each other faster than this count as one.
  await page.waitForTimeout(500)
}

export async function enterTenant(page: Page, name: string) {
  await tap(page, name)
  await expect(text(page, '常用功能')).toBeVisible()
}

export async function changeTenant(page: Page, name: string) {
  await tab(page, '我的').tap()
  await tap(page, '账套切换')
  await enterTenant(page, name)
}
