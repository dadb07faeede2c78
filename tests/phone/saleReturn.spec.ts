import type { Phone } from './rig'
import { expect, test } from './rig'

async function chooseSale(phone: Phone) {
  await phone.logIn()
  await phone.open('/pages/sale/list/list?add=true&billCatId=6')
  await phone.at('components/customer/index')
  await phone.tap(page => page.getByRole('button', { name: '更多' }))
  await phone.tap('调入')
  await phone.tap('销售单')
  // In place of scrolling down to a sale without dated goods.
  await phone.fill(page => page.locator('.pub-search input'), '带赠品，可整单退')
  await phone.page.locator('.pub-search input').press('Enter')
  await expect(phone.page.locator('.source-card')).toHaveCount(1)
  await phone.tap(page => page.locator('.source-card'))
}

test('a whole sale is taken back in nine taps from the customer page', async ({ phone }) => {
  await chooseSale(phone)
  for (const text of ['下一步', '全选', '确定', '去下单', '保存'])
    await phone.tapFoot(text)

  await phone.at('sale/return/detail/detail')
  expect(await phone.text()).toMatch(/四方坪超市.*麓下啤酒.*赠送.*银丝挂面.*退货合计 ￥[1-9]/)
})

test('an offered line shows its price in the unit that is chosen for it', async ({ phone }) => {
  await chooseSale(phone)
  await phone.tapFoot('下一步')
  const row = await phone.see(page => page.locator('.offer-row').filter({ hasText: '麓下啤酒' }))
  await expect(row.locator('.price')).toContainText('/箱')

  await phone.tap(() => row.locator('.unit'))
  await phone.tap(page => page.locator('.pub-popup--open').getByText('罐', { exact: true }))
  await expect(row.locator('.unit')).toContainText('罐')
  await expect(row.locator('.price')).toContainText('/罐')
})
