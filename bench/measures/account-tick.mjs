import { work } from '../work.mjs'

export const name = 'A tick among 2,000 bills of an account, against 20'
export const unit = 'ms'

function openBills(count) {
  return Array.from({ length: count }, (_, index) => ({
    id: String(index),
    billId: String(index),
    billCatId: 5,
    billCatName: '销售单',
    billNo: `XS${20240000 + index}`,
    billTime: '2024-03-01 09:00:00',
    billAmount: 12.34 + index,
    unsettledAmount: 12.34 + index,
    ableAmount: 12.34 + index,
  }))
}

/** Ticks and unticks the rows in sight, one after the other. */
async function ticks(bench, records) {
  const page = await bench.open('app', 'pages/report/customerAccounting/list/list')
  await page.getByText('K1001').waitFor()
  await page.route('**/report/task/realtime*', route => route.fulfill({ json: { success: true, result: { records, total: records.length, aggregate: {} } } }))
  await page.getByText('K1001').tap()
  const rows = page.getByText(/^XS\d/)
  await rows.nth(3).tap()
  const places = await Promise.all([0, 1, 2, 3].map(index => rows.nth(index).boundingBox()))
  return () => work(page, count => page.touchscreen.tap(places[count % 4].x + 10, places[count % 4].y + 5))
}

export async function sides(bench) {
  return { app: await ticks(bench, openBills(2000)), plain: await ticks(bench, openBills(20)) }
}
