import { expect, logIn, openPage, test, text, top } from '../support/app'
import { bottleCode, scan } from '../support/barcodes'
import { key } from '../support/sale'
import { becomeHandheld } from '../support/stock'

test.beforeEach(async ({ page }) => {
  await logIn(page, '蒋芳')
  await becomeHandheld(page)
})

test('on the goods of a bill each scan looks for another one, also while a quantity is typed', async ({ page }) => {
  const row = top(page).locator('.goods-row')
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).locator('.customer-card, .selector-row, .card').first().tap()
  await expect(page).toHaveURL(/sale\/goods\/select/)
  await row.first().waitFor()
  await scan(page, bottleCode(901))
  await expect(row).toContainText(['901号'])
  await row.getByRole('textbox').first().tap()
  await key(page, '3').tap()
  await scan(page, bottleCode(902))
  await expect(row).toContainText(['902号'])
  await scan(page, bottleCode(903))
  await expect(row).toContainText(['903号'])
  await expect(text(page, '选好了')).toBeVisible()
})
