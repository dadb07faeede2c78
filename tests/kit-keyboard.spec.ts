import type { Page } from '@playwright/test'
import { expect, test } from './support/app'
import { scanQuickly } from './support/barcodes'
import { key, pressKeys } from './support/sale'
import { openKit } from './support/showcase'
import { tapTwice } from './support/thumb'

/** Types without a pause; a thumb lifts only once the other one is down. */
async function typeWithTwoThumbs(page: Page, labels: string) {
  // Waits until the keyboard has come to rest.
  await key(page, labels[0]).tap({ trial: true })
  const spots = await Promise.all([...labels].map(async (label, id) => {
    const { x, y, width, height } = (await key(page, label).boundingBox())!
    return { id, x: x + width / 2, y: y + height / 2 }
  }))
  const screen = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd', spot: (typeof spots)[number]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: [spot] })
  for (const [i, spot] of spots.entries()) {
    await touch('touchStart', spot)
    if (i > 0)
      await touch('touchEnd', spots[i - 1])
  }
  await touch('touchEnd', spots.at(-1)!)
}

test('the keyboard keeps up with two thumbs: no key is lost, doubled or out of order', async ({ page }) => {
  const section = (await openKit(page))('DigitalKeyboard')
  await section.getByText('请输入2').tap()
  const number = '9021748365501127'
  await typeWithTwoThumbs(page, number)
  await expect(section.getByText(`value：${number}`)).toBeVisible()
})

test('keys that make no number are refused, and the number goes to the input that was tapped last', async ({ page }) => {
  const section = (await openKit(page))('DigitalKeyboard')
  const [first, second] = [0, 1].map(index => section.locator('.pub-digital-input').nth(index))
  const keyboard = page.locator('.digital-keyboard')

  // The first key replaces the old value.
  await first.tap()
  await pressKeys(page, '-1-..567')
  await expect(section.getByText('value：-1.56')).toBeVisible()

  await second.tap()
  await pressKeys(page, '8.')
  await first.tap()
  await expect(section.getByText('value：8', { exact: true })).toBeVisible()
  await pressKeys(page, '3')
  await key(page, '确定').tap()
  await expect(keyboard).toBeHidden()
  await expect(first).toContainText('3')
  await expect(second).toContainText('8')
  await expect(section.getByText('value：3', { exact: true })).toBeVisible()
})

test('the next key replaces a number that was tapped twice, and goes behind one that was tapped again later', async ({ page }) => {
  await page.clock.install()
  const section = (await openKit(page))('DigitalKeyboard')
  const field = section.locator('.pub-digital-input').first()
  await field.tap()
  await pressKeys(page, '12')
  await key(page, '确定').tap()

  await tapTwice(page, field.getByRole('textbox'), page.locator('.digital-keyboard'))
  await pressKeys(page, '34')
  await expect(field).toHaveText('34')
  await page.clock.fastForward(1000)
  const { x, y, height } = (await field.getByText('34').last().boundingBox())!
  await page.touchscreen.tap(x + 1, y + height / 2)
  await pressKeys(page, '5')
  await expect(field).toHaveText('534')
})

test('a scanned code leaves nothing in the number, however late the busy page hears its keys', async ({ page }) => {
  const section = (await openKit(page))('DigitalKeyboard')
  const field = section.locator('.pub-digital-input').first()
  await field.tap()
  await pressKeys(page, '2')
  await page.evaluate(() => addEventListener('keydown', () => {
    const end = performance.now() + 200
    while (performance.now() < end);
  }, { once: true }))
  for (const end of ['Enter', 'Tab']) {
    await scanQuickly(page, '6927992030502', end)
    await expect(field).toHaveText('2')
  }
})
