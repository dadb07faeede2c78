import type { Page } from '@playwright/test'
import { settled, top } from './app'

export async function searchList(page: Page, words: string) {
  const box = top(page).locator('.pub-search input').first()
  await box.fill(words)
  await box.press('Enter')
  await settled(page)
}
