import { timeToPage } from '../bench.mjs'
import { openBills } from '../sale.mjs'

export const name = 'A tap that opens a bill of 300 lines to edit it'
export const unit = 'ms'

export function sides(bench) {
  return {
    async app() {
      const page = await openBills(bench)
      await page.waitForLoadState('networkidle')
      const bill = page.locator('.list-rows .card').filter({ hasText: '已保存' }).first()
      const time = await timeToPage(bill, 'pages/sale/edit/edit', '.line-row')
      await page.context().close()
      return time
    },
    async plain() {
      const page = await bench.open('plain', 'pages/first')
      await page.waitForLoadState('networkidle')
      const time = await timeToPage(page.locator('.usable').last(), 'pages/second')
      await page.context().close()
      return time
    },
  }
}
