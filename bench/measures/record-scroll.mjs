import { repeated } from '../sale.mjs'
import { worstFrame } from '../work.mjs'

export const name = 'The worst frame of a flick through 1,000 goods, against a bare list'
export const unit = 'ms'

export async function sides(bench) {
  const goods = await bench.open('app', 'pages/mine/about')
  await goods.route('**/goods/listPage**', async route => route.fulfill({ json: repeated(await (await route.fetch()).json(), 1000) }))
  await goods.goto(goods.url().replace(/#.*/, '#/pages/good/list/list'))
  await goods.getByText('共 1000 条').waitFor()

  const list = await bench.open('kit', 'pages/list')
  await list.locator('.row').first().waitFor()
  return { app: () => worstFrame(goods), plain: () => worstFrame(list) }
}
