import { keySides } from '../keys.mjs'

export const name = 'A key among 300 returnable lines, against a plain input'
export const unit = 'ms'

const LINES = 300
/** More than the measure types, so that no quantity is refused as too large. */
const SOLD = 1000

async function manyLines(route) {
  const answer = await (await route.fetch()).json()
  const [line] = answer.result.billDetail
  const billDetail = Array.from({ length: LINES }, (_, index) => ({ ...line, id: `${line.id}${index}`, quantity: SOLD * line.unitConvert }))
  await route.fulfill({ json: { ...answer, result: { ...answer.result, billDetail } } })
}

export async function sides(bench) {
  const page = await bench.open('app', 'pages/sale/list/list?add=true&billCatId=6')
  await page.route('**/bill/sale/detail/byid**', manyLines)
  await page.getByRole('button', { name: '更多' }).tap()
  for (const text of ['调入', '销售单'])
    await page.getByText(text, { exact: true }).tap()
  await page.locator('.source-card').filter({ hasText: /XS\d/ }).first().tap()
  await page.locator('.source-card.chosen').waitFor()
  await page.getByText('下一步').tap()
  await page.locator('.offer-row').getByRole('textbox').nth(1).tap()
  return keySides(bench, page)
}
