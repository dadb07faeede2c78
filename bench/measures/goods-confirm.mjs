import { timeToPage } from '../bench.mjs'
import { openGoods } from '../sale.mjs'

export const name = 'Putting 60 typed lines on a bill, against opening an empty page'
export const unit = 'ms'

export async function sides(bench) {
  const first = await openGoods(bench)
  // What is typed is kept on the phone once the typing rests.
  await first.waitForTimeout(1000)
  const typed = await first.context().storageState()
  await first.context().close()

  async function confirm() {
    const page = await bench.open('app', 'pages/sale/goods/select', typed)
    await page.locator('.goods-row').first().waitFor()
    await page.waitForLoadState('networkidle')
    const time = await timeToPage(page.getByText('选好了'), 'pages/sale/add/goodsList')
    await page.context().close()
    return time
  }

  async function open() {
    const page = await bench.open('plain', 'pages/first')
    await page.waitForLoadState('networkidle')
    const time = await timeToPage(page.locator('.usable'), 'pages/second')
    await page.context().close()
    return time
  }

  return { app: confirm, plain: open }
}
