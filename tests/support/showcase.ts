import type { Locator, Page } from '@playwright/test'
import { logIn } from './app'

export const KIT = '/#/pages/components/pub/index'

/** Logs in and opens the showcase of the components. The returned function finds a section by its title. */
export async function openKit(page: Page): Promise<(title: string) => Locator> {
  await logIn(page)
  await page.goto(KIT)
  return title => page.getByRole('region', { name: title, exact: true })
}
