import type { Locator, Page } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { expect, top } from './app'

export const deliveryOn = (route: string) => idOf('delivery', '东桥食品批发', route)

export const text = (scope: Locator, words: string) => scope.getByText(words, { exact: true })

/** Taps a button of the dialog that asks this question. */
export async function answer(page: Page, question: string | RegExp, button = '确定') {
  await expect(top(page).getByText(question)).toBeVisible()
  await text(top(page), button).last().tap()
  await expect(page.getByText(question)).toBeHidden()
}
