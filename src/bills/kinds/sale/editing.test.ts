import type { GoodsLine, Permits } from '../../line-editor/editing'
import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { fieldsOf, objectionTo } from '../../line-editor/checks'
import { saleEditing } from './editing'
import { sale } from './trade'

const goods: GoodsLine = {
  id: '1',
  goodsId: '9',
  goodsDetail: { baseInfo: {}, unitList: [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 12 }] },
  unitQuantity: 5,
  quantity: 5,
  unitAssist: '5瓶',
  originalPrice: 0,
  discountRate: 100,
  originalAmount: 0,
  unitAmount: 0,
}

const refused = { isLimitEdit: true, isReturn: true }
const back = { unitQuantity: -5, quantity: -5, returnReason: '临期' }

it.each<[Partial<GoodsLine>, string?, string?]>([
  [{}],
  [{ unitQuantity: '' }, 'unitQuantity', '请输入数量'],
  [{ unitQuantity: '-' }, 'unitQuantity', '请输入数量'],
  [{ unitQuantity: 0 }, 'unitQuantity', '数量不能为0'],
  [{ shippableQuantity: 0, quantityLimit: 4 }, 'unitQuantity', '数量不能超过最高可发库存'],
  [{ shippableQuantity: 0 }],
  [{ ...refused, originQuantity: -5 }, 'unitQuantity', '退货数量不能大于0'],
  [{ ...refused, originQuantity: -4, ...back }, 'unitQuantity', '退货数量不能超过源商品销售数量'],
  [{ ...refused, originQuantity: 4 }, 'unitQuantity', '数量不能超过源商品退货数量'],
  [{ originalPrice: '' }, 'originalPrice', '请输入单价'],
  [{ discountRate: 1001 }, 'discountRate', '折扣率不能大于1000'],
  [{ ...back, isEnableExpiration: true }, 'manufactureDate', '请录入批次'],
  [{ isEnableExpiration: true }],
  [{ ...back, returnReason: '' }, 'returnReason', '请选择退货原因'],
])('a line with %o is refused for %s', (fields, field, text) => {
  const line = { ...goods, ...fields }
  const objections = fieldsOf(saleEditing).map(each => [each, objectionTo(each, { line }, line, sale.lines, saleEditing)]).filter(([, text]) => text)
  expect(objections).toEqual(field ? [[field, text]] : [])
})

it.each<[string, Partial<Bill>, Partial<GoodsLine>, (keyof Permits)[]]>([
  ['a new bill', {}, {}, []],
  ['goods of an order', { saleBookingId: '7', busiType: 2 }, { busiOrderGoodsId: '8' }, ['price', 'type', 'negative', 'gift', 'rows']],
  ['goods beside those of an order', { saleBookingId: '7', busiType: '2' }, {}, ['negative']],
  ['earmarked money', { saleBookingId: '7', busiType: 1 }, {}, ['type', 'negative', 'gift']],
  ['a display', { dataSourceType: '55' }, {}, ['price', 'type', 'quantity', 'negative', 'gift', 'rows']],
  ['goods that came along', {}, { associatedFlag: true }, ['quantity']],
  ['a quotation', { isOffer: true }, { priceSource: '报价单' }, ['price']],
  ['delivered goods', {}, { isLimitEdit: true }, ['quantity', 'batches', 'gift']],
  ['refused goods', {}, refused, ['price', 'type', 'gift']],
])('%s can be changed, but for what is settled', (_, bill, fields, locked) => {
  const permits = saleEditing.permits(bill as Bill, { ...goods, ...fields }, { isOffer: bill.isOffer }, goods)
  expect(Object.entries(permits).filter(([, isOpen]) => !isOpen).map(([name]) => name)).toEqual(locked)
})

it('an agreement gives what is left of it, and what the line has already', async () => {
  device.onRequest = () => accepted([{ goodsId: '9', alterGoodsNum: 2, unitConvert: 12, isPackingRation: false }])
  const bill = { dataSourceType: 65, dataSourceId: '6' } as Bill
  expect(await saleEditing.limit!(bill, goods)).toEqual({ shippableQuantity: 29, quantityLimit: 29, shippableQuantityUnit: '2箱5瓶' })
})
