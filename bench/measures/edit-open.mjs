import { timeToPage } from '../bench.mjs'
import { findBill } from '../editing.mjs'

export const name = 'A tap that opens a bill of 300 lines to edit it'
export const unit = 'ms'

async function open(opener, target, part) {
  await opener.page().waitForLoadState('networkidle')
  const time = await timeToPage(opener, target, part)
  await opener.page().context().close()
  return time
}

export function sides(bench) {
  return {
    app: async () => open(await findBill(bench), 'pages/sale/edit/edit', '.line-row'),
    plain: async () => open((await bench.open('plain', 'pages/first')).locator('.usable').last(), 'pages/second'),
  }
}
