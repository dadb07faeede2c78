import { row } from '../support/records'
import { expect, test } from './rig'

test('goods are added with their unit and price', async ({ phone }) => {
  const name = `手机新品${Date.now() % 1e8}`
  const field = (label: string) => (page: typeof phone.page) => row(page.locator('body'), label)

  await phone.logIn()
  await phone.open('/pages/good/list/list')
  await phone.tap(page => page.getByLabel('新增'))
  await phone.fill(page => field('名称')(page).locator('textarea'), name)
  await phone.tap(field('分类'))
  await phone.tap('茶饮料')
  await phone.tap(field('品牌'))
  await phone.tap('云脚')
  await phone.tap(field('单位'))
  await phone.tap('瓶')

  await phone.tap('价格管理')
  await phone.tap(page => page.getByLabel('批发价 瓶'))
  await phone.tap(page => field('批发价')(page).getByRole('textbox'))
  await phone.keys('8', '确定')
  await phone.tap(page => page.locator('.pub-popup--open').getByText('确定'))
  await phone.tapFoot('保存')

  await phone.at('good/list/list')
  await phone.tap(name)
  await phone.at('good/detail/detail')
  await phone.tap('价格管理')
  expect(await phone.text()).toMatch(/批发价 8 .*餐饮价 8.4/)
})
