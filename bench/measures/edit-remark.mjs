import { findBill } from '../editing.mjs'
import { letterSides } from '../keys.mjs'

export const name = 'A key in the remarks of a bill of 300 lines, against a plain input'
export const unit = 'ms'

export async function sides(bench) {
  const listed = await findBill(bench)
  const bill = listed.page()
  await listed.tap()
  await bill.locator('.line-row').first().waitFor()
  await bill.locator('textarea').last().tap()

  return letterSides(bench, bill)
}
