import type { Page } from '@playwright/test'
import { expect, logIn, top } from './app'
import { openSale } from './sale'

export const lines = (page: Page) => top(page).locator('.goods-list-item')
/** The cards of the list from which the bill was opened. */
export const bills = (page: Page) => top(page).locator('.swipe-rows .card')
export const press = (page: Page, text: string) => top(page).getByText(text, { exact: true }).tap()

export async function openBill(page: Page, remarks: string, user?: string) {
  await logIn(page, user)
  await openSale(page, remarks)
  await expect(lines(page).first()).toBeVisible()
}

/** The bills that are sent to be saved. */
export function watchSaves(page: Page) {
  const saved: { id: string, customerId: string, receivableAmount: number, billPayment: object[], billDetail: { unitPrice: number, associatedFlag?: boolean }[] }[] = []
  page.on('request', request => request.url().includes('/bill/sale/save') && saved.push(request.postDataJSON()))
  return saved
}
