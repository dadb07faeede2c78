import type { Page } from '@playwright/test'
import { expect, logIn, openPage, settled, test, top } from '../support/app'
import { many } from '../support/lists'
import { phoneOf } from '../support/phone/phone'

test.use({ system: 'iOS' })

async function losePage(page: Page) {
  await phoneOf(page).windows.top.lose()
  await settled(page)
}

test('a list that the iPhone has thrown away is there again, from its top', async ({ page }) => {
  await page.route('**/customer/listPage*', async route => route.fulfill({ json: many(await (await route.fetch()).json(), 300) }))
  await logIn(page)
  await openPage(page, 'pages/components/customer/index')
  const row = top(page).locator('.selector-row').first()
  const first = await row.textContent()
  await top(page).evaluate(() => scrollBy(0, 5000))
  await expect(row).not.toHaveText(first!)
  await losePage(page)
  await expect(row).toHaveText(first!)
  await expect(row).toBeInViewport()
})

test('so is a chart', async ({ page }) => {
  const isDrawn = () => top(page).locator('canvas').first().evaluate((canvas: HTMLCanvasElement) =>
    canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data.some(Boolean))
  await logIn(page)
  await openPage(page, 'pages/report/dashboard/index')
  await expect.poll(isDrawn).toBe(true)
  await losePage(page)
  await expect.poll(isDrawn).toBe(true)
})
