import { expect, logIn, openPage, test, top } from './support/app'

test('the second tap of a double tap chooses nothing on a sheet that is sliding away', async ({ page }) => {
  await page.clock.install()
  await logIn(page, '蒋芳')
  await openPage(page, 'pages/inventoryCheck/add/index')
  await top(page).getByText('选择商品', { exact: true }).tap()
  const unit = top(page).locator('.choosing-row .unit').first()
  await unit.tap()
  const option = (name: RegExp) => top(page).locator('.pub-popup').getByText(name)
  await option(/^瓶/).tap({ trial: true })
  const { x, y } = (await option(/^箱/).boundingBox())!
  // In use, the sheet slides down and brings another row under the finger. Here it stands still, and the finger goes to that row.
  await page.addStyleTag({ content: '.sheet { transition-delay: 60s !important }' })
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await option(/^瓶/).tap()
  await page.touchscreen.tap(x + 5, y + 5)
  await page.clock.resume()
  await expect(option(/^瓶/)).toBeHidden()
  await expect(unit).toHaveText('瓶')
})
