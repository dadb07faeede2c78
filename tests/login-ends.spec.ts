import type { Page } from '@playwright/test'
import { expect, logIn, settled, test, top } from './support/app'

const BUSINESS = '**/api/**'

/** The token dies while the home tab lies below another page. */
async function endAboveHome(page: Page) {
  await logIn(page)
  await expect(top(page).locator('.tile').first()).toBeVisible()
  await settled(page)
  await page.route(BUSINESS, route => route.fulfill({ json: { code: '4A01', message: '登录已失效', success: false, result: null } }))
  await top(page).getByLabel('消息').tap()
  await expect(top(page).getByText('欢迎使用')).toBeVisible()
  await page.unroute(BUSINESS)
}

test('without a login, the browser\'s way back shows no tab', async ({ page }) => {
  await endAboveHome(page)
  await page.goBack()
  await settled(page)
  await expect(page).toHaveURL(/login/)
  await expect(page.getByText('常用功能')).toHaveCount(0)
})

test('the next user of the tenant has none of the last one\'s functions, also when his own fail', async ({ page }) => {
  await endAboveHome(page)
  await page.route('**/common/function/detail*', route => route.abort())
  await top(page).getByText('赵小兵', { exact: true }).tap()
  await top(page).getByText('知道了').tap()
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
  await expect(top(page).locator('.tile')).toHaveCount(0)
})
