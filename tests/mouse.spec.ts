import { expect, logIn, test, top } from './support/app'

test.use({ hasTouch: true, isMobile: false, viewport: { width: 1200, height: 700 } })
test.beforeEach(({ page }) => logIn(page))

test('a mouse drags a common function to another place', async ({ page }) => {
  await top(page).getByLabel('设置常用功能').click()
  const cells = top(page).locator('.common-apps .cell')
  const first = await cells.first().textContent()
  await cells.first().hover()
  await page.mouse.down()
  const { x, y, width, height } = (await cells.nth(2).boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2, { steps: 8 })
  await page.mouse.up()
  await expect(cells.nth(2)).toHaveText(first!)
})

test('a mouse that is held on the shop code saves it', async ({ page }) => {
  await page.goto('/#/pages/mine/shopBarCode')
  await top(page).locator('.picture').hover()
  await page.mouse.down()
  await expect(page.getByText('二维码保存成功')).toBeVisible()
})
