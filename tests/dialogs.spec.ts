import { awake, expect, test, top } from './support/app'

test('a message lies over the page just as it stood, and two taps close one page', async ({ page }) => {
  await page.route('**/login/password**', route => route.fulfill({
    json: { code: '500', message: '库存<0', success: false, result: null },
  }))
  await page.setViewportSize({ width: 390, height: 480 })
  await page.goto('/#/pages/system/login/login')
  const sample = page.getByText('王建国', { exact: true })
  await sample.scrollIntoViewIfNeeded()
  const place = await sample.boundingBox()

  await sample.tap()
  await expect(top(page).getByText('库存<0')).toBeVisible()
  const below = page.locator('[aria-hidden="true"][inert]')
  await expect(below.getByText('王建国', { exact: true })).toBeVisible()
  expect(await below.getByText('王建国', { exact: true }).boundingBox()).toEqual(place)

  await awake(page)
  const read = await top(page).getByText('知道了').boundingBox()
  const [x, y] = [read!.x + read!.width / 2, read!.y + read!.height / 2]
  await page.touchscreen.tap(x, y)
  await page.touchscreen.tap(x, y)
  await expect(below).toHaveCount(0)
  await expect(page).toHaveURL(/login/)
  expect(await sample.boundingBox()).toEqual(place)
})
