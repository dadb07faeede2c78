import { expect, test } from './rig'

test('the dashboard has figures and charts, and the statistics lead down to a bill', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/report/dashboard/index')
  await expect.poll(() => phone.text()).toMatch(/销售净额\s*￥[\d,]+/)
  await expect(phone.page.locator('canvas').first()).toBeVisible()

  await phone.open('/pages/report/saleCount/index')
  await phone.tap(page => page.locator('.count-item'))
  await phone.at('saleCount/detail/index')
  await phone.tap(page => page.getByText(/^XS\d+$/))
  await phone.at('sale/detail/detail')
})
