import { repeated } from '../sale.mjs'

export const name = 'Phone: sent for a key among 500 goods, against a lone input'
export const unit = 'B'

const GOODS = 500

/** Bytes that cross the bridge for a key, in the mean of a digit and its removal. */
async function bytesPerKey(phone) {
  const before = phone.windows.bytesSent
  await phone.keys('7')
  await phone.tap(page => page.locator('.digital-keyboard .key').nth(3))
  return (phone.windows.bytesSent - before) / 2
}

export async function sides(bench) {
  const goods = await bench.phone('app')
  goods.network.intercept('goods/app/sale/list/page', async (_, pass) => Response.json(repeated(await (await pass()).json(), GOODS)))
  await goods.logIn()
  await goods.tap('开销售单')
  await goods.tap('阳光超市')
  await goods.tap(page => page.locator('.goods-row').getByRole('textbox'))
  await goods.keys('1')

  const lone = await bench.phone('kit')
  await lone.boot()
  lone.runApp()
  await lone.settled()
  await lone.open('/pages/quantity')
  await lone.tap(page => page.getByRole('textbox'))
  await lone.keys('1')

  return { app: () => bytesPerKey(goods), plain: () => bytesPerKey(lone) }
}
