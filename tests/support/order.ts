import type { Page } from '@playwright/test'
import { expect, text, top } from './app'
import { searchList } from './lists'

// What a user does on the page where he chooses the customer of a new order or sale.

export async function chooseCustomer(page: Page, name: string) {
  await expect(text(page, '阳光超市')).toBeVisible()
  await searchList(page, name)
  await text(page, name).tap()
}

export async function openImports(page: Page, source: string) {
  await top(page).getByRole('button', { name: '更多' }).tap()
  await text(page, '调入').tap()
  await text(page, source).tap()
}

/** On to the lines of the only order that these words find. */
export async function chooseOrder(page: Page, words: string) {
  await openImports(page, '销售订单')
  await expect(top(page).locator('.source-card').filter({ hasText: 'DD' }).first()).toBeVisible()
  await searchList(page, words)
  await top(page).locator('.source-card').tap()
}
