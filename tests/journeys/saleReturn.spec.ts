import type { Page } from '@playwright/test'
import { acceptDate, backArrow, expect, logIn, openPage, pressBack, restart, stored, test, top } from '../support/app'
import { key, keyIn, openSale as openSaved, pressKeys, sell, tapFoot } from '../support/sale'

const NEW_RETURN = 'pages/sale/list/list?add=true&billCatId=6'

const tap = (page: Page, text: string) => top(page).getByText(text, { exact: true }).tap()

/** From the customer page to the lines of the sale with those remarks. */
async function openSale(page: Page, remarks: string) {
  await openPage(page, NEW_RETURN)
  await expect(top(page).getByText('选择客户')).toBeVisible()
  await top(page).getByRole('button', { name: '更多' }).tap()
  await tap(page, '调入')
  await tap(page, '销售单')
  await expect(top(page).getByText('下一步')).toBeVisible()
  await top(page).locator('.pub-search input').fill(remarks)
  await top(page).locator('.pub-search input').press('Enter')
  await expect(top(page).locator('.source-card')).toHaveCount(1)
  await top(page).locator('.source-card').tap()
  await expect(top(page).locator('.source-card')).toBeChecked()
  await tap(page, '下一步')
  await expect(top(page).locator('.offer-row').first()).toBeVisible()
}

test.beforeEach(({ page }) => logIn(page))

test('dated goods come back by hand, and are paid out in cash', async ({ page }) => {
  await openPage(page, NEW_RETURN)
  await tap(page, '阳光超市')
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await top(page).locator('.pub-search input').fill('晨露纯牛奶')
  await expect(top(page).locator('.goods-row')).toHaveCount(1)
  await expect(top(page).getByText('赠送')).toHaveCount(0)
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '7')
  await tap(page, '选好了')
  await tap(page, '去下单')

  await tap(page, '去录入')
  await expect(top(page).getByText('销售退货金额')).toBeVisible()
  await expect(top(page).getByText('先进先出')).toHaveCount(0)
  await top(page).getByRole('button', { name: '批次', exact: true }).tap()
  await tap(page, '请选择')
  await acceptDate(page)
  await top(page).getByRole('textbox').last().tap()
  await keyIn(page, '7')
  await top(page).locator('.pub-suspend').getByText('确定', { exact: true }).tap()
  await tap(page, '保存')
  await tap(page, '去下单')

  await expect(top(page).getByText('销售退货单信息')).toBeVisible()
  const due = (await top(page).locator('.due').textContent())!.trim()
  await tap(page, '保存并结算')
  await tap(page, '现金账户支出')
  await tap(page, '总部现金')
  await tap(page, '全')
  await key(page, '确定').tap()
  const sent = page.waitForRequest('**/bill/sale/return/save*')
  await top(page).locator('.pub-popup').getByText('确定').tap()

  await expect(top(page).getByText('销售退货单详情')).toBeVisible()
  expect((await sent).postDataJSON()).toMatchObject({
    billDetail: [{ quantity: 7, returnReason: '临期', billManufactureDate: [{ quantity: 7 }] }],
    billPayment: [{ paymentType: 0, paymentAmount: Number(due.slice(1)) }],
  })
  await expect(top(page).locator('.pub-collapse-card').filter({ hasText: '退货合计' })).toContainText(due)

  await top(page).locator('.goods-list-item').tap()
  // The batches of a return are read from the address for sales: returns have none of their own.
  const asked = page.waitForRequest('**/bill/sale/query/batch/byid*')
  await tap(page, '批次')
  await asked
  await expect(top(page).locator('.batch')).toContainText('7')
})

test('a whole sale is taken back, once though the answer got lost, and leaves no draft behind', async ({ page }) => {
  await openSale(page, '带赠品，可整单退')
  await tap(page, '全选')
  await tap(page, '确定')
  await expect(top(page).locator('.chosen-row')).toHaveCount(3)
  await tap(page, '去下单')

  const saved: string[] = []
  await page.route('**/bill/sale/return/save*', async (route) => {
    saved.push((await (await route.fetch()).json()).result.id)
    await route.abort()
  }, { times: 1 })
  await tap(page, '保存')
  await expect(top(page).getByText('销售退货单详情')).toBeVisible()
  expect(saved).toHaveLength(1)
  await expect(page).toHaveURL(new RegExp(`billId=${saved[0]}`))
  const due = await top(page).locator('.sums-card .amount').textContent()

  await tapFoot(page, '修改')
  await expect(top(page).getByText('销售退货单修改')).toBeVisible()
  await expect(top(page).locator('.sums-card .amount')).toHaveText(due!)
  await top(page).getByText('银丝挂面').tap()
  await expect(top(page).getByText('已发货数量：5把')).toBeVisible()
  for (const title of ['商品详情', '销售退货单修改', '销售退货单详情']) {
    await expect(top(page).getByText(title)).toBeVisible()
    await pressBack(page)
  }
  await expect(page).not.toHaveURL(/sale\/return/)
  expect(await stored(page, '_sale_return_add_')).toBeUndefined()
})

test('no more comes back than is left, and backing out undoes the import', async ({ page }) => {
  await openSale(page, '已退过一部分')
  const tea = top(page).locator('.offer-row').filter({ hasText: '竹影绿茶' })
  await expect(tea).toContainText('可退货：6瓶')
  await tea.getByRole('textbox').tap()
  await pressKeys(page, '67')
  await expect(page.getByText('数量不能超过可退货数量')).toBeVisible()
  await expect(tea.getByRole('textbox')).toHaveText('6')
  await key(page, '确定').tap()
  await top(page).locator('.pub-suspend').getByText('确定', { exact: true }).tap()
  await expect(top(page).locator('.chosen-row')).toContainText('6瓶')

  for (const text of ['去下单', '全选', '下一步']) {
    await expect(top(page).getByText(text)).toBeVisible()
    await pressBack(page)
  }
  await expect(top(page).getByText('调入类型')).toBeVisible()
  expect(await stored(page, '_sale_return_add_')).not.toMatch(/竹影绿茶|四方坪/)
})

test('goods that were added by hand stay when more of the sale comes back', async ({ page }) => {
  await openSale(page, '带赠品，可整单退')
  await top(page).locator('.offer-row .info').first().tap()
  await tapFoot(page, '确定')
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await top(page).locator('.pub-search input').fill('盐滩食用盐')
  await expect(top(page).locator('.goods-row')).toHaveCount(1)
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '3')
  await tapFoot(page, '选好了')
  await expect(top(page).locator('.chosen-row')).toHaveCount(2)
  await pressBack(page)
  await top(page).locator('.offer-row .info').last().tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.chosen-row')).toHaveCount(3)
  await expect(top(page).locator('.chosen-row').last()).toContainText(/盐滩食用盐.*3袋/)
})

/** Returns to which more goods are added, and the button that is tapped after that. */
const GROWING: [name: string, open: (page: Page) => Promise<void>, button: string][] = [
  ['a saved return', page => openSaved(page, '上门取货的费用比货还多'), '保存'],
  ['a new return against a sale', async (page) => {
    await openSale(page, '带赠品，可整单退')
    await top(page).locator('.offer-row .info').first().tap()
    await tapFoot(page, '确定')
  }, '去下单'],
]

for (const [name, open, button] of GROWING) {
  test(`${name} doesn't go on without the goods that were chosen for it and left behind`, async ({ page }) => {
    await open(page)
    const lines = top(page).locator('.line-row, .chosen-row')
    await expect(lines.first()).toBeVisible()
    const before = await lines.count()
    await top(page).getByRole('button', { name: '添加商品' }).tap()
    await top(page).locator('.goods-row').getByRole('textbox').first().tap()
    await keyIn(page, '4')
    await backArrow(page).tap()
    await tapFoot(page, button)
    await tap(page, '去加入')
    await tapFoot(page, '选好了')
    await expect(lines).toHaveCount(before + 1)
  })
}

test('dated goods that are added to a saved return are asked for their date', async ({ page }) => {
  await openSaved(page, '上门取货的费用比货还多')
  await expect(top(page).getByText('销售退货单修改')).toBeVisible()
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await top(page).locator('.pub-search input').fill('晨露纯牛奶')
  await expect(top(page).locator('.goods-row')).toHaveCount(1)
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '3')
  await tapFoot(page, '选好了')
  await tapFoot(page, '保存')
  await tap(page, '去录入')
  await expect(top(page).getByText('请录入批次')).toBeHidden()
  await tapFoot(page, '保存')
  await expect(top(page).getByText('请录入批次').first()).toBeVisible()
})

test('a sale and a return in progress are both offered again after the end of the app', async ({ page }) => {
  await sell(page)
  await openPage(page, NEW_RETURN)
  await tap(page, '阳光超市')
  for (const row of [0, 1]) {
    await top(page).locator('.goods-row').nth(row).getByRole('textbox').first().tap()
    await pressKeys(page, '3')
  }
  await key(page, '确定').tap()
  await expect.poll(() => stored(page, '_sale_return_add_')).toContain('4L')

  for (const [address, question, count] of [['pages/sale/list/list?add=true', '尚未保存的销售单', '1'], [NEW_RETURN, '尚未保存的销售退货单', '2']]) {
    await restart(page, address)
    await expect(top(page).getByText(question)).toBeVisible()
    await tap(page, '继续')
    await expect(top(page).locator('.cart-bar .count')).toHaveText(count)
  }
})

test('an offered line shows its price in the unit that is chosen for it', async ({ page }) => {
  await openSale(page, '带赠品，可整单退')
  const row = top(page).locator('.offer-row').filter({ hasText: '麓下啤酒' }).first()
  await expect(row.locator('.price')).toContainText('/箱')
  await row.locator('.unit').tap()
  await top(page).locator('.pub-popup--open').getByText('罐', { exact: true }).tap()
  await expect(row.locator('.unit')).toContainText('罐')
  await expect(row.locator('.price')).toContainText('/罐')
})
