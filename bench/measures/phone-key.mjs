import { loadWords } from '../phone.mjs'
import { repeatRecords } from '../sale.mjs'

export const name = 'Phone: sent for a key among 500 goods, against a lone input'
export const unit = 'B'

const GOODS = 500

export async function sides(bench) {
  const { key, logIn, openPage, settled, text, top } = await loadWords()

  async function press(page, pressed) {
    await pressed.tap()
    await settled(page)
  }

  /** Bytes that cross the bridge for a key, in the mean of a digit and its removal. */
  async function bytesPerKey({ page, windows }) {
    const before = windows.bytesSent
    await press(page, key(page, '7'))
    await press(page, top(page).locator('.digital-keyboard .key').nth(3))
    return (windows.bytesSent - before) / 2
  }

  const goods = await bench.phone('app')
  await goods.page.route('**/goods/app/sale/list/page*', repeatRecords(GOODS))
  await logIn(goods.page)
  await openPage(goods.page, 'pages/sale/list/list?add=true')
  await text(goods.page, '阳光超市').tap()
  await top(goods.page).locator('.goods-row').getByRole('textbox').first().tap()
  await press(goods.page, key(goods.page, '1'))

  const lone = await bench.phone('kit')
  await lone.start()
  await lone.open('pages/quantity')
  await top(lone.page).getByRole('textbox').tap()
  await press(lone.page, key(lone.page, '1'))

  return { app: () => bytesPerKey(goods), plain: () => bytesPerKey(lone) }
}
