import type { Page, Request } from '@playwright/test'
import type { Device } from './device'
import { expect } from '@playwright/test'
import { toGcj02 } from '../../src/platform/position'
import { reportedError } from './reports'

/**
 * Runs in every frame, and closes the launch page as soon as it opens, unless a test sets `keepsLaunchPage`.
 * Intercepting the page's request instead would make each file of the app pass through the test.
 */
function skipLaunchPage(): void {
  if (location.pathname.includes('/advertise/') && !('keepsLaunchPage' in parent))
    parent.postMessage({ type: 'launch-page-closed' }, location.origin)
}

/** The web build. */
export async function openBrowser(page: Page): Promise<Device> {
  const errors = watchErrors(page)
  const waiting = countRequests(page)
  await page.addInitScript(skipLaunchPage)
  const top = page.locator('uni-page:not([aria-hidden="true"] *)')
  const arrows = [page.locator('.uni-page-head-btn'), top.getByRole('button', { name: '返回', exact: true })]

  return {
    errors,
    top,
    title: top.locator('.uni-page-head__title'),
    // Not the tab bar that shows through under a dialog.
    tabs: page.locator('.uni-tabbar__item:not([aria-hidden="true"] *)'),
    dateButton: page.locator('.uni-picker-action-confirm').filter({ visible: true }),
    async open(path) {
      await page.goto(addressOf(path))
    },
    async restart(path) {
      await page.goto('about:blank')
      await page.goto(path ? addressOf(path) : '/')
    },
    async pressBack() {
      await top.locator('uni-page-body > *').first().waitFor({ state: 'attached' })
      // The arrow gets the event itself, since a mask would take a tap. A message page has no arrow: there the browser goes back.
      for (const arrow of arrows) {
        if (await arrow.count())
          return arrow.first().dispatchEvent('click')
      }
      await page.goBack()
    },
    async settled() {
      // The home tab asks for what lies below its first screen after 400 ms.
      let quiet = 0
      await expect.poll(() => quiet = waiting.size ? 0 : quiet + 1, { intervals: [150], timeout: 30_000 }).toBeGreaterThan(4)
    },
    stored: () => page.evaluate(() => ({ ...localStorage }) as Record<string, string>),
    async moveTo({ latitude, longitude }) {
      // A browser is told its position in GPS coordinates.
      const shifted = toGcj02({ latitude, longitude })
      await page.context().grantPermissions(['geolocation'])
      await page.context().setGeolocation({ latitude: 2 * latitude - shifted.latitude, longitude: 2 * longitude - shifted.longitude })
    },
    // The test is over: if it still holds back an answer, that is no error.
    putAway: () => page.unrouteAll({ behavior: 'ignoreErrors' }),
  }
}

/** The address bar holds each parameter encoded once more. */
function addressOf(path: string): string {
  return `/#/${path.replace(/^\//, '').replaceAll('%', '%25')}`
}

function watchErrors(page: Page): string[] {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
  page.on('request', (request) => {
    const report = reportedError(request.url(), request.postData())
    if (report)
      errors.push(report)
  })
  return errors
}

function countRequests(page: Page): Set<Request> {
  const open = new Set<Request>()
  page.on('request', (request) => {
    // The browser may never report the end of requests that were open when the app was closed.
    if (request.isNavigationRequest() && request.frame() === page.mainFrame())
      open.clear()
    open.add(request)
  })
  page.on('requestfinished', request => open.delete(request))
  page.on('requestfailed', request => open.delete(request))
  return open
}
