import { keySides } from '../keys.mjs'

export const name = 'A key among the 300 lines of an order being imported, against a plain input'
export const unit = 'ms'

/** More than the measure types, so that no quantity is refused as too large. */
const LEFT = 1000

async function plentyLeft(route) {
  const answer = await (await route.fetch()).json()
  for (const line of answer.result.billDetail)
    line.shippableQuantity = LEFT * line.unitConvert
  await route.fulfill({ json: answer })
}

export async function sides(bench) {
  const page = await bench.open('app', 'pages/sale/list/list?add=true')
  await page.route('**/bill/sale/order/detail/byid**', plentyLeft)
  await page.getByRole('button', { name: '更多' }).tap()
  for (const text of ['调入', '销售订单', '三百行的订货会订单'])
    await page.getByText(text, { exact: true }).tap()
  await page.locator('.offer-row').getByRole('textbox').nth(1).tap()
  return keySides(bench, page)
}
