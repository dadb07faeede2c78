import type { Bill } from '@/api/bill'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { purchase } from '@/bills/kinds/purchase/trade'
import { useTaking } from '@/bills/taking/useTaking'
import { startDraft } from '@/store/drafts'
import { fire } from '../../../../../tests/support/page-hooks'
import { accepted, device } from '../../../../../tests/support/uni'
import { withSetup } from '../../../../../tests/support/with-setup'
import { fromOrder } from './fromOrder'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../../tests/support/page-hooks')).pageHooks)

/** A new purchase on the page of that order. */
async function opened(order: object) {
  setActivePinia(createPinia())
  device.onRequest = ({ url }) => accepted(url.includes('order/detail') ? order : ['1', '2', '3', '4'])
  const { bill } = startDraft(purchase.names.keys.add, { id: '7', billDetail: [] } as unknown as Bill)
  const page = withSetup(() => useTaking(purchase, fromOrder())).result!
  await fire('onLoad', { orderId: '9' })
  await vi.waitFor(() => expect(page.state).toBe('ready'))
  return { bill, page }
}

it('the odd amount of an order goes with the first of its goods, also after they are on the bill', async () => {
  const line = { unitConvert: 1, unitQuantity: 2, quantity: 2, notArrivalQuantity: 2, unitPrice: 5, unitAmount: 10 }
  const order = { id: '9', eraseOddAmount: 0.5, billDetail: [{ ...line, id: 'a' }, { ...line, id: 'b' }] }
  const { bill, page } = await opened(order)

  page.tickAll()
  await page.confirm()
  const lines = bill.billDetail
  const odd: unknown[] = [bill.eraseOddAmount]
  for (const left of [lines.slice(1), lines]) {
    bill.billDetail = left
    await nextTick()
    odd.push(bill.eraseOddAmount)
  }
  expect(odd).toEqual([0.5, 0, 0.5])
})

/** Five boxes of 24 at 120 a box. */
const boxes = {
  ...{ id: 'a', unitType: 1, unitName: '箱', unitConvert: 24, unitQuantity: 5, quantity: 120, unitPrice: 120, originalPrice: 120, unitAmount: 600, originalAmount: 600 },
  ...{ notArrivalQuantity: 120, notArrivalQuantityAssist: '5箱' },
  goodsDetail: { baseInfo: {}, priceList: [], unitList: [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 24 }] },
}

it.each<[string, object, [quantity: number, amount: number][]]>([
  ['the amount of the line', {}, [[120, 600]]],
  ['the price of a box', { unitAmount: 120, originalAmount: 120 }, [[120, 600]]],
  ['the price of a bottle', { unitAmount: 5, originalAmount: 5 }, [[120, 600]]],
  ['what is open in boxes', { notArrivalQuantity: 1.25, notArrivalQuantityAssist: '1箱6瓶' }, [[30, 150]]],
  ['what is open in boxes, of goods that have decimals', { notArrivalQuantity: 1.348, notArrivalQuantityAssist: '1箱8.354瓶', goodsDetail: { ...boxes.goodsDetail, baseInfo: { isPackingRation: true } } }, [[32.354, 161.88]]],
  ['three bags, of goods whose box is a bag too', { unitName: '袋', notArrivalQuantity: 3, notArrivalQuantityAssist: '3袋', goodsDetail: { ...boxes.goodsDetail, unitList: boxes.goodsDetail.unitList.map(unit => ({ ...unit, unitName: '袋' })) } }, [[3, 15]]],
  ['one bottle of a box of 60', { unitConvert: 60, unitQuantity: 0.017, quantity: 1, unitPrice: 300, originalPrice: 300, unitAmount: 5, originalAmount: 5, notArrivalQuantity: 1, notArrivalQuantityAssist: '1瓶' }, [[1, 5]]],
  ['what is to go back', { unitQuantity: -2, quantity: -48, unitAmount: -240, originalAmount: -240, notArrivalQuantity: -48, notArrivalQuantityAssist: '-2箱' }, [[-48, -240]]],
  ['that more came than was ordered', { notArrivalQuantity: -24, notArrivalQuantityAssist: '-1箱' }, []],
  ['that more went back than was to', { unitQuantity: -2, quantity: -48, unitAmount: -240, originalAmount: -240, notArrivalQuantity: 24, notArrivalQuantityAssist: '1箱' }, []],
])('takes what is open at its price where the order tells %s', async (_, told, taken) => {
  const { bill, page } = await opened({ billDetail: [{ ...boxes, ...told }] })
  page.tickAll()
  await page.confirm()
  expect(bill.purchaseOrderId).toBe('9')
  expect(bill.billDetail.map(({ quantity, purchaseAmount }) => [quantity, purchaseAmount])).toEqual(taken)
})
