import { work } from './work.mjs'

/** Two digits, and off with them again. */
const isDigit = count => count % 4 < 2

/** Keys into the field of that page whose keyboard is coming up, and into a plain input. */
export async function keySides(bench, page) {
  await page.locator('.digital-keyboard').waitFor()
  await page.waitForTimeout(500)
  const keys = page.locator('.digital-keyboard .key')
  const middle = async (key) => {
    const { x, y, width, height } = await key.boundingBox()
    return [x + width / 2, y + height / 2]
  }
  const [digit, backspace] = [await middle(keys.getByText('7', { exact: true })), await middle(keys.nth(3))]

  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(page, count => page.touchscreen.tap(...isDigit(count) ? digit : backspace)),
    plain: () => work(field, count => field.keyboard.press(isDigit(count) ? '7' : 'Backspace')),
  }
}

/** Ten letters, and off with them again. */
const letterAt = count => count % 20 < 10 ? 'a' : 'Backspace'

/** Letters into the field of that page that has the focus, and into a plain input. */
export async function letterSides(bench, page) {
  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(page, count => page.keyboard.press(letterAt(count))),
    plain: () => work(field, count => field.keyboard.press(letterAt(count))),
  }
}
