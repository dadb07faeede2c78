import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { Client } from '../backend/testing/client'
import { CATS } from '../src/common/config/bills'
import { backArrow, expect, logIn, openPage, pressBack, restart, settled, tab, test, text, top } from './support/app'
import { openBrowser } from './support/browser'
import { answer, deliveryOn } from './support/delivery'
import { holdDevice } from './support/device'
import { beginBatch, beginReceipt, receivePart } from './support/money'
import { chooseCustomer, openImports } from './support/order'
import { payAllInCash } from './support/paying'
import { cards, choose, fill, search, typeNumber } from './support/records'
import { tapFoot, typeOver } from './support/sale'
import { BUSINESS, changeTenant, enterTenant, FIRST, holdBack, SECOND, SETUP, tap, TWO_TENANTS, USER } from './support/tenants'

const LOGIN_PAGE = '欢迎使用Orbeda'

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

for (const [what, change] of Object.entries<(other: Page) => Promise<void>>({
  'the company is changed': async (other) => {
    await openPage(other, 'pages/home/index')
    await changeTenant(other, SECOND)
  },
  'somebody else logs in': other => logIn(other, '周志强'),
  'the same user has to log in again': async (other) => {
    await other.request.post('/dev/reset')
    await openPage(other, 'pages/home/index')
    await tap(other, '知道了')
    await tap(other, TWO_TENANTS)
    await enterTenant(other, FIRST)
  },
})) {
  test(`when ${what} in another tab, this one still saves for whom it shows`, async ({ page }) => {
    await logIn(page, TWO_TENANTS)
    await enterTenant(page, FIRST)
    await openPage(page, 'pages/customer/edit/edit')
    await fill(page, '客户名称', '两页小店')
    // A question that is still open would hear that the login has ended.
    await settled(page)
    const other = await page.context().newPage()
    holdDevice(other, await openBrowser(other))
    await change(other)
    await settled(other)

    await choose(page, '所属片区', '望城片区')
    const save = page.waitForRequest('**/customer/save*')
    await tap(page, '保存')
    expect((await save).headers()['x-tenant-id']).toBe(idOf('tenant', FIRST))
    await expect(page).not.toHaveURL(/customer\/edit/)
    await openPage(page, 'pages/customer/list/list')
    await search(page, '两页小店')
    await expect(cards(page)).toHaveCount(1)
  })
}

test('each tab acts for the user that it shows, also while somebody logs in at a third one', async ({ page }) => {
  const openTab = async () => {
    const other = await page.context().newPage()
    holdDevice(other, await openBrowser(other))
    return other
  }
  /** The name of the user for whom the server answers this tab of the browser. */
  const userAt = async (where: Page) => {
    await tab(where, '我的').tap()
    const answer = where.waitForResponse(`**/${USER}*`)
    await tab(where, '首页').tap()
    const { result } = await (await answer).json()
    await settled(where)
    return result.user.realname
  }
  await logIn(page, '王建国')
  await settled(page)
  const clerk = await openTab()
  await logIn(clerk, '赵小兵')
  await settled(clerk)
  const third = await openTab()
  await openPage(third, 'pages/system/login/login')
  for (let times = 0; times < 2; times++) {
    expect(await userAt(page)).toBe('王建国')
    expect(await userAt(clerk)).toBe('赵小兵')
  }
  const login = await holdBack(third, 'login/password', 1)
  await text(third, '王建国').tap()
  await login.asked()
  expect(await userAt(page)).toBe('王建国')
})

test('a receipt and its way back stay as they are, whatever the user begins and opens in another tab', async ({ page }) => {
  const [first, second] = ['黑石铺超市', '红星批发部']
  await logIn(page)
  await beginReceipt(page, first)
  const other = await page.context().newPage()
  holdDevice(other, await openBrowser(other))
  await openPage(other, 'pages/receipt/selectType/selectType')
  await tap(other, '新建')
  await tap(other, '收客户欠款')
  await tap(other, second)
  await expect(text(other, '全选')).toBeVisible()

  for (const [where, customer] of [[page, first], [other, second]] as const) {
    await text(where, '全选').tap()
    await tapFoot(where, '确定')
    await tapFoot(where, '下一步')
    await payAllInCash(where)
    const saving = where.waitForRequest('**/save?*')
    await tapFoot(where, '保存')
    expect((await saving).postDataJSON()).toMatchObject({ customerName: customer })
    await expect(text(where, '收款单详情')).toBeVisible()
  }

  await openPage(page, 'pages/mine/index')
  await tap(page, '关于我们')
  await expect(page).toHaveURL(/about/)
  await openPage(other, 'pages/customer/list/list')
  await tap(other, '排序')
  await expect(top(other).getByText(/^按编号/).first()).toBeVisible()
  await backArrow(page).tap()
  await expect(page).toHaveURL(/mine\/index/)
})

test('a sale stays its customer\'s when its page is loaded anew, whoever was chosen in another tab', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/sale/list/list?add=true')
  await chooseCustomer(page, '阳光超市')
  await typeNumber(top(page).locator('.goods-row').first(), '2')
  const other = await page.context().newPage()
  holdDevice(other, await openBrowser(other))
  await openPage(other, `pages/sale/list/list?add=true&billCatId=${CATS.SALE_RETURN.id}`)
  await expect(text(other, '好邻居便利店')).toBeVisible()
  await page.reload()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await chooseCustomer(other, '好邻居便利店')
  await expect(top(other).locator('.goods-row').first()).toBeVisible()

  await tap(page, '主仓库')
  await tap(page, '城东仓')
  await expect(text(page, '城东仓')).toBeVisible()
  await page.reload()
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(text(page, '阳光超市')).toBeVisible()
})

test('goods for one customer don\'t come onto the sale that another tab has begun for the next, also after a reload', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/sale/list/list?add=true')
  await chooseCustomer(page, '阳光超市')
  await typeNumber(top(page).locator('.goods-row').first(), '2')
  const other = await page.context().newPage()
  holdDevice(other, await openBrowser(other))
  await openPage(other, 'pages/sale/list/list?add=true')
  await tap(other, '新建')
  await chooseCustomer(other, '好邻居便利店')
  await expect(top(other).locator('.goods-row').first()).toBeVisible()
  await settled(other)
  await page.reload()
  await expect(text(page, '页面参数错误，未获取到单据信息')).toBeVisible()
})

/** Each opens the page for one of two records. */
const OF_ONE: Record<string, (page: Page, index: number) => Promise<void>> = {
  'the form of an operator': async (page, index) => {
    await openPage(page, 'pages/operator/list/list')
    await cards(page).nth(index).tap()
    await tapFoot(page, '修改')
    await expect(text(page, '保存')).toBeVisible()
  },
  'the payment of a bill at the door': async (page, index) => {
    await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)
    await text(page, '结算').nth(index).tap()
    await answer(page, '操作「结算」吗')
    await expect(text(page, '请选择账户')).toBeVisible()
  },
}

for (const [what, open] of Object.entries(OF_ONE)) {
  test(`${what} stays the same when its page is loaded anew, whatever another tab has opened`, async ({ page }) => {
    await logIn(page)
    await open(page, 0)
    await settled(page)
    const shown = await top(page).textContent()
    const other = await page.context().newPage()
    holdDevice(other, await openBrowser(other))
    await open(other, 1)
    await settled(other)
    expect(await top(other).textContent()).not.toBe(shown)
    await page.reload()
    await expect.poll(() => top(page).textContent()).toBe(shown)
  })
}

test('a batch of receipts that is settled after a reload has its own bills, whatever another tab has gathered', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  const other = await page.context().newPage()
  holdDevice(other, await openBrowser(other))
  await beginBatch(other)
  await pressBack(other)
  await receivePart(other, '200')
  await settled(other)
  await page.reload()
  await tapFoot(page, '直接生效')
  await expect(text(page, '批量收款成功')).toBeVisible()
})

test('the next sale at a door doesn\'t take the place of the one that was saved after a reload', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('开福午班线')}`)
  await top(page).getByRole('button', { name: '更多' }).first().tap()
  await tap(page, '新增销售')
  await expect(text(page, '销售单新增')).toBeVisible()
  await page.reload()
  await expect(text(page, '销售单新增')).toBeVisible()
  await openImports(page, '销售订单')
  await top(page).getByText('端午粽礼').tap()
  await typeOver(top(page).locator('.offer-row').first().getByRole('textbox'), '1')
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expect(text(page, '常用功能')).toBeVisible()
})

test('a sale gets the customer who was chosen last, also if its page had to be loaded anew for that', async ({ page }) => {
  const goods = top(page).locator('.goods-row').first()
  await logIn(page)
  await openPage(page, 'pages/sale/list/list?add=true')
  await chooseCustomer(page, '阳光超市')
  await typeNumber(goods, '2')
  await backArrow(page).tap()
  const customer = '**/customer/getone*'
  await page.route(customer, route => route.abort())
  await chooseCustomer(page, '好邻居便利店')
  await tap(page, '确定')
  await tap(page, '知道了')
  await page.unroute(customer)
  await page.reload()
  await expect(goods).toBeVisible()
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(text(page, '好邻居便利店')).toBeVisible()

  await tapFoot(page, '保存')
  await expect(text(page, '销售单详情')).toBeVisible()
  await backArrow(page).tap()
  await expect(text(page, '常用功能')).toBeVisible()
})

test('the way back from a purchase whose fees were settled after a reload leads to no page that would save it as it was before', async ({ page, baseURL }) => {
  async function settleFees(...buttons: string[]) {
    for (const button of [...buttons, '确定'])
      await tapFoot(page, button)
    await expect(text(page, '采购单详情')).toBeVisible()
    const billId = /billId=(\d+)/.exec(page.url())![1]
    await backArrow(page).tap()
    await expect(text(page, '常用功能')).toBeVisible()
    return billId
  }

  const manager = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  await manager.get('sys/tenant/setup/save', { allowSettleSaleEffect: true })
  await logIn(page)
  await openPage(page, 'pages/purchase/list/index?add=true')
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
  await typeNumber(top(page).locator('.goods-row').first(), '5')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await page.reload()
  const billId = await settleFees('保存并结算', '费用结算')

  await restart(page, `pages/purchase/edit/index?billId=${billId}`)
  await top(page).locator('.pub-collapse-card', { hasText: '运费应付金额' }).getByText('去结算').tap()
  await settleFees()

  await restart(page, `pages/purchase/edit/index?billId=${billId}`)
  await tapFoot(page, '生效')
  await expect(text(page, '费用结算')).toBeVisible()
  await page.reload()
  await settleFees('费用结算')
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
