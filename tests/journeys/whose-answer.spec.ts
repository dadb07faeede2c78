import type { Page } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { expect, logIn, openPage, restart, settled, tab, test, text, top } from '../support/app'
import { keyIn, tapFoot } from '../support/sale'
import { BUSINESS, changeTenant, enterTenant, FIRST, holdBack, SECOND, SETUP, tap, TWO_TENANTS, USER } from '../support/tenants'

async function logOut(page: Page) {
  await tab(page, '我的').tap()
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(text(page, '欢迎使用Orbeda')).toBeVisible()
}

async function beginSale(page: Page) {
  await openPage(page, 'pages/sale/list/list?add=true')
  await text(page, '阳光超市').tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
}

async function seesFixedPrice(page: Page) {
  await top(page).locator('.goods-row .name').first().tap()
  const price = top(page).locator('.line-cell').filter({ has: page.getByText('单价', { exact: true }) })
  await expect(price.getByRole('textbox')).toBeDisabled()
  await expect(text(page, '价格选择')).toHaveCount(0)
}

test('a start without network gives no right, and a new count knows its user; then the app asks again', async ({ page }) => {
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, SECOND)
  await settled(page)
  await page.route(BUSINESS, route => route.abort())
  await restart(page)
  await tap(page, '知道了')
  await page.unroute(BUSINESS)
  const asked = page.waitForResponse(`**/${SETUP}*`)

  await beginSale(page)
  await seesFixedPrice(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  await expect(top(page).locator('.form-row', { hasText: '经手人' })).toContainText(TWO_TENANTS)
  await expect(top(page).locator('.form-row', { hasText: '盘点仓库' })).toContainText('主仓库')
  await asked
})

test('a late answer takes nobody back to the tenant that he has left, and his sale neither', async ({ page }) => {
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, FIRST)
  await settled(page)
  const user = await holdBack(page, USER, 2)
  await restart(page)
  await user.asked()
  await changeTenant(page, SECOND)

  await beginSale(page)
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '12')
  await user.release()
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const saved = page.waitForRequest('**/bill/sale/save*')
  await tapFoot(page, '保存')
  expect((await saved).headers()).toMatchObject({ 'x-tenant-id': idOf('tenant', SECOND) })
})

test('a late answer gives nobody the name, the menu and the rights of the last user', async ({ page }) => {
  await logIn(page)
  await settled(page)
  const user = await holdBack(page, USER, 2)
  await restart(page)
  await user.asked()
  await logOut(page)
  await tap(page, '赵小兵')
  await expect(text(page, '常用功能')).toBeVisible()
  await user.release()

  await tab(page, '我的').tap()
  await expect(top(page).getByText('赵小兵')).toBeVisible()
  await expect(text(page, '参数配置')).toHaveCount(0)
  await tab(page, '应用').tap()
  await expect(top(page).getByText('盘点单').first()).toBeVisible()
  await expect(top(page).getByText('销售单')).toHaveCount(0)
})
