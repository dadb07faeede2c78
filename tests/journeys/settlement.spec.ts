import type { Page, Request } from '@playwright/test'
import type { PaymentLine } from '@/api/bill'
import { mapValues, round } from 'es-toolkit'
import { expect, logIn, openPage, pathOf, pressBack, restart, test, top } from '../support/app'
import { companyFigures } from '../support/day/books'
import { figureAfter } from '../support/figures'
import { searchList } from '../support/lists'
import { payCash } from '../support/paying'
import { ALL_SALES, key, keyIn, openSale, sell, tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'

const card = (page: Page) => top(page).locator('.settlement-card')
const popup = (page: Page) => top(page).locator('.pub-popup').filter({ visible: true })

test('cash for all of a new bill takes five taps', async ({ page }) => {
  await logIn(page)
  const due = await sell(page)
  await top(page).getByText('入现金账户').tap()
  await top(page).getByText('总部现金').tap()
  await top(page).getByText('全', { exact: true }).tap()
  await key(page, '确定').tap()
  await popup(page).getByText('确定').tap()

  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(card(page)).toContainText(`总部现金 ${due}`)
  await expect(card(page)).toContainText('挂账金额 ￥0')
  // The paid bill has left no draft that could be sold a second time.
  await openPage(page, 'pages/sale/list/list?add=true')
  await expect(top(page).getByText('客户名称/客户编号/联系电话')).toBeVisible()
})

test('a payment that didn\'t get through is gone when another way is chosen', async ({ page }) => {
  await logIn(page)
  await sell(page)
  const save = '**/bill/sale/save?*'
  await page.route(save, route => route.abort())
  await top(page).getByText('业务员代收').tap()
  await keyIn(page, '3')
  await popup(page).getByText('确定').tap()
  await top(page).getByText('知道了').tap()
  await page.unroute(save)

  await popup(page).getByLabel('关闭').tap()
  await tapFoot(page, '确定')
  const question = top(page).locator('.pub-modal')
  await expect(question).toContainText('将全部挂账')
  const saving = page.waitForRequest(save)
  await question.getByText('确定').tap()
  const { billPayment, receivableAmount } = (await saving as Request).postDataJSON() as { billPayment: PaymentLine[], receivableAmount: number }
  expect(billPayment).toEqual([{ paymentType: 2, paymentAmount: receivableAmount, accountingPeriodDays: 30 }])
})

test('an approved bill is paid in one more way, and only that is saved', async ({ page }) => {
  await logIn(page)
  await openSale(page, '审核后付了一半')
  await expect(card(page)).toContainText('挂账金额 ￥68')
  await card(page).getByText('去结算').tap()
  await top(page).getByText('请选择业务员').tap()
  await top(page).getByText('李晓明', { exact: true }).tap()
  await top(page).locator('.combined-form').getByRole('textbox').last().tap()
  await keyIn(page, '70')
  await tapFoot(page, '保存结算')
  await expect(top(page).getByText('结算金额不能大于应收金额')).toBeVisible()

  await typeOver(top(page).locator('.combined-form').getByRole('textbox').last(), '60')
  const warning = { success: false, code: '500', message: '', result: [{ handleTitle: '账期', handleMsg: '客户有逾期欠款', isBlockEx: false }] }
  await page.route('**/payment/save?*', route => route.fulfill({ json: warning }), { times: 1 })
  await tapFoot(page, '保存结算')
  await top(page).getByText('仍然执行').tap()
  await expect(card(page)).toContainText('李晓明代收 ￥60')
  await expect(card(page)).toContainText('挂账金额 ￥8')
  await restart(page, pathOf(page))
  await expect(card(page)).toContainText('挂账金额 ￥8')
})

test('who has changed only how long a customer may owe is asked before he leaves', async ({ page }) => {
  await logIn(page)
  await openSale(page, '审核后付了一半')
  await card(page).getByText('去结算').tap()
  await typeOver(top(page).locator('.settlement-head').getByRole('textbox').last(), '45')
  await pressBack(page)
  await expect(top(page).getByText('内容尚未保存，是否离开？')).toBeVisible()
})

test('what is owed to the customer pays a part, and the rest goes on account', async ({ page }) => {
  await logIn(page)
  const due = Number((await sell(page, '好邻居便利店')).replace('￥', ''))
  await top(page).getByText('组合结算').tap()
  const form = top(page).locator('.combined-form')
  await form.getByText('自动分配').tap()
  await popup(page).getByText('按业务日期顺序').tap()
  await key(page, '5').tap()
  expect(await top(page).evaluate(() => scrollY), 'the page behind stays where it is').toBe(0)
  await key(page, '确定').tap()
  await tapFoot(page, '确定')
  await expect(form).toContainText('已选金额：￥5')
  await tapFoot(page, '确定')
  await expect(card(page)).toContainText('市场费用抵货款 ￥5')
  await expect(card(page)).toContainText(`挂账金额 ￥${Number((due - 5).toFixed(2))}`)
})

test('a bill takes effect once the customer has paid online', async ({ page }) => {
  await page.route('**/sys/global/params/detail*', async (route) => {
    const answer = await (await route.fetch()).json()
    Object.assign(answer.result.busiSetup, { isOpenOnlinePayment: true, allowSettleSaleEffect: true })
    await route.fulfill({ json: answer })
  })
  await logIn(page, '周志强')
  await openPage(page, 'pages/sale/list/list')
  await top(page).getByText('圭塘饭馆', { exact: true }).first().tap()
  await tapFoot(page, '生效')
  const saving = page.waitForResponse('**/payment/save?*')
  await tapFoot(page, '确定')
  await expect(popup(page)).toContainText('扫二维码付款')

  // The customer scans the code. On the page that it opens, he begins the payment, and confirms it.
  const { result: { billPayment: [{ id: paymentId, billId }] } } = await (await saving).json()
  const { 'x-tenant-id': tenantId } = (await saving).request().headers()
  for (const seen of ['0', '1'])
    await page.request.post('/mbiz/payment', { params: { tenantId, billId, paymentId }, form: { seen } })
  await popup(page).getByLabel('关闭').tap()
  await expect(top(page).locator('.combined-form')).toContainText('已支付')
  await tapFoot(page, '确定')
  await expect(top(page).getByText('销售回执', { exact: true })).toBeVisible()
  await expect(card(page)).toContainText('已支付')
})

/** Pays a part of the only bill that these words find, which puts it into effect. Returns the bill's total. */
async function settleListed(page: Page, list: string, words: string, paid: number): Promise<number> {
  await openPage(page, `pages/${list}`)
  await searchList(page, words)
  const bill = top(page).locator('.swipe-rows .card')
  await expect(bill).toContainText('已保存')
  await swipeLeft(page, bill)
  await top(page).getByText('结算生效').tap()
  await payCash(page, String(paid))
  await tapFoot(page, '确定')
  await expect(bill).toContainText('部分结算')
  return figureAfter(bill, /(?=¥)/)
}

test('a sale and a purchase take effect from their lists, and the books have what was paid and what is owed', async ({ page }) => {
  await logIn(page, '周志强')
  const before = await companyFigures(page)
  const sold = await settleListed(page, ALL_SALES, '买二送一', 100)
  const bought = await settleListed(page, 'purchase/list/index', '整车到货', 9000)
  const after = await companyFigures(page)
  expect(mapValues(after, (figure, name) => round(figure - before[name], 2))).toMatchObject({
    sales: sold,
    funds: 100 - 9000,
    owedToUs: round(sold - 100, 2),
    owedByUs: round(bought - 9000, 2),
  })
})
