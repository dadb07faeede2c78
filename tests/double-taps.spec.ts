import { expect, logIn, tab, test, top } from './support/app'
import { tapTwice } from './support/thumb'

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
