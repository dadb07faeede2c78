import type { Locator, Page } from '@playwright/test'
import { expect, top } from './app'

/** The first number behind these words, once it stands there. */
export async function figureAfter(place: Locator, label: RegExp): Promise<number> {
  const pattern = new RegExp(`${label.source}\\s*[¥￥]?(-?[\\d,]+(?:\\.\\d+)?)`)
  await expect(place).toContainText(pattern)
  // Inner texts keep the rows apart. In `textContent`, the number of the next row would run into the figure.
  const [shown] = await place.allInnerTexts()
  return Number(pattern.exec(shown)![1].replaceAll(',', ''))
}

export async function searchAccounts(page: Page, words: string) {
  await expect(top(page).getByText('K1001')).toBeVisible()
  await top(page).getByRole('searchbox').fill(words)
  await top(page).getByRole('searchbox').press('Enter')
}

/** What the only customer in the list owes. */
export async function debtFound(page: Page): Promise<number> {
  await expect(top(page)).toContainText('共1个客户')
  return figureAfter(top(page), /欠：/)
}
