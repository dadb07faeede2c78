import type { Page } from '@playwright/test'
import { expect, openPage, text, top } from './app'
import { search, typeNumber } from './records'
import { tapFoot, typeOver } from './sale'

// What a user does on the pages of receipts, advances and fees.

export const section = (page: Page, title: string) => top(page).locator('.section-card').filter({ hasText: title })
export const row = (page: Page, label: string) => top(page).locator('.form-row').filter({ hasText: label })
export const unpaidBill = (page: Page, amount: string) => top(page).locator('.open-bill').filter({ hasText: `¥${amount}` })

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

/** Receives a part of the only bill in a batch, up to the page that settles it. */
export async function receivePart(page: Page, amount: string) {
  await top(page).locator('.open-bill').tap()
  await typeOver(row(page, '本次收款').getByRole('textbox'), amount)
  await top(page).locator('.pub-modal').getByText('确定').tap()
  await tapFoot(page, '下一步')
}

export async function beginBatch(page: Page) {
  await openPage(page, 'pages/receiptBatch/index')
  await text(page, '选择单据').last().tap()
  const bill = top(page).locator('.open-bill')
  await expect(bill.first()).toContainText('XS')
  await bill.first().tap()
  await tapFoot(page, '确定')
  await expect(bill).toHaveCount(1)
  await receivePart(page, '100')
}
