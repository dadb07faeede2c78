import { expect, test } from './rig'

test('a whole sale is taken back in nine taps from the customer page', async ({ phone }) => {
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
  for (const text of ['下一步', '全选', '确定', '去下单', '保存'])
    await phone.tapFoot(text)

  await phone.at('sale/return/detail/detail')
  expect(await phone.text()).toMatch(/四方坪超市.*麓下啤酒.*赠送.*银丝挂面.*退货合计 ￥[1-9]/)
})
