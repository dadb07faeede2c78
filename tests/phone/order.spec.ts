import { expect, test } from './rig'

test('an order is taken, and a sale is made from it', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/saleOrder/list/list?add=true')
  await phone.tap('阳光超市')
  await phone.tap(page => page.locator('.goods-row').getByRole('textbox'))
  await phone.keys('6', '确定')
  await phone.tapFoot('选好了')
  await phone.tapFoot('去下单')
  await phone.tap(page => page.locator('.form-row').filter({ hasText: '预售主题' }))
  await phone.tap('中秋礼盒')
  await phone.tapFoot('生效')
  await phone.at('saleOrder/detail/detail')
  const [, amount] = /销售金额 (￥[\d.]+)/.exec(await phone.text())!

  await phone.open('/pages/sale/list/list?add=true')
  await phone.tap(page => page.getByRole('button', { name: '更多' }))
  await phone.tap('调入')
  await phone.tap('销售订单')
  await phone.tap(page => page.locator('.source-card').filter({ hasText: '阳光超市' }))
  await phone.tap('全选')
  await phone.tapFoot('确定')
  await phone.at('sale/add/goodsList')
  expect(await phone.text()).toContain(amount)
})
