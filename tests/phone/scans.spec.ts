import type { Page } from '@playwright/test'
import { expect, logIn, openPage, test, text, top } from '../support/app'
import { bottleCode } from '../support/barcodes'
import { key } from '../support/sale'
import { becomeHandheld } from '../support/stock'

async function scan(page: Page, code: string) {
  await page.keyboard.type(code)
  await page.keyboard.press('Enter')
}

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

test('codes that follow each other without a pause stay apart, also behind one that has failed', async ({ page }) => {
  const box = top(page).locator('.entry input')
  await openPage(page, 'pages/inventoryCheck/add/index')
  await expect(box).toBeFocused()
  await page.route('**/goods/price/mgnt/listPage*', route => route.abort())
  await scan(page, bottleCode(900))
  await expect(text(page, '知道了')).toBeVisible()
  await page.unroute('**/goods/price/mgnt/listPage*')
  await text(page, '知道了').tap()
  await expect(box).toHaveValue(bottleCode(900))
  await expect(box).toBeFocused()

  const numbers = [905, 904, 903, 902, 901]
  for (const number of numbers)
    await scan(page, bottleCode(number))
  await expect(top(page).locator('.goods-card')).toContainText(numbers.map(number => `${number}号`))
  await expect(box).toHaveValue('')
})
