import { expect, test } from './rig'

test('goods are counted, and the difference is booked', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/inventoryCheck/list/index')
  await phone.tap(page => page.getByLabel('新增单据'))
  await phone.tap('选择商品')
  await phone.tap(page => page.locator('.choosing-row').getByRole('textbox'))
  await phone.keys('3', '确定')
  await phone.tapFoot('添加完成')
  expect(await phone.text()).toContain('盘点商品: 1种')

  await phone.tapFoot('保存')
  await phone.at('inventoryCheck/detail/index')
  await phone.tapFoot('盈亏比对')
  await phone.at('inventoryProfitLoss/comparison')
  await phone.tapFoot('生成盈亏单')
  await phone.at('inventoryProfitLoss/add/add')
  expect(await phone.text()).toContain('盈亏金额处理')
})
