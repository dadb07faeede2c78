import { keySides } from '../keys.mjs'
import { openGoods } from '../sale.mjs'

export const name = 'A key among 500 goods and 60 quantities, against a plain input'
export const unit = 'ms'

export async function sides(bench) {
  const goods = await openGoods(bench)
  // In the middle of the page, where nothing has to scroll: the keyboard would go down.
  await goods.waitForTimeout(500)
  await goods.touchscreen.tap(315, 380)
  return keySides(bench, goods)
}
