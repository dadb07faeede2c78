import type { Locator, Page } from '@playwright/test'
import { awake, expect, logIn, settled, tab, test, top } from './support/app'

/** Two taps on one spot: the second falls on whatever the first has brought, as soon as that stands. */
async function tapTwice(page: Page, target: Locator, brought: Locator) {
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

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await logIn(page)
})

test('two taps on the back arrow close one page', async ({ page }) => {
  await page.goto('/#/pages/components/index')
  await top(page).getByText('UNI组件').tap()
  await expect(page).toHaveURL(/uni\/index/)
  await tapTwice(page, page.locator('.uni-page-head-btn').first(), top(page).getByText('业务组件'))
  await expect(page).toHaveURL(/components\/index/)
})

test('the second tap on a button at the foot does not reach the tab below', async ({ page }) => {
  await tab(page, '我的').tap()
  await top(page).getByText('参数配置').tap()
  await tapTwice(page, top(page).getByText('取消', { exact: true }), tab(page, '我的'))
  await expect(page).toHaveURL(/mine\/index/)
})
