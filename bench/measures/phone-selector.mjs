import { customers, SELECTOR } from '../customers.mjs'
import { loadWords } from '../phone.mjs'

export const name = 'Phone: rows drawn in a selector of 2,000 after a long way, against a bare list'
export const unit = 'rows'

const STEP = 2000

export async function sides(bench) {
  const { logIn, top } = await loadWords()
  const selector = await bench.phone('app')
  await selector.page.route('**/customer/listPage*', route => route.fulfill({ json: customers }))
  await logIn(selector.page)
  await selector.open(SELECTOR)

  const list = await bench.phone('kit')
  await list.start()
  await list.open('pages/ticks')

  async function drawn(phone, row) {
    await top(phone.page).evaluate((_, step) => scrollBy(0, step), STEP)
    await phone.settled()
    return top(phone.page).locator(row).count()
  }
  return { app: () => drawn(selector, '.selector-row'), plain: () => drawn(list, '.row') }
}
