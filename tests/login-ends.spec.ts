import type { Page } from '@playwright/test'
import { expect, logIn, settled, tab, test, top } from './support/app'

/** From now on the server knows the token no more. Answers the operation that ends this. */
async function endLogin(page: Page) {
  const BUSINESS = '**/api/**'
  await settled(page)
  await page.route(BUSINESS, route => route.fulfill({ json: { code: '4A01', message: '登录已失效', success: false, result: null } }))
  return () => page.unroute(BUSINESS)
}

/** The token dies while the home tab lies below another page. */
async function endAboveHome(page: Page) {
  await logIn(page)
  await expect(top(page).locator('.tile').first()).toBeVisible()
  const recover = await endLogin(page)
  await top(page).getByLabel('消息').tap()
  await expect(top(page).getByText('欢迎使用')).toBeVisible()
  await recover()
}

test('an ended login leads to one login page, however many requests find out', async ({ page }) => {
  await logIn(page)
  await page.route(/pages-system-login-login/, async (route) => {
    await new Promise(resolve => setTimeout(resolve, 500))
    await route.continue()
  })
  await page.reload()
  await tab(page, '应用').tap()
  await endLogin(page)
  let opened = 0
  page.on('framenavigated', frame => frame.url().includes('login') && opened++)
  await tab(page, '首页').tap()
  await expect(page.getByText('欢迎使用')).toBeVisible()
  await settled(page)
  expect(opened).toBe(1)
})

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
  await top(page).getByText('李晓明', { exact: true }).tap()
  await top(page).getByText('知道了').tap()
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
  await expect(top(page).locator('.tile')).toHaveCount(0)
})
