import type { Bill, Line } from '@/api/bill'
import type { Delivery } from '@/api/delivery'
import { idOf } from '../../backend/kit/make'
import { Client } from '../../backend/testing/client'
import { expect, logIn, openPage, restart, test, text, top } from '../support/app'
import { deliveryOn } from '../support/delivery'
import { chooseOrder } from '../support/order'
import { row } from '../support/records'
import { keyIn, tapFoot } from '../support/sale'

test('a whole bill is refused at the door, and the delivery is finished', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/info/info?id=${deliveryOn('望城午班线')}&strictMode=false`)
  await tapFoot(page, '对单缴款')
  await text(page, '改单').first().tap()
  await expect(page).toHaveURL(/sale\/specialEdit/)
  await top(page).locator('.sums-card .amount').tap()
  // The card unfolds slowly.
  await expect(text(page, '抹零金额')).toBeInViewport({ ratio: 1 })
  await text(page, '抹零金额').tap()
  await keyIn(page, '0.7')
  await expect(top(page).locator('.sums-card')).toContainText(/抹零金额\s*￥0.7/)
  await text(page, '整退').tap()
  await tapFoot(page, '改单保存')
  await expect(page).toHaveURL(/delivery\/payBill/)
  const refused = top(page).locator('.plain-card').first()
  await expect(refused).toContainText(/香樟便利店\s*• 拒收/)
  await expect(refused.locator('.amount')).toHaveText('¥0')
  await tapFoot(page, '配送完成')
  await expect(page).toHaveURL(/delivery\/statistics/)
  await tapFoot(page, '配送完成')
  await text(page, '确定').tap()
  await expect(page).toHaveURL(/delivery\/info/)
  await expect(text(page, '已配送').first()).toBeVisible()
})

test('what came along with refused goods goes back with them', async ({ page, baseURL }) => {
  const manager = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  const lockId = deliveryOn('芙蓉午班线')
  const { billDetail: [{ saleSalingBillId }] = [] } = await manager.get<Delivery>(`bill/delivery/detail/byid?id=${lockId}`)
  const stored = () => manager.get<Bill>(`bill/sale/detail/byid?id=${saleSalingBillId}`)
  const bill = await stored()
  const wine = { id: '1', goodsId: idOf('goods', '东桥食品批发', '洞庭春浓香白酒', '500ml'), warehouseId: bill.warehouseId, unitType: 0, unitQuantity: 12 }
  const complete = (path: string) => manager.get<Line[]>(path, { billCatId: 5, comegoId: bill.customerId, goodsInfo: [wine] })
  const billDetail = [...await complete('bill/sale/goods/auto/complete'), ...await complete('bill/sale/associated/goods/auto/complete')]
  await manager.get('bill/single/payment/modify', { ...bill, lockId, billDetail, billPayment: [], receivableAmount: undefined })

  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${lockId}`)
  await text(page, '改单').first().tap()
  await text(page, '整退').tap()
  await tapFoot(page, '改单保存')
  await top(page).locator('.pub-popup').filter({ hasText: '生成如下关联商品' }).getByText('确定').tap()
  await expect(page).toHaveURL(/delivery\/payBill/)
  expect((await stored()).billDetail.map(({ quantity }) => quantity)).toEqual([12, -12, 2, -2])
})

test('a customer at the door is shown the code of a corrected bill once that is saved', async ({ page, baseURL }) => {
  const manager = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  const id = deliveryOn('雨花早班线')
  const { billDetail: [line] = [] } = await manager.get<Delivery>(`bill/delivery/detail/byid?id=${id}`)
  const stored = () => manager.get<Bill>(`bill/sale/detail/byid?id=${line.saleSalingBillId}`)
  const { id: billId, receivableAmount } = await stored()
  const online = { paymentType: 0, paymentAmount: receivableAmount, fundAccountId: '1', acctAttr: true }
  await manager.get('bill/sale/payment/save', { billId, eraseOddAmount: 0, billPayment: [online] })
  await manager.get('bill/delivery/departure', [{ billId: id }])

  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${id}`)
  await text(page, '改单').first().tap()
  await top(page).locator('textarea').fill('放在后门')
  await top(page).getByRole('button', { name: '付款码' }).tap()
  await text(page, '保存').tap()
  await expect(top(page).locator('.payment-code .amount').filter({ visible: true })).toHaveText(`￥${receivableAmount}`)
  expect(await stored()).toMatchObject({ remarks: '放在后门' })
})

test('a store that gets a chain\'s goods at the door gets them at its address, also when the app ends in between', async ({ page }) => {
  const begin = async () => {
    await top(page).getByRole('button', { name: '更多' }).first().tap()
    await text(page, '新增销售').tap()
  }
  const delivery = `pages/delivery/payBill/payBill?id=${deliveryOn('开福午班线')}`
  await logIn(page)
  await openPage(page, delivery)
  await begin()
  await expect(text(page, '销售单新增')).toBeVisible()
  await chooseOrder(page, '连锁统一采购')
  await text(page, '大学城超市二店').tap()
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await expect(text(page, '已选商品')).toBeVisible()

  await restart(page, delivery)
  await begin()
  await text(page, '继续').tap()
  await text(page, '单据编号').tap()
  await expect(row(top(page), '地址')).toContainText('韶山路449号')
  await expect(row(top(page), '送货方式')).toContainText('送货')
})

test('a keeper ticks goods off a task of two hundred lines', async ({ page }) => {
  await logIn(page, '赵小兵')
  await openPage(page, 'pages/picking/mine/task')
  await text(page, '拣货中').first().tap()
  await top(page).locator('.task-card').last().tap()
  await top(page).locator('.task-row').first().tap()
  await expect(top(page)).toContainText(/200种\s*需拣商品\s*1种\s*已拣商品/)
})
