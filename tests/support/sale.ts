import type { Locator, Page } from '@playwright/test'
import { expect, openPage, top } from './app'

/** Twice within half a second counts as a double tap, anywhere in the app. */
export const DOUBLE_TAP = 500

export const key = (page: Page, text: string) => top(page).locator('.digital-keyboard').getByText(text, { exact: true })

/** Taps a button at the bottom of a page, no faster than a thumb: a double tap counts as one. */
export async function tapFoot(page: Page, text: string) {
  const button = top(page).locator('.pub-suspend').getByText(text, { exact: true })
  await button.waitFor()
  await page.waitForTimeout(DOUBLE_TAP)
  await button.tap()
}

/** A new bill over twelve bottles of water, on its way to being paid. Tells what is due. */
export async function sell(page: Page, customer = '阳光超市'): Promise<string> {
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).getByText(customer, { exact: true }).tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '12')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const due = await top(page).locator('.due').textContent()
  await tapFoot(page, '保存并结算')
  await expect(top(page).getByText('请选择结算类型')).toBeVisible()
  return due!.trim()
}

/** Sales and returns of all times. */
export const ALL_SALES = 'sale/list/list?dateRangeKind=90'

/** Opens the only sale that has these words in its remarks, however many newer bills stand above it. */
export async function openSale(page: Page, remarks: string) {
  await openPage(page, `pages/${ALL_SALES}`)
  await findSale(page, remarks)
}

/** The same, from the list of all sales. */
export async function findSale(page: Page, remarks: string) {
  const search = top(page).locator('.pub-search input')
  await search.fill(remarks)
  await search.press('Enter')
  const bill = top(page).locator('.swipe-rows .card')
  await expect(bill).toHaveCount(1)
  await bill.tap()
}

/** Types a number on the app's own keyboard, which stays open. */
export async function pressKeys(page: Page, number: string) {
  for (const pressed of number.replaceAll('.', '·'))
    await key(page, pressed).tap()
}

/** Types a number, and confirms it no faster than a thumb. */
export async function keyIn(page: Page, number: string) {
  await pressKeys(page, number)
  await page.waitForTimeout(DOUBLE_TAP)
  await key(page, '确定').tap()
}

/** Types over what stands in the field. */
export async function typeOver(field: Locator, number: string) {
  await field.tap()
  await key(field.page(), '清空').tap()
  await keyIn(field.page(), number)
}
