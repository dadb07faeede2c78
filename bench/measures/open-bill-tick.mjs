import { work } from '../work.mjs'

export const name = 'A tick among 500 open bills with 200 chosen, against 20'
export const unit = 'ms'

/** Only the first `receivable` bills have an amount left to receive: 全选 leaves out the rest. */
function openBills(count, receivable) {
  return Array.from({ length: count }, (_, index) => ({
    recepayableId: String(index),
    billId: String(index),
    billCatId: 5,
    billCatName: '销售单',
    billNo: `XS${20240000 + index}`,
    businessTime: '2024-03-01 09:00:00',
    comegoName: '万家利市场部',
    lockAmount: 0,
    writeoffAbleAmount: index < receivable ? 12.34 + index : 0,
  }))
}

/** Unticks and ticks the rows in sight, one after the other. */
async function ticks(bench, bills) {
  const page = await bench.open('app', 'pages/mine/about')
  await page.route('**/query/writeoff/bill*', route => route.fulfill({ json: { success: true, result: bills } }))
  const visit = encodeURIComponent(encodeURIComponent(JSON.stringify({ customerId: '1', customerName: '万家利市场部', goVisit: 1 })))
  await page.goto(page.url().replace(/#.*/, `#/pages/receipt/selectBill/selectBill?params=${visit}`))
  const rows = page.getByText(/^XS\d/)
  await rows.nth(3).waitFor()
  await page.getByText('全选').tap()
  const places = await Promise.all([0, 1, 2, 3].map(index => rows.nth(index).boundingBox()))
  return () => work(page, count => page.touchscreen.tap(places[count % 4].x + 10, places[count % 4].y + 5))
}

export async function sides(bench) {
  return { app: await ticks(bench, openBills(500, 200)), plain: await ticks(bench, openBills(20, 20)) }
}
