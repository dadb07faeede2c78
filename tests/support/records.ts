import type { Locator, Page } from '@playwright/test'
import { expect, text, top } from './app'
import { keyIn } from './sale'

export const sheet = (page: Page) => top(page).locator('.pub-popup--open').last()
export const cards = (page: Page) => top(page).locator('.pub-skeleton:not(.pub-skeleton--loading) .swipe-rows .card')

export function row(within: Locator, label: string): Locator {
  const exactly = new RegExp(`^\\s*${label.replace(/[()]/g, '\\$&')}\\s*\\*?\\s*$`)
  return within.locator('.form-row, .fact-row').filter({ has: within.page().locator('.label', { hasText: exactly }), visible: true })
}

export const tap = (page: Page, words: string) => text(page, words).last().tap()

export async function fill(page: Page, label: string, words: string) {
  const input = row(top(page), label).locator('input, textarea')
  await input.fill(words)
  await input.blur()
}

export async function choose(page: Page, label: string, option: string) {
  await row(top(page), label).tap()
  await sheet(page).getByText(option, { exact: true }).tap()
  await expect(row(top(page), label)).toContainText(option)
}

/** Into the first field of that place. */
export async function typeNumber(place: Locator, number: string) {
  await place.getByRole('textbox').first().tap()
  await keyIn(place.page(), number)
}

export async function addPhoto(page: Page) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), text(page, '添加图片').first().tap()])
  await chooser.setFiles('src/static/img/face.png')
  await expect(top(page).locator('.strip .picture')).toHaveCount(1)
}

export async function search(page: Page, words: string) {
  const box = top(page).locator('.title-bar input').first()
  await box.fill(words)
  await box.press('Enter')
}
