import { keySides } from '../keys.mjs'
import { openGoods } from '../sale.mjs'

export const name = 'A key among 500 goods and 60 quantities, against a plain input'
export const unit = 'ms'

export async function sides(bench) {
  const goods = await openGoods(bench)
  // Taps a quantity in the middle of the page: one at the edge would make the page scroll, which closes the keyboard.
  await goods.waitForTimeout(500)
  await goods.touchscreen.tap(315, 380)
  return keySides(bench, goods)
}
