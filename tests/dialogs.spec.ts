import type { Route } from '@playwright/test'
import { delay } from 'es-toolkit'
import { awake, expect, logIn, settled, test, text, top } from './support/app'
import { beginBatch } from './support/money'
import { openSale, tapFoot } from './support/sale'

test('a message lies over the page just as it stood, and two taps close one page', async ({ page }) => {
  await page.route('**/login/password**', route => route.fulfill({
    json: { code: '500', message: '库存<0', success: false, result: null },
  }))
  await page.setViewportSize({ width: 390, height: 480 })
  await page.goto('/#/pages/system/login/login')
  const sample = page.getByText('王建国', { exact: true })
  await sample.scrollIntoViewIfNeeded()
  const place = await sample.boundingBox()

  await sample.tap()
  await expect(top(page).getByText('库存<0')).toBeVisible()
  const below = page.locator('[aria-hidden="true"][inert]')
  await expect(below.getByText('王建国', { exact: true })).toBeVisible()
  expect(await below.getByText('王建国', { exact: true }).boundingBox()).toEqual(place)

  await awake(page)
  const read = await top(page).getByText('知道了').boundingBox()
  const [x, y] = [read!.x + read!.width / 2, read!.y + read!.height / 2]
  await page.touchscreen.tap(x, y)
  await page.touchscreen.tap(x, y)
  await expect(below).toHaveCount(0)
  await expect(page).toHaveURL(/login/)
  expect(await sample.boundingBox()).toEqual(place)
})

test('a browser\'s way back from a message that leads on leads on as well', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  await tapFoot(page, '直接生效')
  await expect(text(page, '批量收款成功')).toBeVisible()
  await page.goBack()
  await expect(page).not.toHaveURL(/settlement|modal/)
})

test('messages come and go while addresses are typed and nothing is answered', async ({ page }) => {
  await logIn(page)
  await settled(page)
  const slowly = (ms: number, end: (route: Route) => Promise<void>) => (route: Route) => delay(ms).then(() => end(route)).catch(() => {})
  await page.route(/\/v1\//, slowly(400, route => route.abort()))
  await page.route(/assets\/pages-receipt-list/, slowly(2000, route => route.fallback()))

  // The message of the first page is due while the second one is still being fetched.
  await page.goto('/#/pages/good/list/list')
  const fetched = page.waitForResponse(/assets\/pages-receipt-list-list.*js/)
  await page.goto('/#/pages/receipt/list/list')
  await fetched
  await settled(page)
  await text(page, '知道了').tap()
  await expect(page).toHaveURL(/receipt\/list/)

  for (const address of ['sale/list/list', 'purchase/list/index']) {
    await page.goto(`/#/pages/${address}`)
    await expect(text(page, '知道了')).toBeVisible()
  }
})

test('a warning that was left open while the user looked at another app repeats nothing, and says so', async ({ page }) => {
  await logIn(page)
  await openSale(page, '审核后付了一半')
  const sent: string[] = []
  const warning = { success: false, code: '500', message: '', result: [{ handleTitle: '账期', handleMsg: '客户有逾期欠款', isBlockEx: false }] }
  await page.route('**/bill/sale/active*', (route) => {
    sent.push(/ignoreError=\w+/.exec(route.request().url())![0])
    return sent.length < 3 ? route.fulfill({ json: warning }) : route.continue()
  })
  await tapFoot(page, '生效')
  await expect(text(page, '仍然执行')).toBeVisible()
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
    Reflect.deleteProperty(document, 'visibilityState')
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await text(page, '仍然执行').tap()
  await expect(page.getByText('操作已失效，请重新操作')).toBeVisible()

  await tapFoot(page, '生效')
  await text(page, '仍然执行').tap()
  await expect(text(page, '已生效')).toBeVisible()
  expect(sent).toEqual(['ignoreError=false', 'ignoreError=false', 'ignoreError=true'])
})
