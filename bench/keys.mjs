import { work } from './work.mjs'

/** Two digits are typed and then deleted, over and over. */
const isDigit = count => count % 4 < 2

/** Compares keys on `page`, where the number keyboard is just opening for a field, with keys in a plain input. */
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

/** Ten letters are typed and then deleted, over and over. */
const letterAt = count => count % 20 < 10 ? 'a' : 'Backspace'

/** Compares letters typed into the focused field of `page` with letters typed into a plain input. */
export async function letterSides(bench, page) {
  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(page, count => page.keyboard.press(letterAt(count))),
    plain: () => work(field, count => field.keyboard.press(letterAt(count))),
  }
}
