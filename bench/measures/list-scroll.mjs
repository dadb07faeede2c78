import { openBills } from '../sale.mjs'
import { worstFrame } from '../work.mjs'

export const name = 'The worst frame of a flick through 1,000 bills, against a bare list'
export const unit = 'ms'

export async function sides(bench) {
  const bills = await openBills(bench)
  const list = await bench.open('kit', 'pages/list')
  await list.locator('.row').first().waitFor()
  return { app: () => worstFrame(bills), plain: () => worstFrame(list) }
}
