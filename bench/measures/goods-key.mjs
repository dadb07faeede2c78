import { openGoods } from '../sale.mjs'
import { work } from '../work.mjs'

export const name = 'A key among 500 goods and 60 quantities, against a plain input'
export const unit = 'ms'

/** Two digits, and off with them again. */
const isDigit = count => count % 4 < 2

export async function sides(bench) {
  const goods = await openGoods(bench)
  // In the middle of the page, where nothing has to scroll: the keyboard would go down.
  await goods.waitForTimeout(500)
  await goods.touchscreen.tap(315, 380)
  await goods.locator('.digital-keyboard').waitFor()
  await goods.waitForTimeout(500)
  const keys = goods.locator('.digital-keyboard .key')
  const middle = async (key) => {
    const { x, y, width, height } = await key.boundingBox()
    return [x + width / 2, y + height / 2]
  }
  const [digit, backspace] = [await middle(keys.getByText('7', { exact: true })), await middle(keys.nth(3))]

  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(goods, count => goods.touchscreen.tap(...isDigit(count) ? digit : backspace)),
    plain: () => work(field, count => field.keyboard.press(isDigit(count) ? '7' : 'Backspace')),
  }
}
