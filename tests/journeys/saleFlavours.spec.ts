import type { Page } from '@playwright/test'
import { expect, logIn, openPage, settled, test, top } from '../support/app'
import { keyIn } from '../support/sale'

/** Types into the first field behind that label: the total's, above all flavours. */
async function typeTotal(page: Page, label: string, quantity: string) {
  await top(page).locator('.amount-field').filter({ hasText: label }).first().getByRole('textbox').tap()
  await keyIn(page, quantity)
}

/** Types a total of four boxes, and three bottles as a gift, and spreads both evenly over two flavours. */
async function spread(page: Page) {
  await top(page).getByRole('button', { name: '选择口味' }).first().tap()
  await top(page).getByRole('checkbox', { name: '苹果味' }).tap()
  await top(page).getByRole('checkbox', { name: '蜜桃味' }).tap()
  await typeTotal(page, '本品', '4')
  await typeTotal(page, '赠送', '3')
  await expect(top(page).getByText('加入已选商品')).toBeDisabled()
  await top(page).getByText('均分', { exact: true }).tap()
  await expect(top(page).getByText('4箱3瓶')).toHaveCount(2)
}

test('a total is spread over two flavours and gets onto the bill, once and without network', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()

  // Going back instead of adding the flavours leaves them off the bill.
  await spread(page)
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(top(page).getByText('选好了')).toBeDisabled()

  await spread(page)
  await settled(page)
  await page.context().setOffline(true)
  await top(page).getByText('加入已选商品').dblclick()
  await expect(top(page).locator('.cart-bar .count')).toHaveText('2')
  await page.context().setOffline(false)

  await page.waitForTimeout(300)
  await top(page).getByText('选好了').tap()
  await expect(top(page).locator('.goods-list-item')).toHaveText([/苹果味.*2箱/, /苹果味.*1瓶/, /蜜桃味.*2箱/, /蜜桃味.*2瓶/])
})
