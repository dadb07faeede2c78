import type { Page } from '@playwright/test'
import { expect, logIn, pressBack, restart, test, text, top } from '../support/app'
import { searchList } from '../support/lists'
import { chooseCustomer, chooseOrder, openImports } from '../support/order'
import { key, keyIn, tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'

const NEW_ORDER = 'pages/saleOrder/list/list?add=true'
const NEW_SALE = 'pages/sale/list/list?add=true'

const offer = (page: Page, name: string) => top(page).locator('.offer-row').filter({ hasText: name })

async function importOrder(page: Page, words: string) {
  await restart(page, NEW_SALE)
  await chooseOrder(page, words)
}

async function findOrder(page: Page, words: string) {
  await restart(page, 'pages/saleOrder/list/list')
  await expect(top(page).getByText(/^DD/).first()).toBeVisible()
  await searchList(page, words)
  return top(page).locator('.swipe-rows .card')
}

/** From the chosen goods to a sale that is in effect. */
async function sellChosen(page: Page) {
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expect(text(page, '销售单详情')).toBeVisible()
  await tapFoot(page, '审核')
  await expect(text(page, '取消审核')).toBeVisible()
  await tapFoot(page, '生效')
  await expect(text(page, '保存回执')).toBeVisible()
}

test('an order with a set price and a gift is shipped in two halves, at its prices, and completes itself', async ({ page }) => {
  test.slow()
  await logIn(page)
  await restart(page, NEW_ORDER)
  await chooseCustomer(page, '湘春路面馆')
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await top(page).locator('.goods-row').getByText('山涧纯净水').tap()

  const rows = top(page).locator('.line-row')
  const cell = (row: number, label: string) => rows.nth(row).locator('.line-cell').filter({ has: page.getByText(label, { exact: true }) })
  await typeOver(cell(0, '数量').getByRole('textbox'), '4')
  await expect(text(page, '价格选择')).toBeHidden()
  await text(page, '指定活动价').tap()
  await typeOver(cell(0, '单价').getByRole('textbox'), '18')
  await rows.first().getByRole('radiogroup', { name: '锁库' }).getByText('是').tap()
  await text(page, '添加').tap()
  await key(page, '确定').tap()
  await rows.nth(1).getByRole('radiogroup', { name: '赠品' }).getByText('是').tap()
  await expect(cell(1, '销售金额')).toContainText('￥0')
  await tapFoot(page, '加入已选商品')
  await tapFoot(page, '选好了')
  await expect(top(page).locator('.sum')).toContainText('72.00')
  await tapFoot(page, '去下单')

  await tapFoot(page, '生效')
  await expect(text(page, '请选择预售主题')).toBeVisible()
  await top(page).locator('.form-row').filter({ hasText: '预售主题' }).tap()
  await text(page, '年货节').tap()
  await expect(top(page).locator('.form-row').filter({ hasText: '销售金额' })).toContainText('￥72')
  await tapFoot(page, '生效')
  await expect(text(page, '销售订单详情')).toBeVisible()
  await expect(top(page).locator('.amount-card')).toContainText('￥72')
  const billNo = (await top(page).getByText(/^DD\d+/).textContent())!.trim()
  await top(page).locator('.goods-list-item').first().tap()
  await expect(top(page).locator('.line-cell').filter({ hasText: '销售取价' })).toContainText('指定活动价')

  await importOrder(page, billNo)
  const paid = top(page).locator('.offer-row').first()
  await paid.locator('.unit').tap()
  await top(page).locator('.pub-popup').getByText('瓶', { exact: true }).tap()
  await typeOver(paid.getByRole('textbox'), '97')
  await expect(page.getByText('数量不能超过可发货数量')).toBeVisible()
  await expect(paid.getByRole('textbox')).toHaveText('96')
  await typeOver(paid.getByRole('textbox'), '48')
  await expect(paid).toContainText(/￥\s*0\s*\.75\/瓶/)
  await tapFoot(page, '确定')
  await expect(top(page).locator('.sum')).toContainText('36.00')
  await sellChosen(page)
  await expect(await findOrder(page, billNo)).toContainText(/未完结.*50%/s)

  await importOrder(page, billNo)
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.sum')).toContainText('36.00')
  await sellChosen(page)
  await expect(await findOrder(page, billNo)).toContainText(/自动完结.*100%/s)
})

test('an order and a sale in progress are each offered again after a restart', async ({ page }) => {
  await logIn(page)
  const begun = [[NEW_ORDER, '销售订单', '3'], [NEW_SALE, '销售单', '7']]
  for (const [address, , quantity] of begun) {
    await restart(page, address)
    await text(page, '阳光超市').tap()
    await typeOver(top(page).locator('.goods-row').getByRole('textbox').first(), quantity)
    await tapFoot(page, '选好了')
    await expect(text(page, '已选商品')).toBeVisible()
  }
  for (const [address, name, quantity] of begun) {
    await restart(page, address)
    await expect(top(page).getByText(`您当前有尚未保存的${name}，是否继续编辑？`)).toBeVisible()
    await text(page, '继续').tap()
    await tapFoot(page, '选好了')
    await expect(top(page).locator('.goods-list-item .quantity')).toHaveText(new RegExp(`^\\s*\\W?${quantity}`))
  }
})

test('a chain\'s order is billed to its store, also when the network has failed in between', async ({ page }) => {
  await logIn(page)
  await importOrder(page, '连锁统一采购')
  await page.route('**/customer/getone*', route => route.abort())
  await text(page, '大学城超市二店').tap()
  await text(page, '知道了').tap()
  await typeOver(top(page).locator('.offer-row').first().getByRole('textbox'), '2')
  await tapFoot(page, '确定')
  await text(page, '知道了').tap()
  await expect(text(page, '已选：(1)')).toBeVisible()

  await page.unroute('**/customer/getone*')
  await tapFoot(page, '确定')
  await expect(top(page).locator('.chosen-row')).toHaveCount(1)
  await tapFoot(page, '去下单')
  await expect(top(page).locator('.form-row').first()).toContainText('大学城超市二店')
  // The goods go to this store, not to the one that has ordered them.
  await expect(top(page).locator('.form-row').filter({ hasText: '地址' })).toContainText('韶山路449号')
})

test('earmarked money buys the goods of its brands', async ({ page }) => {
  await logIn(page)
  await importOrder(page, '清泉专项款')
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await expect(top(page).locator('.biz-brand-flat-select')).toContainText('山涧')
  await expect(top(page).locator('.biz-brand-flat-select')).not.toContainText('橙心')
  await typeOver(top(page).locator('.goods-row').getByRole('textbox').first(), '2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(top(page).locator('.form-row').filter({ hasText: '订单类型' })).toContainText('专款专用')
})

test('a display task takes the place of typed goods, and all tasks go, only when the user says so', async ({ page }) => {
  await logIn(page)
  await restart(page, NEW_SALE)
  await chooseCustomer(page, '阳光超市')
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '3')
  await pressBack(page)
  await openImports(page, '定期发放陈列费-货陈')
  await top(page).locator('.task').first().tap()
  await expect(text(page, '原选定商品会被覆盖，是否继续？')).toBeVisible()
  await text(page, '取消').tap()
  await expect(top(page).locator('.task').first()).toBeVisible()
  await top(page).getByRole('button', { name: '清空任务' }).tap()
  await expect(text(page, '确定清空所有任务吗？')).toBeVisible()
  await text(page, '取消').tap()
  await expect(top(page).locator('.task').first()).toBeVisible()
})

test('a display task and an agreement become sales', async ({ page }) => {
  await logIn(page)
  await restart(page, NEW_SALE)
  await openImports(page, '定期发放陈列费-货陈')
  await expect(top(page).locator('.task')).toHaveCount(15)
  await top(page).locator('.task').filter({ hasText: '学府食堂' }).first().tap()
  await expect(top(page).locator('.chosen-row')).toContainText(/老灶酱油.*陈列/s)

  await restart(page, 'pages/sale/components/market-sign-select/market-sign-select')
  await expect(top(page).locator('.source-card').filter({ hasText: '冰河谷' })).toBeVisible()
  await top(page).locator('.source-card').filter({ hasText: '冰河谷' }).tap()
  await expect(top(page).getByText('原选定商品会被覆盖')).toBeVisible()
  await text(page, '确定').tap()
  await offer(page, '冰河谷啤酒').getByRole('checkbox').tap()
  await expect(offer(page, '冰河谷啤酒').locator('.offer-fields')).toContainText(/40.*瓶/s)
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  await expect(top(page).locator('.form-row').first()).toContainText('江边烧烤')
  await expect(text(page, '市场活动协议编号')).toBeVisible()
})

test('a copy goes to another customer with its gift and lock, takes effect, and is completed by hand', async ({ page }) => {
  await logIn(page)
  await (await findOrder(page, '活动价、赠品和锁库')).tap()
  await expect(text(page, '手动完结').last()).toBeVisible()
  await top(page).getByRole('button', { name: '更多' }).tap()
  await text(page, '复制').tap()
  await top(page).locator('.form-row').filter({ hasText: '四方坪超市' }).tap()
  await chooseCustomer(page, '浏阳河酒家')
  await text(page, '确定').tap()
  await expect(top(page).locator('.form-row').first()).toContainText('浏阳河酒家')
  await expect(top(page).locator('.goods-list-item .tags')).toHaveText(['锁', '赠'])
  const amount = (await top(page).locator('.amount-card').textContent())!
  await tapFoot(page, '生效')
  await expect(text(page, '销售订单详情')).toBeVisible()
  await expect(top(page).locator('.amount-card')).toHaveText(amount)
  await tapFoot(page, '手动完结')
  await expect(text(page, '取消完结')).toBeVisible()

  const row = (await findOrder(page, '浏阳河酒家')).first()
  await expect(row).toContainText('手动完结')
  await swipeLeft(page, row)
  await text(page, '取消完结').tap()
  await expect(row).toContainText('未完结')
})
