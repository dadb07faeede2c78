const GOODS = 500
const QUANTITIES = 60
const BILLS = 1000

/** The answer with so many records: those of the sample data, over and over, each with ids of its own. */
export function repeated(answer, count) {
  const { records } = answer.result
  const many = Array.from({ length: count }, (_, index) => {
    const record = records[index % records.length]
    return { ...record, id: `${record.id}${index}`, goodsId: index < records.length ? record.goodsId : `${record.goodsId}${index}` }
  })
  return { ...answer, result: { ...answer.result, records: many, total: count } }
}

export function repeatRecords(count) {
  return async route => route.fulfill({ json: repeated(await (await route.fetch()).json(), count) })
}

/** A sale bill whose goods are being chosen, with quantities typed into 60 fields. */
export async function openGoods(bench) {
  const page = await bench.open('app', 'pages/sale/list/list?add=true')
  await page.route('**/goods/app/sale/list/page**', repeatRecords(GOODS))
  await page.getByText('阳光超市', { exact: true }).tap()
  await page.locator('.goods-row').first().waitFor()
  const key = page.locator('.digital-keyboard').getByText('1', { exact: true })
  for (let typed = 0; typed < QUANTITIES;) {
    await page.getByRole('textbox').filter({ hasText: '录入数量' }).first().evaluate((field) => {
      field.scrollIntoView({ block: 'center' })
      field.click()
    })
    // Scrolling the previous field out of sight closes the keyboard: then the next round taps the new field once more.
    typed += await key.tap({ timeout: 500 }).then(() => 1, () => 0)
  }
  return page
}

/** The list of sale bills, which has loaded a thousand of them. */
export async function openBills(bench) {
  const page = await bench.open('app', 'pages/mine/about')
  await page.route('**/bill/sale/list/page**', repeatRecords(BILLS))
  await page.goto(page.url().replace(/#.*/, '#/pages/sale/list/list'))
  await page.locator('.swipe-rows .card').getByText(/^XS/).first().waitFor()
  return page
}
