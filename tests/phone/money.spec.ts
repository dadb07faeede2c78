import { expect, test } from './rig'

test('a customer\'s bills are paid in cash', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/receipt/selectType/selectType')
  await phone.tap('收客户欠款')
  await phone.fill(page => page.locator('.pub-search input'), '侯家塘')
  await phone.page.locator('.pub-search input').press('Enter')
  await phone.tap('侯家塘餐馆')
  await phone.tap(page => page.locator('.choice-foot .all'))
  await phone.tapFoot('确定')
  await phone.tapFoot('下一步')
  await phone.tap('入现金账户')
  await phone.tap('总部现金')
  await phone.tap(page => page.locator('.pub-popup').getByText('确定'))
  await phone.tapFoot('生效')
  await phone.see('收款单详情')
  expect(await phone.text()).toMatch(/侯家塘餐馆.*取消生效/)

  await phone.pressBack()
  await phone.at('home/index')
})
