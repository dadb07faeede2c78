import type { Locator, Page, Request } from '@playwright/test'
import { expect } from '@playwright/test'
import { reportedError } from './reports'
import { test as base } from './server'

export { expect }

/** The launch page, skipped as soon as it stands. */
const SKIPPED = '<script>parent.postMessage({ type: "launch-page-closed" }, location.origin)</script>'

interface Fixtures {
  /** Errors of the page, uncaught or reported by the app; a test that expects some empties the list. */
  errors: string[]
}

/** A phone with the app: no address but the app's own is reached, and no error passes unseen. */
export const test = base.extend<Fixtures>({
  errors: [async ({ page }, use) => {
    const errors: string[] = []
    page.on('pageerror', error => errors.push(error.stack ?? error.message))
    page.on('request', (request) => {
      const report = reportedError(request.url(), request.postData())
      if (report)
        errors.push(report)
    })
    await use(errors)
    expect(errors).toEqual([])
  }, { auto: true }],
  page: async ({ page, baseURL }, use) => {
    countRequests(page)
    await page.route(url => !url.href.startsWith(`${baseURL}/`) && url.protocol.startsWith('http'), route => route.abort())
    await page.route('**/hybrid/html/advertise/**', route => route.fulfill({ contentType: 'text/html', body: SKIPPED }))
    await use(page)
    // An answer that a test still holds back is of no interest any more.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
})

const waiting = new WeakMap<Page, Set<Request>>()

function countRequests(page: Page): void {
  const open = new Set<Request>()
  waiting.set(page, open)
  page.on('request', (request) => {
    // Of what an app was still asking when it was closed, no end may ever be told.
    if (request.isNavigationRequest() && request.frame() === page.mainFrame())
      open.clear()
    open.add(request)
  })
  page.on('requestfinished', request => open.delete(request))
  page.on('requestfailed', request => open.delete(request))
}

/** Waits until the app has had its answers and asks for nothing more. */
export async function settled(page: Page): Promise<void> {
  let quiet = 0
  await expect.poll(() => quiet = waiting.get(page)?.size ? 0 : quiet + 1, { intervals: [150], timeout: 30_000 }).toBeGreaterThan(2)
}

/** The page on top, without the one below that shows through under a dialog. */
export function top(page: Page): Locator {
  return page.locator('uni-page:not([aria-hidden="true"] *)')
}

/** What the page on top shows in just these words. */
export function text(page: Page, words: string): Locator {
  return top(page).getByText(words, { exact: true }).filter({ visible: true })
}

/** Lists the toasts of the loaded app from now on. On a busy machine one can come and go between two looks. */
export async function watchToasts(page: Page): Promise<string[]> {
  const toasts: string[] = []
  const note = (text: string) => void toasts.push(text)
  await page.exposeFunction('noteToast', note)
  await page.evaluate(() => {
    const { noteToast } = window as unknown as { noteToast: typeof note }
    const read = () => document.querySelector('uni-toast')?.textContent?.trim()
    let last = read()
    new MutationObserver(() => {
      const text = read()
      if (text && text !== last)
        noteToast(text)
      last = text
    }).observe(document.body, { subtree: true, childList: true, characterData: true })
  })
  return toasts
}

/** The server gets the next such request, but its answer never arrives. */
export async function loseAnswer(page: Page, path: string) {
  await page.route(`**/${path}*`, async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
}

/** The next such request never reaches the server. */
export async function loseRequest(page: Page, path: string) {
  await page.route(`**/${path}*`, route => route.abort(), { times: 1 })
}

/**
 * Right after a tap has changed the page or removed a row, a shield takes all taps. A locator waits
 * for it by itself; a touch at coordinates needs this.
 */
export async function awake(page: Page): Promise<void> {
  await expect(page.locator('.tap-shield')).toHaveCount(0)
}

/** A tab of the bar at the bottom; a page below a dialog has its bar still in sight. */
export function tab(page: Page, name: '首页' | '应用' | '我的'): Locator {
  return page.locator('.uni-tabbar__item:not([aria-hidden="true"] *)').filter({ hasText: name, visible: true })
}

/** Logs a sample user in; one with a single tenant lands on the home tab, where no new notice greets him. */
export async function logIn(page: Page, name = '王建国'): Promise<void> {
  await page.route('**/msg/latest/published*', route => route.fulfill({ json: { success: true, result: null } }))
  await page.goto('/#/pages/system/login/login')
  await page.getByText(name, { exact: true }).tap()
  await expect(page).not.toHaveURL(/login/)
}

/** The arrow of the title bar, whether the page draws that or the system does. */
export function backArrow(page: Page): Locator {
  return top(page).getByRole('button', { name: '返回', exact: true }).or(top(page).locator('.uni-page-head-hd .uni-page-head-btn'))
}

/** A back press as the phone gives it: the drawn arrow, also while a mask covers it. */
export async function pressBack(page: Page): Promise<void> {
  await page.locator('.uni-page-head-btn').first().dispatchEvent('click')
}
