import { expect, test } from './rig'

test('goods are bought, and their freight is owed to a carrier', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/purchase/list/index?add=true')
  await phone.tap('湘江饮品有限公司')
  await phone.tap(page => page.getByText('（C01）'))
  await phone.tap(page => page.locator('.goods-row').getByRole('textbox'))
  await phone.keys('5', '确定')
  await phone.tapFoot('选好了')
  await phone.tapFoot('去下单')
  await phone.tapFoot('保存并结算')
  await phone.tapFoot('费用结算')

  await phone.tap(page => page.getByLabel('运费应付金额'))
  await phone.keys('8', '0', '确定')
  await phone.tap('运费往来单位')
  await phone.tap('顺路物流')
  await phone.at('purchase/settlement/fright/index')
  await phone.tapFoot('确定')

  await phone.at('purchase/detail/index')
  await phone.see('顺路物流')
  expect(await phone.text()).toMatch(/运费挂账金额 ￥80/)

  await phone.pressBack()
  await phone.at('home/index')
})
