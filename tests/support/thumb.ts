import type { Locator, Page } from '@playwright/test'
import { awake, expect, settled } from './app'

/** Taps one spot twice: the second tap falls on what the first has `brought` there. Needs `page.clock.install`. */
export async function tapTwice(page: Page, target: Locator, brought: Locator) {
  await target.tap({ trial: true })
  const { x, y, width, height } = (await target.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  // However busy the machine is, the taps are 350 ms apart for the app.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await tap()
  for (let passed = 0; passed < 350; passed += 50) {
    await page.clock.runFor(50)
    await settled(page)
  }
  await expect(brought).toBeVisible()
  await tap()
  await page.clock.resume()
  await awake(page)
  await settled(page)
}

export async function swipeLeft(page: Page, row: Locator) {
  await awake(page)
  await row.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await row.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const at = (left: number) => [{ x: x + width - left, y: y + height / 2 }]
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(20) })
  for (let left = 40; left <= 240; left += 40)
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(left) })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
