import { work } from '../work.mjs'

export const name = 'A key on a page of 60 numeric inputs, against a plain one'
export const unit = 'ms'

/** Ten digits are typed and then deleted, over and over. */
const keyAt = count => count % 20 < 10 ? '7' : 'Backspace'

export async function sides(bench) {
  const quantities = await bench.open('kit', 'pages/quantities')
  await quantities.locator('.quantity').first().tap()
  const keys = quantities.locator('.digital-keyboard .key')
  const spots = {
    7: keys.getByText('7', { exact: true }),
    Backspace: keys.nth(3),
  }
  await spots[7].tap()
  const middles = Object.fromEntries(await Promise.all(Object.entries(spots).map(async ([name, key]) => {
    const { x, y, width, height } = await key.boundingBox()
    return [name, [x + width / 2, y + height / 2]]
  })))

  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(quantities, count => quantities.touchscreen.tap(...middles[keyAt(count)])),
    plain: () => work(field, count => field.keyboard.press(keyAt(count))),
  }
}
