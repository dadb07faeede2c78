import type { Page } from '@playwright/test'
import { expect, logIn, test, top } from './support/app'

const TO_DO = '**/dashboard/todo/task*'

/** Answers the home tab's to-do request in a certain way at its next reload. */
async function reloadHome(page: Page, answer: Parameters<Page['route']>[1]) {
  await page.route(TO_DO, answer, { times: 1 })
  await page.getByText('应用', { exact: true }).first().tap()
  await page.getByText('首页', { exact: true }).first().tap()
}

test('the launch page can be skipped, and closes by itself', async ({ page }) => {
  await page.unroute('**/hybrid/html/advertise/**')
  await page.clock.install()
  await page.goto('/')
  const launch = page.frameLocator('#advertisePage')
  await launch.getByText('跳过').tap()
  await expect(page.locator('#advertisePage')).toHaveCount(0)
  await expect(page).toHaveURL(/login/)

  await page.reload()
  await expect(launch.getByText('跳过')).toBeVisible()
  await page.clock.runFor(5100)
  await expect(page.locator('#advertisePage')).toHaveCount(0)
})

test('a failure is shown once, over the page, and leaves it unharmed', async ({ page }) => {
  await logIn(page)
  await expect(page.getByText('首页', { exact: true }).first()).toBeVisible()
  await reloadHome(page, route => route.fulfill({
    json: { code: '500', message: '待办统计暂不可用', success: false, result: null },
  }))
  await expect(top(page).getByText('待办统计暂不可用')).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(page).toHaveURL(/home/)
  await expect(page.getByText('待办统计暂不可用')).toHaveCount(0)
})

test('a proxy\'s error page reads as a network failure', async ({ page }) => {
  await logIn(page)
  await reloadHome(page, route => route.fulfill({ status: 502, contentType: 'text/html', body: '<html><b>502</b></html>' }))
  await expect(top(page).getByText('请求失败，可能原因：网络异常！')).toBeVisible()
  await expect(top(page).getByText('仍然执行')).toHaveCount(0)
})

test('a dead network says so once, and the tabs stay usable', async ({ page, context }) => {
  await logIn(page)
  await expect(page.getByText('应用', { exact: true }).first()).toBeVisible()
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await page.getByText('应用', { exact: true }).first().tap()
  await page.getByText('首页', { exact: true }).first().tap()
  await expect(top(page).getByText('请求失败，可能原因：网络异常！')).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(page.getByText('请求失败，可能原因：网络异常！')).toHaveCount(0)
  await page.getByText('我的', { exact: true }).first().tap()
  await expect(page).toHaveURL(/mine/)
})
