import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, loseAnswer, test, text, top } from './support/app'
import { tapFoot } from './support/sale'

const sample = (kind: string, remarks: string) => idOf(kind, '东桥食品批发', remarks)

const STEPS = [
  { bill: 'a transfer', address: `dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`, button: '发货', path: 'dispatch/send', next: '收货' },
  { bill: 'a count', address: `inventoryCheck/detail/index?id=${sample('PD', '饮料区')}`, button: '盈亏比对', path: 'inventory/compare', next: '取消比对' },
  { bill: 'a loss', address: `inventoryProfitLoss/detail?billId=${sample('YK', '运输破损，物流承担一部分')}`, button: '生效', path: 'loss/save', next: '取消生效' },
  { bill: 'an advance', address: `collection/info/info?strictMode=false&id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`, button: '生效', path: 'receipts/active', next: '取消生效' },
]

test.beforeEach(({ page }) => logIn(page))

for (const { bill, address, button, path, next } of STEPS) {
  test(`${bill} shows that it has moved on, though the answer was lost`, async ({ page }) => {
    await page.goto(`/#/pages/${address}`)
    await loseAnswer(page, path)
    await tapFoot(page, button)
    await text(page, '知道了').tap()
    await expect(page).not.toHaveURL(/message/)
    await expect(text(page, next)).toBeVisible()
  })
}

test('a refused transfer is read again without a second message, and keeps the time that was typed', async ({ page }) => {
  await page.goto(`/#/pages/dispatch/detail/detail?id=${sample('DB', '在路上，带批次')}`)
  const time = top(page).locator('.form-row', { hasText: '业务日期' })
  await time.getByLabel('清空').tap()

  const refusal = (message: string) => ({ json: { success: false, message } })
  await page.route('**/dispatch/receive*', route => route.fulfill(refusal('仓库正在盘点')), { times: 1 })
  await page.route('**/dispatch/detail/byid*', route => route.fulfill(refusal('系统繁忙')), { times: 1 })
  await tapFoot(page, '收货')
  await expect(text(page, '仓库正在盘点')).toBeVisible()
  const read = page.waitForResponse('**/dispatch/detail/byid*')
  await text(page, '知道了').tap()
  await read

  const sent = page.waitForRequest('**/dispatch/receive*')
  await tapFoot(page, '收货')
  expect((await sent).postDataJSON()).toMatchObject([{ businessTime: '' }])
})
