import type { Locator } from '@playwright/test'
import { devices } from '@playwright/test'
import { acceptDate, awake, expect, logIn, test, text, top } from './support/app'
import { DOUBLE_TAP } from './support/sale'
import { swipeLeft } from './support/thumb'

// The platform lets a mouse draw rows aside only if the browser says that it runs on a computer.
test.use({ hasTouch: true, isMobile: false, viewport: { width: 1200, height: 700 }, userAgent: devices['Desktop Chrome'].userAgent })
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

test('who types or empties a date in the calendar of his computer gets no other one', async ({ page }) => {
  // Only there does the platform use the browser's own calendar.
  await page.evaluate(() => Object.defineProperty(navigator, 'platform', { value: 'Win32' }))
  await page.goto('/#/pages/system/company/company')
  const date = top(page).locator('uni-picker')
  await expect(date).toContainText(/^\d/)
  const known = (await date.textContent())!
  // The browser reports each digit of the year that is typed.
  for (const [typed, shown] of [['0002-03-07', known], ['2024-03-07', '2024-03-07'], ['', '']]) {
    await date.locator('input').fill(typed)
    await expect(date).toHaveText(shown)
  }
})

test('a date wheel that was left by 取消 stands at the old date when it opens again', async ({ page }) => {
  await page.goto('/#/pages/system/company/company')
  const field = top(page).locator('uni-picker')
  const date = field.getByText(/^\d{4}-\d\d-\d\d$/)
  const before = (await date.textContent())!
  await date.click()
  const month = page.locator('uni-picker-view-column').nth(1)
  await page.waitForTimeout(DOUBLE_TAP)
  const { width, height } = (await month.boundingBox())!
  await month.click({ position: { x: width / 2, y: height / 2 + 34 } })
  await page.waitForTimeout(DOUBLE_TAP)
  await page.locator('.uni-picker-action-cancel').click()
  await expect(month).toBeHidden()

  await date.click()
  await acceptDate(page)
  await expect(month).toBeHidden()
  await expect(date).toHaveText(before)
})

test('who clicks one day gets no period, whatever his mouse crosses on its way to 确认', async ({ page }) => {
  await page.goto('/#/pages/report/saleRanking/index')
  await text(page, '自定义').click()
  const calendar = top(page).locator('.uni-calendar')
  await calendar.locator('.uni-calendar__header-btn-box').first().click()
  await calendar.getByText('15', { exact: true }).click()
  await calendar.getByText('22', { exact: true }).hover()
  await text(page, '确认').click()
  await expect(top(page).getByText(/^\S+-15 至 \S+-15$/)).toBeVisible()
})

test('a mouse asks a chart for its shares, also on a computer with a touch screen', async ({ page }) => {
  await page.goto('/#/pages/report/dashboard/index')
  const ring = top(page).locator('.ring')
  const named = ring.locator('.name')
  await expect(named).toHaveText('主营业务成本')
  await ring.locator('canvas').scrollIntoViewIfNeeded()
  await expect(async () => {
    const { width, height } = (await ring.boundingBox())!
    await ring.click({ position: { x: width / 2 - 67, y: height / 2 } })
    await expect(named).not.toHaveText('主营业务成本', { timeout: 1000 })
  }).toPass()
})

async function drag(target: Locator, right: number) {
  const page = target.page()
  await awake(page)
  await target.hover()
  const { x, y, width, height } = (await target.boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x + width / 2 + right, y + height / 2, { steps: 8 })
  await page.mouse.up()
}

test('a mouse draws a row aside, and back by its button, without a click, and clicks though it slips', async ({ page }) => {
  await page.route(/printer\/save/, route => route.fulfill({ json: { success: false, message: '打印机离线' } }))
  await page.goto('/#/pages/print/cloud/printer')
  const row = top(page).locator('.uni-swipe', { has: page.locator('.printer-row') }).first()
  const remove = row.getByText('删除')
  await drag(row.locator('uni-switch'), -12)
  await expect(page.getByText('打印机离线')).toBeVisible()

  await drag(row, -150)
  await expect(remove).toBeInViewport({ ratio: 1 })
  // Past the end of the row.
  await drag(remove, 60)
  await expect(remove).not.toBeInViewport()

  // Such a computer may have a touch screen.
  await swipeLeft(page, row)
  await expect(remove).toBeInViewport({ ratio: 1 })
  await drag(remove, 12)
  await expect(top(page).getByText(/解绑吗？$/)).toBeVisible()
})

test('an Enter that ends a word of an input method ends nothing else', async ({ page }) => {
  await page.goto('/#/pages/customer/edit/edit')
  const name = top(page).locator('textarea').first()
  await name.click()
  const keys = await page.context().newCDPSession(page)
  const press = (type: 'keyDown' | 'keyUp', key: string, windowsVirtualKeyCode: number) => keys.send('Input.dispatchKeyEvent', { type, key, windowsVirtualKeyCode })
  await keys.send('Input.imeSetComposition', { text: 'ktv', selectionStart: 3, selectionEnd: 3 })
  await press('keyDown', 'Process', 229)
  await keys.send('Input.insertText', { text: 'KTV' })
  await press('keyUp', 'Enter', 13)
  await page.keyboard.type('8')
  await expect(name).toHaveValue('KTV8')
  // Safari tells of this key when the word has ended already.
  await press('keyDown', 'Process', 229)
  await press('keyUp', 'Enter', 13)
  await expect(name).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(name).not.toBeFocused()
})

test('Tab leads from one quantity to the next, and a mouse marks a remark without drawing its row aside', async ({ page }) => {
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).click()
  const quantities = top(page).locator('.goods-row').getByRole('textbox')
  await quantities.first().click()
  for (const key of ['5', 'Control+a', '2', 'Tab', '3'])
    await page.keyboard.press(key)
  await expect(quantities.first()).toHaveText('2')
  await expect(quantities.nth(1)).toHaveText('3')

  await top(page).getByText('选好了').click()
  const remark = top(page).locator('.uni-swipe input').first()
  await remark.fill('靠窗的货架')
  await drag(remark, -200)
  expect(await remark.evaluate((field: HTMLInputElement) => field.selectionEnd! - field.selectionStart!)).toBe(5)
  await expect(top(page).getByText('删除').first()).not.toBeInViewport()
})
