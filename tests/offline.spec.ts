import { expect, logIn, settled, tab, test, text, top } from './support/app'
import { sell, tapFoot } from './support/sale'

const NO_NETWORK = '请求失败，可能原因：网络异常！'

test('the tabs and the pages of the area are fetched ahead', async ({ page, context }) => {
  await logIn(page)
  const ahead = page.waitForResponse(/pages-mine-cancelAccount/)
  await tab(page, '我的').tap()
  await ahead
  await settled(page)
  await context.setOffline(true)
  await top(page).getByText('关于我们').tap()
  await expect(top(page).getByText('注销账号')).toBeVisible()
  await page.goBack()
  await tab(page, '应用').tap()
  await expect(top(page).getByText('参数配置')).toBeVisible()
})

test('a page that can\'t be fetched leaves the user where he is, and comes whole at the next try', async ({ page, context }) => {
  await logIn(page)
  await tab(page, '我的').tap()
  await expect(page).toHaveURL(/mine\/index/)
  // The page of the tenants may have been fetched ahead at the login, which is in the same area. The reload undoes that.
  await page.reload()
  await expect(top(page).getByText('账套切换')).toBeVisible()
  await settled(page)
  await context.setOffline(true)
  await top(page).getByText('账套切换').tap()
  await expect(top(page).getByText(NO_NETWORK)).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(page).toHaveURL(/mine\/index/)

  await context.setOffline(false)
  await top(page).getByText('账套切换').tap()
  await expect(top(page).locator('.tenant').first()).toHaveCSS('border-radius', '8px')
})

test('a tab that can\'t be fetched says so too', async ({ page }) => {
  await page.route(/pages-app\./, route => route.abort())
  await logIn(page)
  await tab(page, '应用').tap()
  await top(page).getByText('知道了').tap()
  await expect(top(page).getByText('常用功能')).toBeVisible()
})

test('after a start without network the tenants are those of the stored user', async ({ page }) => {
  await logIn(page)
  await page.route('**/api/**', route => route.abort())
  await page.goto('about:blank')
  await page.goto('/#/pages/system/tenant/tenant')
  await expect(page.locator('.tenant.marked')).toHaveCount(1)
})

test('a browser without space sends a sale all the same', async ({ page }) => {
  await logIn(page)
  await page.evaluate(() => {
    for (const storage of [localStorage, sessionStorage]) {
      for (let size = 2 ** 22; size >= 1; size = Math.floor(size / 2)) {
        try {
          while (true)
            storage.setItem(`filler${storage.length}`, 'x'.repeat(size))
        }
        catch {}
      }
    }
  })
  await sell(page)
  await tapFoot(page, '确定')
  await text(page, '确定').last().tap()
  await expect(text(page, '销售单详情')).toBeVisible()
})
