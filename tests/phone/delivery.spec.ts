import { deliveryOn } from '../support/delivery'
import { expect, test } from './rig'

test('a whole bill is refused at the door, and the delivery is finished', async ({ phone }) => {
  await phone.logIn()
  await phone.open(`/pages/delivery/info/info?id=${deliveryOn('望城午班线')}&strictMode=false`)
  await phone.tapFoot('对单缴款')
  await phone.tap(page => page.getByText('改单').first())
  await phone.at('sale/specialEdit/specialEdit')
  await phone.tap('整退')
  await phone.tapFoot('改单保存')
  await phone.at('delivery/payBill/payBill')
  expect(await phone.text()).toMatch(/香樟便利店\s*• 拒收.*?¥0\s/)
  await phone.tapFoot('配送完成')
  await phone.at('delivery/statistics/statistics')
  await phone.tapFoot('配送完成')
  await phone.tap('确定')
  await phone.at('delivery/info/info')
  await phone.see('已配送')
})

test('a keeper ticks goods off a task of two hundred lines', async ({ phone }) => {
  await phone.logIn('赵小兵')
  await phone.open('/pages/picking/mine/task')
  await phone.tap('拣货中')
  await phone.tap(page => page.locator('.task-card').last())
  await phone.tap(page => page.locator('.task-row').first())
  expect(await phone.text()).toMatch(/200种\s*需拣商品\s*1种\s*已拣商品/)
})
