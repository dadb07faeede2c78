import { work } from '../work.mjs'

export const name = 'A tick among the 200 bills of a delivery, against a bare list'
export const unit = 'ms'

/** Ticks the rows in sight, one after the other. */
async function ticks(page, rows) {
  await rows.nth(2).waitFor()
  const places = await Promise.all([0, 1, 2].map(async (index) => {
    const { x, y, height } = await rows.nth(index).boundingBox()
    return [x + 60, y + height / 2]
  }))
  return () => work(page, count => page.touchscreen.tap(...places[count % places.length]))
}

export async function sides(bench) {
  const delivery = await bench.open('app', 'pages/delivery/myList/myList')
  await delivery.getByText('已出车', { exact: true }).tap()
  await delivery.getByText('节前铺货，两百单').tap()
  await delivery.waitForURL(/info\/info/)
  await delivery.goto(delivery.url().replace('info/info', 'settlement/settlement'))
  const list = await bench.open('kit', 'pages/ticks')
  return {
    app: await ticks(delivery, delivery.locator('.ticked-card')),
    plain: await ticks(list, list.locator('.row')),
  }
}
