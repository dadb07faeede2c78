import { expect, logIn, test, top } from './support/app'
import { key, sell } from './support/sale'

test('an impatient thumb pays once, and does nothing to the bill that comes up under it', async ({ page }) => {
  await logIn(page)
  await sell(page)
  await top(page).getByText('业务员代收').tap()
  await top(page).getByText('全', { exact: true }).tap()
  await key(page, '确定').tap()

  const changes: string[] = []
  page.on('request', request => changes.push(...request.url().match(/\/(?:save|approve)(?=\?)/) ?? []))
  await page.route('**/bill/sale/save?*', async (route) => {
    await page.waitForTimeout(600)
    await route.continue()
  })
  await page.evaluate(({ x, y, width, height }) => {
    setInterval(() => document.elementFromPoint(x + width / 2, y + height / 2)?.dispatchEvent(new MouseEvent('click', { bubbles: true })), 50)
  }, (await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').boundingBox())!)
  await expect(top(page).getByText('审核', { exact: true })).toBeVisible()
  await page.waitForTimeout(600)
  expect(changes).toEqual(['/save'])
})
