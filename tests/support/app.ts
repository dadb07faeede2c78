import type { Locator, Page } from '@playwright/test'
import type { Place, TabName } from './device'
import type { System } from './phone/model'
import { expect } from '@playwright/test'
import { openBrowser } from './browser'
import { deviceOf, holdDevice } from './device'
import { Phone } from './phone/phone'
import { test as base } from './server'

export { expect }

export interface Build {
  /** The build that the test runs on. A journey runs on both: see the projects of `playwright.config.ts`. */
  build: 'web' | 'phone'
  system: System
}

interface Fixtures {
  /** Errors of the app, uncaught or reported; a test that expects some empties the list. */
  errors: string[]
}

/** A test with the app in a user's hand: no address but the app's own is reached, and any error of the app fails it. */
export const test = base.extend<Fixtures & Build>({
  build: ['web', { option: true }],
  system: ['Android', { option: true }],
  errors: [async ({ page }, use) => {
    const { errors } = deviceOf(page)
    await use(errors)
    expect(errors).toEqual([])
  }, { auto: true }],
  page: async ({ page, baseURL, build, system }, use) => {
    const device = await (build === 'web' ? openBrowser(page) : Phone.inHand(page, { backEnd: baseURL!, system }))
    holdDevice(page, device)
    await use(page)
    await device.putAway()
  },
})

/** Opens a page as the app's own code would: parameters are encoded once. */
export const openPage = (page: Page, path: string) => deviceOf(page).open(path)

/** Kills the app, whose pages get no chance to tidy up, and starts it again, on this page if one is named. */
export const restart = (page: Page, path?: string) => deviceOf(page).restart(path)

/** The path of the page on top, as `openPage` takes it. */
export const pathOf = (page: Page) => new URL(page.url()).hash.slice(2).replaceAll('%25', '%')

/** A back press as the phone gives it. */
export const pressBack = (page: Page) => deviceOf(page).pressBack()

/** Waits until the app has had its answers and asks for nothing more. */
export const settled = (page: Page) => deviceOf(page).settled()

/** What the app has stored on the device under a key with this in it. */
export async function stored(page: Page, name: string): Promise<string | undefined> {
  return Object.entries(await deviceOf(page).stored()).find(([key]) => key.includes(name))?.[1]
}

/** Goes to a place, given in GCJ-02, where the app may know the position. */
export const walkTo = (page: Page, place: Place) => deviceOf(page).moveTo(place)

/** The page on top, without the one below that shows through under a dialog. */
export const top = (page: Page) => deviceOf(page).top

/** What the page on top shows in just these words. */
export const text = (page: Page, words: string) => top(page).getByText(words, { exact: true }).filter({ visible: true })

/** What the system's title bar says; many pages draw their own. */
export const title = (page: Page) => deviceOf(page).title

/** Takes the date at which the system's wheel stands. */
export const acceptDate = (page: Page) => deviceOf(page).dateButton.tap()

export const tab = (page: Page, name: TabName) => deviceOf(page).tabs.filter({ hasText: name, visible: true })

/** Lists the toasts of the loaded app from now on. On a busy machine one can come and go between two looks. */
export async function watchToasts(page: Page): Promise<string[]> {
  const toasts: string[] = []
  const note = (text: string) => void toasts.push(text)
  await page.exposeFunction('noteToast', note)
  await page.evaluate(() => {
    const { noteToast } = window as unknown as { noteToast: typeof note }
    const read = () => document.querySelector('uni-toast, .toast')?.textContent?.trim()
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

/** The next request to this path reaches the server, but its answer never arrives. */
export async function loseAnswer(page: Page, path: string) {
  await page.route(`**/${path}*`, async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
}

/** The connection breaks during the next request to this path, and the phone repeats it by itself: only the second answer arrives. */
export async function breakConnection(page: Page, path: string) {
  await page.route(`**/${path}*`, async (route) => {
    await route.fetch()
    await route.continue()
  }, { times: 1 })
}

const BUSINESS = /\/(?:api|prod-api)\//

/** The next request to this path reaches the server, but then the network is gone, until the returned function brings it back. */
export async function loseNetwork(page: Page, path: string) {
  await page.route(`**/${path}*`, async (route) => {
    await route.fetch()
    await page.route(BUSINESS, other => other.abort())
    await route.abort()
  }, { times: 1 })
  return () => page.unroute(BUSINESS)
}

/** The next request to this path never reaches the server. */
export async function loseRequest(page: Page, path: string) {
  await page.route(`**/${path}*`, route => route.abort(), { times: 1 })
}

/**
 * Waits until the page takes taps. Right after a tap has changed the page or removed a row, a shield takes
 * them all. A locator's tap waits by itself until the shield has gone, a touch at coordinates doesn't.
 */
export async function awake(page: Page): Promise<void> {
  await expect(top(page).locator('.tap-shield')).toHaveCount(0)
}

/** Logs a sample user in; one with a single tenant lands on the home tab. */
export async function logIn(page: Page, name = '王建国'): Promise<void> {
  await openPage(page, 'pages/system/login/login')
  await text(page, name).tap()
  await expect(page).not.toHaveURL(/login/)
}

/** The arrow of the title bar, whether the page draws that or the system does. */
export function backArrow(page: Page): Locator {
  return top(page).getByRole('button', { name: '返回', exact: true }).or(top(page).locator('.uni-page-head-hd .uni-page-head-btn'))
}
