import type { Page } from '@playwright/test'
import { expect, openPage, settled, top } from './app'
import { searchList } from './lists'
import { tap } from './records'

/** Opens the distribution of these goods from the stock query. Gives their book stock by warehouse, in small units. */
export async function distributionOf(page: Page, name: string): Promise<Record<string, number>> {
  await searchList(page, name)
  await top(page).getByText(name).first().tap()
  await expect(page).toHaveURL(/distribution/)
  await settled(page)
  const cards = await top(page).locator('.warehouse').allInnerTexts()
  return Object.fromEntries(cards.map(card => [card.split('\n')[0], Number(/账面库存\s+(?:\S*=)?(-?\d+)/.exec(card)![1])]))
}

/** Chooses the warehouses of a new transfer, and searches its goods page for these words. */
export async function beginTransfer(page: Page, from: string, to: string, words: string) {
  for (const [label, warehouse] of [['调出仓库', from], ['调入仓库', to]]) {
    await top(page).locator('.form-row', { hasText: label }).tap()
    await settled(page)
    await tap(page, warehouse)
  }
  await top(page).getByLabel('添加商品').tap()
  await top(page).locator('.choosing-row').first().waitFor()
  await searchList(page, words)
}

export async function switchToBottles(page: Page) {
  await top(page).locator('.choosing-row .unit').tap()
  await top(page).locator('.pub-popup').getByText(/^瓶/).tap()
}

/** From now on, the user's phone has a scanner that types. */
export async function becomeHandheld(page: Page) {
  await openPage(page, 'pages/mine/index')
  await top(page).locator('uni-switch').first().tap()
}

/** What the next request to this path holds. */
export function sent(page: Page, path: string) {
  return page.waitForRequest(request => request.url().includes(path)).then(request => request.postDataJSON())
}
