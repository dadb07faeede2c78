import type { Page, Route } from '@playwright/test'
import { expect, logIn, openPage, pressBack, restart, settled, test, top } from '../support/app'
import { key, pressKeys, tapFoot } from '../support/sale'

const NEW_BILL = 'pages/sale/list/list?add=true'

/** Requests of the app, without the time stamp that each one carries. */
function watchRequests(page: Page): string[] {
  const seen: string[] = []
  page.on('request', request => request.url().includes('/api/v1/') && seen.push(request.url().replace(/[?&]_t=\d+/, '')))
  return seen
}

async function chooseCustomer(page: Page, name: string) {
  await top(page).getByText(name, { exact: true }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
}

/** Types a quantity into the first field of so many goods. Those that come in flavours have none. */
async function enterGoods(page: Page, count: number, quantity = '2') {
  for (let number = 1, entered = 0; entered < count; number++) {
    const row = top(page).locator('.goods-row').filter({ has: page.locator('.number').getByText(String(number), { exact: true }) })
    // Rows further down are drawn as the thumb comes near.
    await row.scrollIntoViewIfNeeded()
    const field = row.getByRole('textbox').first()
    if (!await field.count())
      continue
    await field.tap()
    await pressKeys(page, quantity)
    entered++
  }
  await key(page, '确定').tap()
}

async function goToHeader(page: Page) {
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(top(page).getByText('销售单信息')).toBeVisible()
  await expect(top(page).getByText('送货', { exact: true })).toBeVisible()
}

const save = (page: Page) => tapFoot(page, '保存')

/** A bill up to its header, with one line. */
async function prepareBill(page: Page, customer = '阳光超市') {
  await openPage(page, NEW_BILL)
  await chooseCustomer(page, customer)
  await enterGoods(page, 1)
  await goToHeader(page)
}

test('a salesman sells ten lines by thumb and sees the saved bill', async ({ page }) => {
  let taps = 0
  await page.exposeFunction('countTap', () => taps++)
  await page.addInitScript(() => addEventListener('touchstart', () => (window as unknown as { countTap: () => void }).countTap(), true))
  await logIn(page)
  await settled(page)
  // The tap on the home tab that begins the bill.
  taps = 1
  const requests = watchRequests(page)

  await openPage(page, NEW_BILL)
  await chooseCustomer(page, '阳光超市')
  await enterGoods(page, 10)
  await goToHeader(page)
  const due = await top(page).locator('.due').textContent()
  const sent = page.waitForRequest('**/bill/sale/save*')
  await save(page)

  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(top(page).getByText('已保存')).toBeVisible()
  expect((await sent).postDataJSON().billDetail).toHaveLength(10)
  await expect(top(page).locator('.pub-collapse-card').filter({ hasText: '应收合计' })).toContainText(due!.trim())
  expect(taps).toBeLessThanOrEqual(27)
  expect(requests.length, requests.join('\n')).toBeLessThanOrEqual(16)

  // What is saved is no longer in progress.
  await openPage(page, NEW_BILL)
  await expect(top(page).getByText('选择客户')).toBeVisible()
})

test('a bill that was saved before the network went is offered again, and saved once', async ({ page }) => {
  await logIn(page)
  await prepareBill(page)
  const stored: { id: string }[] = []
  await page.route('**/bill/sale/save*', async (route) => {
    stored.push((await (await route.fetch()).json()).result)
    await route.abort()
  }, { times: 1 })
  const reading = '**/bill/sale/detail/byid*'
  await page.route(reading, route => route.abort())
  await save(page)
  await top(page).getByText('知道了').tap()
  await expect(page).toHaveURL(/add\/add/)
  await settled(page)
  await page.unroute(reading)

  await restart(page, NEW_BILL)
  await top(page).getByText('继续', { exact: true }).tap()
  await expect(top(page).getByText('销售单修改')).toBeVisible()
  await save(page)
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(page).toHaveURL(new RegExp(`billId=${stored[0].id}`))
})

test('the bill in progress stays until there is a new one', async ({ page }) => {
  await logIn(page)
  await prepareBill(page)
  await page.route('**/bill/sale/create*', route => route.abort())
  await openPage(page, NEW_BILL)
  await top(page).getByText('新建', { exact: true }).tap()
  await top(page).getByText('知道了').tap()

  await page.unroute('**/bill/sale/create*')
  await restart(page, NEW_BILL)
  await top(page).getByText('继续', { exact: true }).tap()
  await expect(top(page).locator('.cart-bar .count')).toHaveText('1')
})

test('a save that was warned about is repeated as it was', async ({ page }) => {
  await logIn(page)
  await prepareBill(page)
  const sent: { url: string, body: string | null }[] = []
  const warning = { success: false, code: '500', message: '', result: [{ handleTitle: '负毛利', handleMsg: '清泉天然水低于成本价', isBlockEx: false }] }
  await page.route('**/bill/sale/save*', (route: Route) => {
    sent.push({ url: route.request().url(), body: route.request().postData() })
    return sent.length === 1 ? route.fulfill({ json: warning }) : route.continue()
  })
  await save(page)
  await expect(top(page).getByText('清泉天然水低于成本价')).toBeVisible()
  await top(page).getByText('仍然执行').tap()
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  expect(sent.map(({ url }) => /ignoreError=(\w+)/.exec(url)?.[1])).toEqual(['false', 'true'])
  expect(sent[1].body).toBe(sent[0].body)
})

test('a bill that was parked on the server is taken up again, and its delivery person with it', async ({ page }) => {
  await logIn(page)
  await prepareBill(page)
  await top(page).getByText('请选择配送人').tap()
  await top(page).getByText('周强', { exact: true }).tap()
  await top(page).getByRole('button', { name: '更多' }).tap()
  await top(page).getByText('暂存', { exact: true }).tap()
  await expect(page.getByText('暂存成功')).toBeVisible()
  const parked = await top(page).locator('.due').textContent()

  await openPage(page, NEW_BILL)
  await top(page).getByText('新建', { exact: true }).tap()
  await top(page).getByRole('button', { name: '更多' }).tap()
  await top(page).getByText('调入', { exact: true }).tap()
  await top(page).getByText('草稿', { exact: true }).tap()
  await top(page).locator('.biz-draft-select .row').first().tap()
  await top(page).getByText('已选: 阳光超市').tap()
  await expect(top(page).locator('.cart-bar .count')).toHaveText('1')
  await goToHeader(page)
  await expect(top(page).locator('.due')).toHaveText(parked!.trim())
  const sent = page.waitForRequest('**/bill/sale/save*')
  await save(page)
  const { id, shippers } = (await sent).postDataJSON()
  expect(shippers).toMatchObject([{ billId: id, shipperName: '周强' }])
})

test('goods that come back need a reason', async ({ page }) => {
  await page.route('**/sys/global/params/detail*', async (route) => {
    const answer = await (await route.fetch()).json()
    answer.result.busiSetup.saleReturnReason = ''
    await route.fulfill({ json: answer })
  })
  await logIn(page)
  await openPage(page, NEW_BILL)
  await chooseCustomer(page, '阳光超市')
  await enterGoods(page, 2, '-2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')

  await expect(top(page).getByText('请完善以下商品退货原因')).toBeVisible()
  const reasons = top(page).locator('.line-notes')
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(page.getByText('请完善商品退货原因')).toBeVisible()
  await top(page).getByText('批量选择退货原因').tap()
  await top(page).getByText('滞销', { exact: true }).tap()
  await reasons.first().getByText('滞销').tap()
  await top(page).locator('.pub-selector').getByText('临期', { exact: true }).tap()
  await top(page).getByText('确定', { exact: true }).tap()

  await expect(top(page).getByText('已选商品')).toBeVisible()
  await expect(reasons.nth(0)).toContainText('临期')
  await expect(reasons.nth(1)).toContainText('滞销')
  await tapFoot(page, '去下单')
  await expect(top(page).locator('.due')).toContainText('￥-')
})

test('the strip of brands is switched off while the goods wait behind their settings', async ({ page }) => {
  await logIn(page)
  await openPage(page, NEW_BILL)
  await chooseCustomer(page, '阳光超市')
  const brands = top(page).locator('.biz-brand-flat-select')
  await expect(brands).toContainText('清泉')
  await top(page).getByLabel('更多').tap()
  await top(page).getByText('设置', { exact: true }).tap()
  await top(page).locator('.pub-filter-item', { hasText: '固定商品品牌在顶部' }).locator('uni-switch').tap()
  await pressBack(page)
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await expect(brands).toHaveCount(0)
  await settled(page)
})
