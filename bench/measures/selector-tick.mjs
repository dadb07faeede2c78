import { customers, SELECTOR } from '../customers.mjs'
import { work } from '../work.mjs'

export const name = 'A tick in a selector of 2,000 rows, against a bare list'
export const unit = 'ms'

/** Ticks the rows in sight, one after the other. */
async function ticks(page, rows) {
  await rows.nth(4).waitFor()
  const places = await Promise.all([0, 1, 2, 3, 4].map(async (index) => {
    const { x, y, height } = await rows.nth(index).boundingBox()
    return [x + 60, y + height / 2]
  }))
  return () => work(page, count => page.touchscreen.tap(...places[count % places.length]))
}

export async function sides(bench) {
  const selector = await bench.open('app', 'pages/mine/about')
  await selector.route('**/customer/listPage**', route => route.fulfill({ json: customers }))
  await selector.goto(selector.url().replace(/#.*/, `#${SELECTOR.replaceAll('%', '%25')}`))
  const list = await bench.open('kit', 'pages/ticks')
  return {
    app: await ticks(selector, selector.getByText(/^客户\d/)),
    plain: await ticks(list, list.locator('.row')),
  }
}
