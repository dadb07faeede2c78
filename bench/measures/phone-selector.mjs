import { customers, SELECTOR } from '../customers.mjs'

export const name = 'Phone: rows drawn in a selector of 2,000 after a long way, against a bare list'
export const unit = 'rows'

const STEP = 2000

export async function sides(bench) {
  const selector = await bench.phone('app')
  selector.network.intercept('customer/listPage', () => Response.json(customers))
  await selector.logIn()
  await selector.open(SELECTOR)

  const list = await bench.phone('kit')
  await list.boot()
  list.runApp()
  await list.settled()
  await list.open('/pages/ticks')

  async function drawn(phone, row) {
    await phone.page.evaluate(step => scrollBy(0, step), STEP)
    await phone.settled()
    return phone.page.locator(row).count()
  }
  return { app: () => drawn(selector, '.selector-row'), plain: () => drawn(list, '.row') }
}
