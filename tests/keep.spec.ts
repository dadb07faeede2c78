import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, test, text, top } from './support/app'
import { payCash } from './support/paying'
import { tap } from './support/records'
import { keyIn, tapFoot } from './support/sale'

const more = (page: Page) => top(page).getByRole('button', { name: '更多', exact: true }).tap()

test.beforeEach(({ page }) => logIn(page))

/** Five boxes of water from a supplier, up to the last page. */
async function enterPurchase(page: Page) {
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '5')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(text(page, '采购单信息')).toBeVisible()
}

/** Saves what is on the screen, and tells under which id and number. */
async function save(page: Page) {
  const sent = page.waitForRequest(/\/save\?/)
  await tapFoot(page, '保存')
  const { id, billNo } = (await sent).postDataJSON()
  await expect(text(page, '复制').or(text(page, '采购单详情')).or(text(page, '预收款单详情')).first()).toBeVisible()
  return { id, billNo }
}

test('a parked copy never overwrites the purchase that was saved meanwhile', async ({ page }) => {
  await page.goto('/#/pages/purchase/list/index?add=true')
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
  await enterPurchase(page)
  await more(page)
  await tap(page, '暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()
  const first = await save(page)

  await page.goto('/#/pages/purchase/list/index?add=true')
  await more(page)
  await tap(page, '调入')
  await tap(page, '草稿')
  await top(page).locator('.biz-draft-select .row').first().tap()
  await top(page).getByText('已选: 湘江饮品有限公司').tap()
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const second = await save(page)
  expect(second.id).not.toBe(first.id)
  expect(second.billNo).not.toBe(first.billNo)
})

for (const button of ['保存结算', '生效']) {
  test(`a payment that was handed back to a purchase stays until ${button}`, async ({ page }) => {
    await page.goto(`/#/pages/purchase/detail/index?billId=${idOf(CATS.PURCHASE.code, '东桥食品批发', '竹影茶业', 51)}`)
    await tap(page, '去结算')
    await payCash(page, '60')
    await tapFoot(page, '确定')
    await expect(text(page, '￥60')).toHaveCount(2)

    const sent = page.waitForRequest(/payment\/save/)
    await tapFoot(page, button)
    expect((await sent).postDataJSON().billPayment).toMatchObject([{ paymentAmount: 60 }])
  })
}
