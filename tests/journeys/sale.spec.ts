import type { Locator, Page, Route } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { expect, logIn, openPage, pressBack, restart, settled, test, text, top } from '../support/app'
import { figureAfter } from '../support/figures'
import { typeNumber } from '../support/records'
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

async function goodsRow(page: Page, number: number): Promise<Locator> {
  const row = top(page).locator('.goods-row').filter({ has: page.locator('.number').getByText(String(number), { exact: true }) })
  // Rows further down are drawn as the thumb comes near.
  await row.scrollIntoViewIfNeeded()
  return row
}

/** Types a quantity into the first field of so many goods. Those that come in flavours have none. */
async function enterGoods(page: Page, count: number, quantity = '2') {
  for (let number = 1, entered = 0; entered < count; number++) {
    const row = await goodsRow(page, number)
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

/** Tells what is sent. */
async function save(page: Page) {
  const sent = page.waitForRequest('**/bill/sale/save*')
  await tapFoot(page, '保存')
  return (await sent).postDataJSON()
}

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
  const { billDetail } = await save(page)

  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(top(page).getByText('已保存')).toBeVisible()
  expect(billDetail).toHaveLength(10)
  await expect(top(page).locator('.pub-collapse-card').filter({ hasText: '应收合计' })).toContainText(due!.trim())
  expect(taps).toBeLessThanOrEqual(27)
  expect(requests.length, requests.join('\n')).toBeLessThanOrEqual(16)

  // The saved bill is no longer in progress, so a new one begins without a question.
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
  const { id, shippers } = await save(page)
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

/** The buttons on both sides of a quantity. */
const minus = (field: Locator) => field.locator('.step').first().tap()
const plus = (field: Locator) => field.locator('.step').last().tap()

test('a salesman finds goods by category and by brand, with and without the catalogue, and sells them from another warehouse', async ({ page }) => {
  await logIn(page)
  await openPage(page, NEW_BILL)
  await chooseCustomer(page, '阳光超市')
  const goods = top(page).locator('.goods-row .name')
  const brands = top(page).locator('.biz-brand-flat-select')
  await expect(brands).toContainText('清泉')
  await text(page, '粮油调味').tap()
  await text(page, '调味品').tap()
  await expect(goods).toHaveText(['老灶酱油', '醋坛陈醋', '盐滩食用盐'])
  await brands.getByText('醋坛').tap()
  await expect(goods).toHaveText(['醋坛陈醋'])

  const [, boxes, gifts] = await top(page).locator('.goods-row .quantity').all()
  await boxes.getByRole('textbox').tap()
  await pressKeys(page, '1')
  await plus(boxes)
  await pressKeys(page, '0')
  await expect(boxes).toHaveText('20')
  await gifts.getByRole('textbox').tap()
  await plus(gifts)
  await minus(gifts)
  await minus(gifts)
  await pressKeys(page, '6')
  await expect(gifts).toHaveText('6')
  await key(page, '确定').tap()
  await text(page, '商品分类').tap()
  await expect(goods.first()).toHaveText('清泉天然水')

  await top(page).getByLabel('更多').tap()
  await text(page, '设置').tap()
  for (const setting of ['固定商品分类在左侧', '固定商品品牌在顶部'])
    await top(page).locator('.pub-filter-item', { hasText: setting }).locator('uni-switch').tap()
  await pressBack(page)
  await text(page, '品牌').tap()
  await expect(brands).toHaveCount(0)
  await text(page, '渔歌').tap()
  await expect(goods).toHaveText(['渔歌酱香白酒'])
  await text(page, '品牌').tap()

  const stock = top(page).locator('.goods-row .stock')
  await expect(stock).toHaveText('余：3瓶')
  await top(page).getByLabel('更多').tap()
  await text(page, '切换仓库').tap()
  await text(page, '城东仓').tap()
  await expect(stock).toHaveText('余：0瓶')
  await text(page, '品牌').tap()
  await text(page, '清空').tap()
  await expect(goods.first()).toHaveText('清泉天然水')
  await text(page, '品牌').tap()

  await goToHeader(page)
  const warehouseId = idOf('warehouse', '东桥食品批发', '城东仓')
  expect(await save(page)).toMatchObject({
    warehouseId,
    receivableAmount: 1072.55,
    billDetail: [
      { warehouseId, unitName: '箱', unitQuantity: 20, unitPrice: 53.6275, saleAmount: 1072.55 },
      { warehouseId, unitName: '瓶', unitQuantity: 6, saleAmount: 0 },
    ],
  })
  await expect(top(page).getByText('销售单详情')).toBeVisible()
})

test('a bill of two dozen lines loses some and then all, and has only what is sold in their place', async ({ page }) => {
  await logIn(page)
  await openPage(page, NEW_BILL)
  await chooseCustomer(page, '阳光超市')
  for (let number = 1; number <= 8; number++) {
    const row = await goodsRow(page, number)
    for (const field of await row.locator('.quantity').all())
      await plus(field)
  }
  await tapFoot(page, '选好了')
  const sum = () => figureAfter(top(page), /合计:/)
  const before = await sum()

  await text(page, '管理').tap()
  for (const amount of ['￥145.24', '￥49.15'])
    await top(page).locator('.chosen-row', { hasText: amount }).getByRole('checkbox').tap()
  await tapFoot(page, '删除')
  await expect(text(page, '您确定要删除所选择的商品吗？')).toBeVisible()
  await text(page, '确定').tap()
  await text(page, '完成').tap()
  await expect.poll(sum).toBeCloseTo(before - 145.24 - 49.15)

  await text(page, '管理').tap()
  await text(page, '全选').tap()
  await expect(text(page, '已选择23项')).toBeVisible()
  await tapFoot(page, '删除')
  await expect(text(page, '您确定要删除所有商品吗？')).toBeVisible()
  await text(page, '确定').tap()
  await text(page, '添加商品').tap()

  const tea = await goodsRow(page, 7)
  await plus(tea.locator('.quantity').nth(1))
  await tapFoot(page, '选好了')
  await text(page, '竹影绿茶').tap()
  const cell = (label: string) => top(page).locator('.line-cell', { hasText: label })
  await text(page, '价格选择').tap()
  await text(page, '团购价: 33.52').tap()
  await expect(cell('销售金额')).toContainText('￥31.84')
  await cell('辅助数量').getByRole('button').tap()
  await pressKeys(page, '2')
  await typeNumber(top(page).locator('.unit-quantities .unit', { hasText: '瓶' }), '3')
  await expect(cell('辅助数量')).toContainText('2箱3瓶')
  await expect(cell('销售金额')).toContainText('￥70.06')
  await tapFoot(page, '保存')
  await tapFoot(page, '去下单')
  expect(await save(page)).toMatchObject({
    receivableAmount: 70.06,
    billDetail: [{ quantity: 33, unitQuantity: 2.2, originalPrice: 33.52, discountRate: 95, saleAmount: 70.06 }],
  })
  await expect(top(page).getByText('销售单详情')).toBeVisible()
})
