import { backArrow, expect, loseRequest, pathOf, restart, test, top } from '../support/app'
import { keyIn, tapFoot, typeOver } from '../support/sale'
import { bills, lines, openBill, press, watchSaves } from '../support/savedSale'

test('a saved bill is corrected, approved and put into effect by thumb', async ({ page }) => {
  await openBill(page, '买二送一')
  await lines(page).filter({ hasText: '竹影绿茶' }).tap()
  await typeOver(top(page).getByRole('textbox').first(), '7')
  await tapFoot(page, '保存')
  await expect(lines(page).filter({ hasText: '竹影绿茶' })).toContainText('7瓶')
  const due = await top(page).locator('.sums-card .amount').textContent()

  await tapFoot(page, '保存')
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(top(page).locator('.sums-card .amount')).toHaveText(due!)
  await tapFoot(page, '审核')
  await tapFoot(page, '取消审核')
  await press(page, '取消')
  await tapFoot(page, '生效')
  await expect(top(page).getByText('保存回执')).toBeVisible()
  await expect(lines(page).filter({ hasText: '竹影绿茶' })).toContainText('7瓶')
})

test('another customer gets the bill with his prices and all of it on his account, or not at all', async ({ page }) => {
  const saved = watchSaves(page)
  await openBill(page, '现金、转账、代收、预收款和市场费用都有')
  const customer = top(page).locator('.form-row').filter({ hasText: '客户' }).first()
  const chooseOther = async () => {
    await customer.tap()
    await top(page).getByText('阳光超市', { exact: true }).tap()
    await press(page, '确定')
  }

  await page.route('**/bill/sale/goods/auto/complete*', route => route.abort(), { times: 1 })
  await chooseOther()
  await press(page, '知道了')
  await expect(customer).toContainText('江边烧烤')

  await chooseOther()
  await expect(customer).toContainText('阳光超市')
  await tapFoot(page, '保存')
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  const [{ receivableAmount, billPayment }] = saved
  expect(receivableAmount).toBeGreaterThan(0)
  expect(billPayment).toEqual([expect.objectContaining({ paymentType: 2, paymentAmount: receivableAmount })])
})

test('goods that were left behind don\'t come onto the bill of another customer at the price of the first', async ({ page }) => {
  await openBill(page, '买二送一')
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '4')
  await backArrow(page).tap()
  const customer = top(page).locator('.form-row').filter({ hasText: '客户' }).first()
  await customer.tap()
  await press(page, '不加入')
  await press(page, '阳光超市')
  await press(page, '确定')
  await expect(customer).toContainText('阳光超市')
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
  await expect(top(page).locator('.cart-bar .count')).toBeHidden()
})

test('a copy becomes a bill of its own', async ({ page }) => {
  const saved = watchSaves(page)
  await openBill(page, '市场费用抵了一部分货款')
  const [source] = /billId=\d+/.exec(page.url())!
  await top(page).getByRole('button', { name: '更多' }).tap()
  await press(page, '复制')
  await expect(top(page).getByText('销售单新增')).toBeVisible()
  await tapFoot(page, '保存')
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  expect(page.url()).toContain(saved[0].id)
  expect(page.url()).not.toContain(source)
})

test('what was typed on a saved bill outlives a message about the network', async ({ page }) => {
  await openBill(page, '用了预收款')
  await top(page).locator('textarea').fill('HZ-0042')
  await page.route('**/bill/sale/receipt/save*', route => route.abort(), { times: 2 })
  await tapFoot(page, '保存回执')
  await press(page, '知道了')
  await expect(top(page).locator('textarea')).toHaveValue('HZ-0042')
  await tapFoot(page, '保存回执')
  await expect(page.getByText('保存成功')).toBeVisible()
  await restart(page, pathOf(page))
  await expect(top(page).locator('textarea')).toHaveValue('HZ-0042')
})

test('a bill takes effect at the time that stands on its page, also by way of its settlement', async ({ page }) => {
  await openBill(page, '审核后付了一半', '周志强')
  await press(page, '单据编号')
  await top(page).getByRole('button', { name: '清空业务日期', exact: true }).tap()
  await tapFoot(page, '生效')
  const payment = page.waitForRequest('**/bill/sale/payment/save*')
  await tapFoot(page, '确定')
  expect((await payment).postDataJSON()).toMatchObject({ businessTime: '', needUpdateBusinessTime: true })
  await expect(top(page).getByText('保存回执')).toBeVisible()
})

test('what is being edited outlives a cancelled payment, and a back press while it is saved', async ({ page }) => {
  await openBill(page, '线上支付中')
  await top(page).locator('textarea').fill('门口电话联系')
  await press(page, '取消支付')
  await press(page, '确定')
  await expect(top(page).getByText('未支付')).toBeVisible()

  let fail = () => {}
  await loseRequest(page, 'bill/sale/save')
  await page.route('**/bill/sale/save*', route => fail = () => route.abort(), { times: 1 })
  await tapFoot(page, '保存')
  await expect(page.getByText('保存中')).toBeVisible()
  await top(page).getByRole('button', { name: '返回' }).dispatchEvent('click')
  fail()
  await press(page, '知道了')
  await expect(top(page).locator('textarea')).toHaveValue('门口电话联系')
  await tapFoot(page, '保存')
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(top(page).getByText('门口电话联系')).toBeVisible()
})

test('who confirms the settlement of a saved bill as it was is asked nothing when he leaves', async ({ page }) => {
  await openBill(page, '现金、转账、代收、预收款和市场费用都有')
  await press(page, '去结算')
  await tapFoot(page, '确定')
  await expect(lines(page).first()).toBeVisible()
  await backArrow(page).tap()
  await expect(bills(page)).toHaveCount(1)
})

test('a customer is shown the code of a corrected bill once that is saved', async ({ page }) => {
  const saved = watchSaves(page)
  await openBill(page, '线上支付中')
  await top(page).locator('textarea').fill('线上支付中，已改')
  const code = top(page).locator('.payment-code').filter({ visible: true })
  await top(page).getByRole('button', { name: '付款码' }).tap()
  await expect(top(page).getByText('内容尚未保存，是否先保存？')).toBeVisible()
  await expect(code).toBeHidden()
  await press(page, '保存')
  await expect(code).toBeVisible()
  expect(saved).toMatchObject([{ remarks: '线上支付中，已改' }])
})

test('goods that come along with others follow their quantity', async ({ page }) => {
  const saved = watchSaves(page)
  await openBill(page, '买二送一')
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await top(page).locator('.pub-search input').fill('洞庭春浓香白酒')
  await expect(top(page).locator('.goods-row')).toHaveCount(1)
  await typeOver(top(page).locator('.goods-row').getByRole('textbox').first(), '12')
  await tapFoot(page, '选好了')
  await tapFoot(page, '保存')
  await expect(top(page).getByText('生成如下关联商品')).toBeVisible()
  await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').tap()
  await tapFoot(page, '修改')
  expect(saved.at(-1)!.billDetail.filter(({ associatedFlag }) => associatedFlag)).toMatchObject([{ unitQuantity: 2 }])

  await lines(page).filter({ hasText: '洞庭春浓香白酒' }).tap()
  await typeOver(top(page).getByRole('textbox').first(), '1')
  await tapFoot(page, '保存')
  await tapFoot(page, '保存')
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  expect(saved.at(-1)!.billDetail.filter(({ associatedFlag }) => associatedFlag)).toEqual([])
})
