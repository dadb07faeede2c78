import { findBill } from '../editing.mjs'
import { work } from '../work.mjs'

export const name = 'A key in the remarks of a bill of 300 lines, against a plain input'
export const unit = 'ms'

/** Ten letters, and off with them again. */
const keyAt = count => count % 20 < 10 ? 'a' : 'Backspace'

export async function sides(bench) {
  const listed = await findBill(bench)
  const bill = listed.page()
  await listed.tap()
  await bill.locator('.line-row').first().waitFor()
  await bill.locator('textarea').last().tap()

  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(bill, count => bill.keyboard.press(keyAt(count))),
    plain: () => work(field, count => field.keyboard.press(keyAt(count))),
  }
}
