import type { Page } from '@playwright/test'
import { text, top } from './app'
import { keyIn } from './sale'

// What a user does on the pages that settle a bill.

export async function payAllInCash(page: Page) {
  await text(page, '入现金账户').tap()
  await text(page, '总部现金').tap()
  await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').tap()
}

/** Enters cash as one of several ways to pay. */
export async function payCash(page: Page, amount: string) {
  await text(page, '请选择账户').first().tap()
  await text(page, '总部现金').tap()
  await top(page).locator('.section-card').filter({ hasText: '资金账户' }).getByRole('textbox').first().tap()
  await keyIn(page, amount)
}

export async function letOff(page: Page, odd: string) {
  await top(page).locator('.settlement-head').getByRole('textbox').first().tap()
  await keyIn(page, odd)
}
