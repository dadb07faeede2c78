import type { Locator, Page } from '@playwright/test'
import { test as base, expect } from '@playwright/test'

export { expect }

/** The launch page, skipped as soon as it stands. */
const SKIPPED = '<script>parent.postMessage({ type: "launch-page-closed" }, location.origin)</script>'

interface Fixtures {
  /** Uncaught errors of the page; a test that expects some empties the list. */
  errors: string[]
}

/** A phone with the app: no address but the app's own is reached, and no error passes unseen. */
export const test = base.extend<Fixtures>({
  errors: async ({ page }, use) => {
    const errors: string[] = []
    page.on('pageerror', error => errors.push(error.stack ?? error.message))
    await use(errors)
    expect(errors).toEqual([])
  },
  page: async ({ page, baseURL }, use) => {
    await page.route(url => !url.href.startsWith(`${baseURL}/`) && url.protocol.startsWith('http'), route => route.abort())
    await page.route('**/hybrid/html/advertise/**', route => route.fulfill({ contentType: 'text/html', body: SKIPPED }))
    await use(page)
  },
})

/** The page on top, without the one below that shows through under a dialog. */
export function top(page: Page): Locator {
  return page.locator('uni-page:not([aria-hidden="true"] *)')
}

/** Logs a sample user in; one with a single tenant lands on the home tab. */
export async function logIn(page: Page, name = '王建国'): Promise<void> {
  await page.goto('/#/pages/system/login/login')
  await page.getByText(name, { exact: true }).tap()
  await expect(page).not.toHaveURL(/login/)
}

/** A back press as the phone gives it: the drawn arrow, also while a mask covers it. */
export async function pressBack(page: Page): Promise<void> {
  await page.locator('.uni-page-head-btn').first().dispatchEvent('click')
}
