import { keySides } from '../keys.mjs'

export const name = 'A key among the 500 lines of a purchase order, against a plain input'
export const unit = 'ms'

const LINES = 500

async function lengthen(route) {
  const answer = await (await route.fetch()).json()
  const lines = answer.result.billDetail
  const billDetail = Array.from({ length: LINES }, (_, index) => {
    const line = lines[index % lines.length]
    return { ...line, id: `${line.id}${index}`, busiOrderGoodsId: `${line.id}${index}` }
  })
  await route.fulfill({ json: { ...answer, result: { ...answer.result, billDetail } } })
}

export async function sides(bench) {
  const page = await bench.open('app', 'pages/purchase/list/index?add=true')
  await page.route('**/bill/purchase/order/detail/byid**', lengthen)
  await page.getByLabel('更多').tap()
  for (const text of ['调入', '采购订单'])
    await page.getByText(text, { exact: true }).tap()
  await page.locator('.source-card').first().tap()
  await page.getByText('全选', { exact: true }).tap()
  const field = page.locator('.offer-row').nth(1).getByRole('textbox').last()
  await field.tap()
  await page.locator('.digital-keyboard').getByText('清空', { exact: true }).tap()
  return keySides(bench, page)
}
