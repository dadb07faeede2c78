import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { expect, logIn, pressBack, settled, tab, test, text, top } from './support/app'
import { keyIn, tapFoot } from './support/sale'

/** She may change prices in the first of her tenants, and not in the second. */
const TWO_TENANTS = '罗玉梅'
const FIRST = '湘江食品配送'
const SECOND = '长青商贸'

const BUSINESS = /\/(?:api|prod-api)\//
const USER = 'sys/user/init'
const SETUP = 'global/params/detail'
const LOGIN_PAGE = '欢迎使用Orbeda'

/** The server answers such requests at once, but nothing arrives before it is let through. Later requests pass. */
async function holdBack(page: Page, path: string, count: number) {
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

async function restart(page: Page) {
  await page.goto('about:blank')
  await page.goto('/')
}

async function tap(page: Page, words: string) {
  await text(page, words).tap()
  // Taps that follow each other faster than this count as one.
  await page.waitForTimeout(500)
}

async function enterTenant(page: Page, name: string) {
  await tap(page, name)
  await expect(text(page, '常用功能')).toBeVisible()
}

async function changeTenant(page: Page, name: string) {
  await tab(page, '我的').tap()
  await tap(page, '账套切换')
  await enterTenant(page, name)
}

async function logOut(page: Page) {
  await tab(page, '我的').tap()
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(text(page, LOGIN_PAGE)).toBeVisible()
}

async function beginSale(page: Page) {
  await page.goto('/#/pages/sale/list/list?add=true')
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
  await page.goto('/#/pages/inventoryCheck/add/index')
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

test('the rules of one tenant are never stored as another\'s', async ({ page }) => {
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, FIRST)
  await settled(page)
  const setup = await holdBack(page, SETUP, 1)
  await restart(page)
  await setup.asked()
  await changeTenant(page, SECOND)
  const stored = () => page.evaluate(tenantId => localStorage.getItem(`_${tenantId}_13800000027__qor2_system_setup_`), idOf('tenant', SECOND))
  const before = await stored()
  expect(before).toContain('busiSetup')
  await setup.release()
  expect(await stored()).toBe(before)
})

test('without its setup no tenant is entered', async ({ page }) => {
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, FIRST)
  await settled(page)
  await page.route(`**/${SETUP}*`, route => route.abort(), { times: 1 })
  await tab(page, '我的').tap()
  await tap(page, '账套切换')
  await tap(page, SECOND)
  await tap(page, '知道了')
  await pressBack(page)
  await expect(text(page, FIRST)).toBeVisible()
  await changeTenant(page, SECOND)
})

test('whoever turns away from a slow change of tenant stays where he is', async ({ page }) => {
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, FIRST)
  await settled(page)
  await tab(page, '我的').tap()
  await tap(page, '账套切换')
  const setup = await holdBack(page, SETUP, 1)
  await tap(page, SECOND)
  await setup.asked()
  await page.goBack()
  await expect(text(page, FIRST)).toBeVisible()
  await setup.release()
  await tab(page, '首页').tap()
  await tab(page, '我的').tap()
  await expect(text(page, FIRST)).toBeVisible()
})

test('an old request that finds its login ended leaves the new one alone', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.request.post('/dev/reset')
  const old = await holdBack(page, 'msg/count/published', 1)
  await tab(page, '我的').tap()
  await tab(page, '首页').tap()
  await expect(text(page, LOGIN_PAGE)).toBeVisible()
  await old.asked()
  await tap(page, '赵小兵')
  await expect(text(page, '常用功能')).toBeVisible()
  await old.release()
  await page.reload()
  await expect(text(page, '常用功能')).toBeVisible()
  await settled(page)
  await expect(text(page, LOGIN_PAGE)).toHaveCount(0)
})

test('a company\'s form whose login has ended leads to the login page', async ({ page }) => {
  await logIn(page, '陈秀英')
  await settled(page)
  for (const [index, value] of ['西街副食', '陈秀英', '13800000003', '西街66号'].entries())
    await top(page).locator('input, textarea').filter({ visible: true }).nth(index).fill(value)
  await text(page, '请选择省市区').first().tap()
  for (const area of ['湖南省', '长沙市', '天心区'])
    await text(page, area).tap()
  await page.request.post('/dev/reset')
  await tapFoot(page, '保存')
  await expect(text(page, LOGIN_PAGE)).toBeVisible()
})

test('after the end of a login no way back leads to the customers', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/customer/list/list')
  await expect(text(page, '阳光超市')).toBeVisible()
  await settled(page)
  await page.request.post('/dev/reset')
  await tap(page, '阳光超市')
  await expect(text(page, LOGIN_PAGE)).toBeVisible()
  for (let times = 0; times < 2; times++) {
    await page.goBack()
    await settled(page)
    await expect(text(page, LOGIN_PAGE)).toBeVisible()
    await expect(page.getByText('阳光超市')).toHaveCount(0)
  }
})

test('a login that has ended overnight is told once', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.request.post('/dev/reset')
  await restart(page)
  await settled(page)
  await expect(top(page).getByText('登录已失效')).toBeVisible()
  await tap(page, '知道了')
  await expect(text(page, LOGIN_PAGE)).toBeVisible()
  await settled(page)
  await expect(page.getByText('登录已失效')).toHaveCount(0)
})

test('a manager finds his company complete, also when the server sends ids as numbers', async ({ page }) => {
  const id = idOf('tenant', FIRST)
  await page.route(BUSINESS, async (route) => {
    const request = route.request()
    const headers = { ...request.headers(), 'x-tenant-id': id }
    if (!request.url().includes(USER))
      return route.continue({ headers })
    const response = await route.fetch({ headers, url: request.url().replace('X-Tenant-ID=7', `X-Tenant-ID=${id}`) })
    const body = (await response.text()).replace(`"tenantId":"${id}"`, '"tenantId":7').replace('"isManager":"0"', '"isManager":"100"')
    await route.fulfill({ response, body })
  })
  await logIn(page, TWO_TENANTS)
  await enterTenant(page, FIRST)
})

test('without network the home tab claims nothing about notices', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.route(BUSINESS, route => route.abort())
  await restart(page)
  await tap(page, '知道了')
  await settled(page)
  await expect(text(page, '常用功能')).toBeVisible()
  await expect(text(page, '暂无新的公告')).toHaveCount(0)
})
