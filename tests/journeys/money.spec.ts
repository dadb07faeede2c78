import type { Page } from '@playwright/test'
import type { Receipt } from '@/api/moneyModel'
import type { BatchBill } from '@/api/receiptBatch'
import { round, sum, sumBy } from 'es-toolkit'
import { expect, logIn, openPage, restart, settled, test, text, top } from '../support/app'
import { figureAfter } from '../support/figures'
import { searchList } from '../support/lists'
import { beginReceipt, enterFee, row, section, unpaidBill } from '../support/money'
import { payAllInCash, payCash } from '../support/paying'
import { typeNumber } from '../support/records'
import { keyIn, tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'

/** The amount behind this label on each open bill in sight. */
async function amounts(page: Page, label: string): Promise<number[]> {
  await settled(page)
  const bills = await top(page).locator('.open-bill').allInnerTexts()
  return bills.map(bill => Number(new RegExp(`${label}:\\s*¥(-?[\\d.]+)`).exec(bill)?.[1]))
}

async function sentBy<Body>(page: Page, button: string): Promise<Body> {
  const saving = page.waitForRequest('**/save?*')
  await tapFoot(page, button)
  return (await saving).postDataJSON()
}

test('all bills of a customer are paid in cash, and take effect', { tag: '@iPhone' }, async ({ page }) => {
  await logIn(page)
  await beginReceipt(page, '黑石铺超市')
  await text(page, '全选').tap()
  const due = (await top(page).locator('.choice-foot .figure').textContent())!.trim()
  await tapFoot(page, '确定')
  await tapFoot(page, '下一步')
  await payAllInCash(page)

  await tapFoot(page, '生效')
  await expect(text(page, '收款单详情')).toBeVisible()
  await expect(top(page)).toContainText(`收客户欠款${due}`)

  await openPage(page, 'pages/receipt/list/list')
  const listed = top(page).getByText(`收客户欠款${due}`)
  await expect(listed).toHaveCount(1)
  await listed.tap()
  await expect(text(page, '收款单详情')).toBeVisible()
})

/** What was received this week, by the sums under the list. */
async function received(page: Page): Promise<number> {
  await openPage(page, 'pages/receipt/list/list')
  await settled(page)
  await top(page).getByLabel('展开汇总').tap()
  const sum = await figureAfter(top(page).locator('.figure-rows'), /已生效:\s*\d+笔\s*结算合计:/)
  await top(page).getByLabel('收起汇总').tap()
  return sum
}

test('a round sum pays the oldest bills of a shop, takes effect from the list, and counts there', async ({ page }) => {
  const shop = '溁湾镇烟酒'
  await logIn(page, '施敏')
  await beginReceipt(page, shop)
  const open = await amounts(page, '可收金额')
  const [oldest, next, ...others] = open
  const paid = Math.ceil(oldest) + 100
  await top(page).locator('.open-bill').last().tap()
  await tapFoot(page, '确定')

  await text(page, '自动分配').tap()
  await keyIn(page, '99999')
  await expect(text(page, `未分配金额为${round(99999 - sum(open), 2)}`)).toBeVisible()
  await text(page, '知道了').tap()
  await typeOver(top(page).locator('.pub-popup--open').getByRole('textbox'), String(paid))
  await expect(top(page).locator('.choice-foot')).toContainText(`已选：2笔, 金额${paid}元`)
  expect(await amounts(page, '本次收款')).toEqual([oldest, round(paid - oldest, 2)])
  await tapFoot(page, '下一步')
  await payAllInCash(page)
  await tapFoot(page, '保存')
  await expect(text(page, '收款单详情')).toBeVisible()

  const before = await received(page)
  await text(page, shop).tap()
  await expect(text(page, '收款单修改')).toBeVisible()
  await tapFoot(page, '生效')
  await expect(text(page, '取消生效')).toBeVisible()
  await beginReceipt(page, shop)
  expect(await amounts(page, '可收金额')).toEqual([round(next - (paid - oldest), 2), ...others])
  expect(await received(page)).toBe(round(before + paid, 2))
})

test('a receipt paid in several ways is saved, opened again and saved as it was', async ({ page }) => {
  await logIn(page)
  await beginReceipt(page, '红星批发部')
  await unpaidBill(page, '432.6').tap()
  await tapFoot(page, '确定')
  await expect(text(page, '已选单据')).toBeVisible()
  await tapFoot(page, '下一步')
  await text(page, '组合结算').tap()
  await payCash(page, '182')
  await typeNumber(section(page, '抹零金额'), '0.6')
  await typeNumber(section(page, '使用预收款'), '100')
  await section(page, '抵应付账款').getByText('冲抵单据').tap()
  await top(page).getByText(/^YF\d+3102$/).tap()
  await tapFoot(page, '确定')
  await expect(section(page, '抵应付账款')).toContainText('￥150')
  await tapFoot(page, '下一步')
  const first = await sentBy<Receipt>(page, '保存')
  expect(first).toMatchObject({ receiptAmount: 432, eraseOddAmount: 0.6, payments: { receiptsBalance: 100, offsetPayables: [{ paymentAmount: 150 }] } })
  await expect(text(page, '收款单详情')).toBeVisible()

  await tapFoot(page, '修改')
  await expect(text(page, '收款单修改')).toBeVisible()
  await top(page).locator('.fold-card').filter({ hasText: '结算信息' }).locator('.link').tap()
  await expect(section(page, '抵应付账款')).toContainText('￥150')
  await tapFoot(page, '确定')
  await expect(text(page, '收款单修改')).toBeVisible()
  const { receiptAmount, eraseOddAmount, payments } = first
  expect(await sentBy(page, '保存')).toMatchObject({ receiptAmount, eraseOddAmount, payments })
  await expect(text(page, '收款单详情')).toBeVisible()
})

test('chosen bills outlast a list that can\'t be had, and pay no more than others have left of them', async ({ page }) => {
  const open = '**/query/writeoff/bill*'
  await logIn(page)
  await beginReceipt(page, '红星批发部')
  await unpaidBill(page, '432.6').tap()
  await tapFoot(page, '确定')

  await page.route(open, route => route.abort())
  await text(page, '添加单据').tap()
  await text(page, '知道了').tap()
  await tapFoot(page, '确定')
  await expect(unpaidBill(page, '432.6')).toBeVisible()

  await page.unroute(open)
  await page.route(open, async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    await route.fulfill({ response, body: body.replace('"writeoffAbleAmount":432.6', '"writeoffAbleAmount":32.6') })
  })
  await text(page, '添加单据').tap()
  await expect(top(page).getByText('432.6 → 32.6')).toBeVisible()
  await text(page, '知道了').tap()
  await tapFoot(page, '确定')
  await expect(unpaidBill(page, '32.6')).toContainText(/本次收款:\s*¥32\.6/)
})

test('nothing of a receipt that was cut off shows in the next one', async ({ page }) => {
  await logIn(page)
  await beginReceipt(page, '万家利市场部')
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await tapFoot(page, '下一步')
  await text(page, '组合结算').tap()
  await payCash(page, '7')

  // The app is killed, so no page can clear away what it has stored of the receipt.
  await restart(page)
  await openPage(page, 'pages/receipt/selectType/selectType')
  await text(page, '新建').tap()
  await settled(page)
  await beginReceipt(page, '学府食堂')
  await expect(top(page).locator('.choice-foot')).toContainText('已选：0笔')
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await tapFoot(page, '下一步')
  await text(page, '组合结算').tap()
  await expect(text(page, '请选择账户')).toBeVisible()
})

test('an advance is credited to its customer', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/collection/list/list')
  await openPage(page, 'pages/collection/edit/edit?originUrl=pages/collection/list/list')
  await row(page, '客户').tap()
  await searchList(page, '蓉园酒家')
  await text(page, '蓉园酒家').tap()
  await expect(top(page)).toContainText('当前预收款余额：0')
  await row(page, '摘要').locator('input').fill('存三百送二十')
  await typeNumber(row(page, '预收金额'), '320')
  await typeNumber(row(page, '优惠金额'), '20')
  await payCash(page, '300')
  await tapFoot(page, '生效')
  await expect(text(page, '预收款单详情')).toBeVisible()
  await expect(text(page, '部门')).toBeVisible()

  await top(page).getByLabel('更多').tap()
  await text(page, '复制').tap()
  await expect(top(page)).toContainText('当前预收款余额：320')
})

test('a fee bill is paid in part, and the rest is owed', async ({ page }) => {
  await logIn(page)
  await enterFee(page)
  await payCash(page, '50')
  await text(page, '请选择挂账往来单位').tap()
  await text(page, '顺路物流').tap()
  await expect(section(page, '挂其他应付')).toContainText('￥38')
  await tapFoot(page, '生效')
  await expect(text(page, '费用单详情')).toBeVisible()
  await expect(top(page)).toContainText(/挂其他应付.*顺路物流.*38/)
})

test('a strict tenant settles a fee bill only as it takes effect', async ({ page }) => {
  await logIn(page, '周志强')
  await enterFee(page)
  await expect(text(page, '结算信息')).toBeHidden()
  await row(page, '经手人').tap()
  await text(page, '李晓明').tap()
  await tapFoot(page, '保存')
  await expect(text(page, '费用单详情')).toBeVisible()
  await tapFoot(page, '生效')
  await payCash(page, '88')
  await tapFoot(page, '生效')
  await expect(text(page, '取消生效')).toBeVisible()
  await expect(top(page)).toContainText(/总部现金.*88/)
})

async function openInBatch(page: Page): Promise<BatchBill[]> {
  const listing = page.waitForResponse('**/batch/recepayment/bill*')
  await restart(page, 'pages/receiptBatch/selectBill/index')
  return (await (await listing).json() as { result: BatchBill[] }).result
}

test('twenty scans, one of them twice and one of a bill that isn\'t open, are eighteen bills, and all but one of those are received', async ({ page }) => {
  await logIn(page, '周志强')
  const result = await openInBatch(page)
  const numbers = result.filter(({ billCatId }) => billCatId === 5).slice(-18).map(({ billNo }) => billNo!)
  const selling = page.waitForResponse('**/bill/sale/list/page*')
  await openPage(page, 'pages/sale/list/list')
  const { result: { records } } = await (await selling).json() as { result: { records: BatchBill[] } }
  const closed = records.find(sale => result.every(({ billNo }) => billNo !== sale.billNo))!.billNo!

  await openPage(page, 'pages/receiptBatch/index')
  await top(page).locator('.scanning input').focus()
  for (const billNo of [...numbers.slice(0, 9), numbers[2], closed, ...numbers.slice(9)]) {
    await page.keyboard.insertText(billNo)
    await page.keyboard.press('Enter')
  }
  await expect(top(page).locator('.choice-foot')).toContainText('已选：18笔')

  const [removed, ...received] = numbers
  const unwanted = top(page).locator('.swipe-rows .row').filter({ hasText: removed })
  await swipeLeft(page, unwanted.locator('.open-bill'))
  await unwanted.getByText('移除').tap()
  const total = sumBy(result.filter(({ billNo }) => received.includes(billNo!)), ({ writeoffAbleAmount }) => writeoffAbleAmount)
  await expect(top(page).locator('.choice-foot')).toContainText(`已选：17笔, 金额${round(total, 2)}元`)

  await tapFoot(page, '下一步')
  await expect(top(page)).toContainText(`还有1个条码未录入：${closed}。`)
  await text(page, '继续').tap()
  await expect(row(page, '资金账户')).toContainText('总部现金')
  await tapFoot(page, '直接生效')
  await expect(top(page)).toContainText('收款成功, 生成收款单:')
  const open = (await openInBatch(page)).map(({ billNo }) => billNo)
  expect(numbers.filter(billNo => open.includes(billNo))).toEqual([removed])
})
