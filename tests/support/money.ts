import type { Page } from '@playwright/test'
import { expect, openPage, text, top } from './app'
import { search, typeNumber } from './records'

// On the pages of receipts, advances and fees.

export const section = (page: Page, title: string) => top(page).locator('.section-card').filter({ hasText: title })
export const row = (page: Page, label: string) => top(page).locator('.form-row').filter({ hasText: label })
export const openBill = (page: Page, amount: string) => top(page).locator('.open-bill').filter({ hasText: `¥${amount}` })

export async function beginReceipt(page: Page, customer: string) {
  await openPage(page, 'pages/receipt/selectType/selectType')
  await text(page, '收客户欠款').tap()
  await expect(text(page, '连锁客户')).toBeVisible()
  await search(page, customer.slice(0, 3))
  await text(page, customer).tap()
  await expect(top(page).locator('.open-bill').filter({ hasText: customer }).first()).toBeVisible()
}

export async function enterFee(page: Page) {
  await openPage(page, 'pages/fee/edit/edit?originUrl=pages/fee/list/list')
  await top(page).getByLabel('添加费用').tap()
  await row(page, '费用项').tap()
  await text(page, '差旅费').tap()
  await typeNumber(row(page, '金额'), '88')
  await top(page).locator('.pub-modal').getByText('确定').tap()
}
