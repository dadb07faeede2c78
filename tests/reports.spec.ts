import type { Page } from '@playwright/test'
import { awake, expect, logIn, openPage, pressBack, test, text, top } from './support/app'
import { debtFound, figureAfter, searchAccounts } from './support/figures'
import { row, unpaidBill } from './support/money'
import { payAllInCash } from './support/paying'
import { tapFoot, typeOver } from './support/sale'

const block = (page: Page, name: string) => top(page).getByRole('region', { name })
const TASK = '**/report/task/realtime*'

test('a row of the statistics leads to its lines, a line to its bill, and back', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/saleCount/index')
  // The sample data has other customers and amounts each day, so none is named here.
  const row = top(page).locator('.count-item').first()
  const ofGoods = (await row.textContent())!
  await text(page, '按客户').tap()
  await expect(row).not.toHaveText(ofGoods)
  await expect(row).toContainText(/销售金额\s*\d/)
  const [, amount] = /销售金额\s*([\d.]+)/.exec((await row.textContent())!)!
  await row.tap()
  await expect(top(page).getByRole('button', { name: '合计' })).toContainText(`销售金额：￥${amount}`)

  const billNo = top(page).getByText(/^XS\d+$/).first()
  const number = (await billNo.textContent())!.trim()
  await billNo.tap()
  await expect(text(page, '销售单详情')).toBeVisible()
  await expect(top(page)).toContainText(number)
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(text(page, '销售明细')).toBeVisible()
  await awake(page)
  await pressBack(page)
  await expect(row).toBeVisible()
})

test('what is collected from the account of a customer is owed no more, there and on the dashboard', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/dashboard/index')
  const owedByAll = await figureAfter(top(page), /应收账款余额/)

  await page.goto('/#/pages/report/customerAccounting/list/list')
  await searchAccounts(page, '黑石铺')
  const owed = await debtFound(page)
  await text(page, '黑石铺超市').tap()
  await expect(top(page).getByText('待结算').first()).toBeVisible()
  await top(page).getByRole('checkbox', { name: '全选' }).tap()
  const due = await figureAfter(top(page), /笔，金额/)
  expect(due).toBeGreaterThan(0)

  await tapFoot(page, '收款')
  await tapFoot(page, '下一步')
  await payAllInCash(page)
  await tapFoot(page, '保存')
  await expect(text(page, '收款单详情')).toBeVisible()
  await tapFoot(page, '生效')
  await expect(text(page, '取消生效')).toBeVisible()
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(top(page)).toContainText(/已选\s0\s笔/)
  await expect(top(page).getByText('待结算')).toHaveCount(0)

  await awake(page)
  await pressBack(page)
  await expect.poll(() => figureAfter(top(page), /欠：/)).toBeCloseTo(owed - due, 2)
  await page.goto('about:blank')
  await page.goto('/#/pages/report/dashboard/index')
  expect(await figureAfter(top(page), /应收账款余额/)).toBeCloseTo(owedByAll - due, 2)
})

test('what was typed for a bill outlasts another look at the account, which shows no figures that it couldn\'t get', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/customerAccounting/list/list')
  await searchAccounts(page, '黑石铺')
  await text(page, '黑石铺超市').tap()
  const [first, second] = [0, 1].map(place => top(page).locator('.check-item').nth(place))
  await first.tap()
  await tapFoot(page, '收款')
  await top(page).locator('.open-bill').tap()
  await typeOver(row(page, '本次收款').getByRole('textbox'), '1.5')
  await top(page).locator('.pub-modal').getByText('确定').tap()
  await text(page, '添加单据').tap()
  await top(page).locator('.open-bill').last().tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.open-bill')).toHaveCount(2)
  await top(page).getByLabel('返回').tap()

  await second.tap()
  await tapFoot(page, '收款')
  await expect(top(page).locator('.open-bill')).toHaveCount(3)
  await expect(unpaidBill(page, '1.5')).toHaveCount(1)

  await page.route(TASK, route => route.abort())
  await top(page).getByLabel('返回').tap()
  await text(page, '知道了').tap()
  await expect(top(page)).not.toContainText('¥0')
})

test('the statistics stay sorted by the same measure where only returns count', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/saleCount/index')
  await text(page, '排序').tap()
  await text(page, '按毛利降序').tap()
  const sorted = page.waitForRequest(request => request.postData()?.includes('return.reason') ? request.postData()!.includes('column') : false)
  await text(page, '按退货原因').tap()
  expect((await sorted).postDataJSON().page.orders).toEqual([{ column: 'returnGrossProfitAmount', asc: false }])
})

test('the statistics of returns stay sorted by the same measure when their filter is emptied', async ({ page }) => {
  const sortedBy = (column: string) => page.waitForRequest(request => Boolean(request.postData()?.includes(`"${column}"`)))
  await logIn(page)
  await page.goto('/#/pages/report/saleCount/index')
  await text(page, '筛选').tap()
  await text(page, '销售退货').tap()
  // The way to empty the filter stands below an empty list.
  await page.route(TASK, route => route.fulfill({ json: { code: 200, success: true, result: { records: [], aggregate: {} } } }))
  await top(page).getByRole('button', { name: '确定' }).tap()
  await text(page, '排序').tap()
  await text(page, '按毛利降序').tap()
  await page.unroute(TASK)
  const cleared = sortedBy('netGrossProfitAmount')
  await text(page, '清空筛选').tap()
  await cleared
  await text(page, '按客户').tap()
  await expect(top(page).locator('.count-item').first()).toBeVisible()
})

test('who may not see costs reads no amount for the largest fees either', async ({ page }) => {
  await page.route(TASK, async (route) => {
    const answer = await (await route.fetch()).json()
    // On some days there are no fees yet.
    if (route.request().postDataJSON().code.endsWith('costprice'))
      answer.result.records = [{ feeName: '办公费' }]
    await route.fulfill({ json: answer })
  })
  await logIn(page, '吴桂兰')
  await page.goto('/#/pages/report/dashboard/index')
  await expect(block(page, '成本费用情况').locator('.line-progress')).toHaveText('办公费-')
})

test('when the network dies in a change, no figure stands under the wrong heading', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/dashboard/index')
  await figureAfter(top(page), /销售净额/)
  const range = (name: string) => block(page, '销售数据').getByRole('tab', { name })
  await expect(block(page, '应付账款')).toContainText('￥')
  await page.route(TASK, route => route.abort(), { times: 1 })
  await range('本年').tap()
  await text(page, '知道了').tap()
  await expect(range('今日')).toHaveAttribute('aria-selected', 'true')
  const answer = page.waitForResponse(TASK)
  await range('本年').tap()
  const { result } = await (await answer).json()
  await expect.poll(() => figureAfter(top(page), /销售净额/)).toBeCloseTo(result.aggregate.amountNet, 2)
  await expect(range('本年')).toHaveAttribute('aria-selected', 'true')

  await page.goto('/#/pages/report/saleCount/index')
  await expect(top(page).locator('.count-item').first()).toBeVisible()
  await page.route(TASK, route => route.abort(), { times: 1 })
  await text(page, '按业务员').tap()
  await text(page, '知道了').tap()
  await expect(top(page).locator('.count-item')).toHaveCount(0)
  await text(page, '按业务员').tap()
  await expect(text(page, '李晓明')).toBeVisible()
})

test('a block that is carried to the top, and one that is switched off, are so on the dashboard', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/dashboard/setting')
  await top(page).getByLabel('拜访情况', { exact: true }).tap()
  const centreOf = async (name: string) => {
    const { x, y, height } = (await text(page, name).boundingBox())!
    return { x: x + 10, y: y + height / 2 }
  }
  await expect.poll(async () => (await centreOf('拜访情况')).y).toBeGreaterThan((await centreOf('应付账款')).y + 20)
  const [from, to] = [await centreOf('资金情况'), await centreOf('销售数据')]
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] })
  await expect(top(page).locator('.carried')).toBeVisible()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [to] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await pressBack(page)
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await text(page, '取消').tap()
  await tapFoot(page, '保存')
  await expect(page.getByText('操作成功')).toBeVisible()

  await page.goto('/#/pages/report/dashboard/index')
  await expect(top(page).getByRole('region')).toHaveCount(7)
  await expect(top(page).getByRole('region').first()).toHaveAccessibleName('资金情况')
  await expect(block(page, '拜访情况')).toHaveCount(0)
})

for (const [path, entry] of [
  ['dashboard/index', '资金情况'],
  ['dashboard/setting', '资金情况'],
  ['saleCount/setting?columnCode=customer', '销售金额'],
]) {
  test(`report/${path} shows the usual when the server refuses to tell the user's own setup`, async ({ page }) => {
    await page.route('**/personal/detail*', route => route.fulfill({ json: { success: false, code: '500', message: '没有数据', result: null } }))
    await logIn(page)
    await openPage(page, `pages/report/${path}`)
    await expect(top(page).getByText(entry).first()).toBeVisible()
    await expect(text(page, '没有数据')).toBeHidden()
  })
}
