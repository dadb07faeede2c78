import type { Bill, Line, OrderLine } from '@/api/bill'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { sale } from '@/bills/kinds/sale/trade'
import { agreedUnits } from '@/bills/lines/price'
import { useOffers } from '@/bills/taking/useOffers'
import { isShippable, mostOf, soldLinesOf, wantedLines, wholeOf } from './orderedGoods'

const unitList = [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 12 }]
const priceList = [{ unitType: 0, price: 9, pricetypeId: 'p', pricetypeName: '批发价' }]

function ordered(fields: Partial<OrderLine> = {}): OrderLine {
  const price = { unitPrice: 30, originalPrice: 30, discountRate: 100, unitAmount: 300, priceSource: '批发价', priceType: 1 }
  const goodsDetail = { baseInfo: {}, unitList, priceList }
  return { id: 'o1', goodsId: 'g', unitType: 1, unitConvert: 12, unitQuantity: 10, quantity: 120, quantityLimit: 120, shippableQuantity: 40, goodsDetail, ...price, ...fields } as OrderLine
}

function offered(source: OrderLine) {
  const offers = useOffers({ most: mostOf, whole: wholeOf, fallsBackToSmall: true, tooMuch: 'too much' }, sale.lines)
  offers.offer([source])
  return { offers, offer: offers.offers.value[0] }
}

it.each([
  [{ quantityLimit: 0, shippableQuantity: 5 }, false],
  [{ shippableQuantity: 0 }, false],
  [{ quantityLimit: undefined, shippableQuantity: 0 }, true],
])('a line with %o is offered: %s', (fields, isOffered) => {
  expect(isShippable(ordered(fields))).toBe(isOffered)
})

it('a limit holds in small units, and a set price in every unit', async () => {
  const showToast = vi.spyOn(uni, 'showToast')
  const source = ordered()
  const { offers, offer } = offered(source)

  offers.type(offer, 3.333)
  expect(offer.line).toMatchObject({ quantity: 40, unitType: 1, unitPrice: 30 })
  expect(showToast).not.toHaveBeenCalled()

  offers.type(offer, 3.334)
  await nextTick()
  expect(showToast).toHaveBeenCalledOnce()
  expect(offer.line).toMatchObject({ unitType: 0, unitQuantity: 40, unitPrice: 2.5 })

  offers.type(offer, 2)
  offers.chooseUnit(offer, agreedUnits(source, sale.lines)[1])
  expect(wantedLines(offers.taken(), [])).toMatchObject([{ unitType: 1, quantity: 24, unitPrice: 30, unitAmount: 60, discount: 100 }])
})

it('a tick takes one unit of a line without a limit', () => {
  const { offers, offer } = offered(ordered({ quantityLimit: undefined, shippableQuantity: undefined }))
  offers.tick(offer)
  expect(offer.line).toMatchObject({ unitType: 1, unitQuantity: 1, quantity: 12 })
})

it('a price that was typed on a line stays when more is taken of it, but not in another unit', () => {
  const earlier = { id: 'e1', busiOrderGoodsId: 'o1', unitType: 1, unitConvert: 12, quantity: 12, originalPrice: 25, unitPrice: 25, priceSource: '手工录入' } as Line
  const answer = { id: 'o1', goodsId: 'g', unitType: 1, unitConvert: 12, unitQuantity: 3, quantity: 36, unitPrice: 31, originalPrice: 31 } as Line
  const bill = { busiType: 2, billDetail: [earlier] } as Bill
  expect(soldLinesOf([answer], [ordered()], bill, ['n1'])).toMatchObject([{ unitPrice: 25, saleAmount: 75, priceSource: '手工录入' }])
  const bottles = { ...answer, unitType: 0 as const, unitConvert: 1, unitQuantity: 36 }
  expect(soldLinesOf([bottles], [ordered()], bill, ['n1'])).toMatchObject([{ unitPrice: 2.5, saleAmount: 90 }])
})

it('an ordinary order prices its lines; those beside it keep what was chosen for them', () => {
  const answer = (id: string) => ({ id, goodsId: 'g', unitType: 0, unitConvert: 1, unitQuantity: 6, quantity: 6, unitPrice: 9, originalPrice: 9, saleSpecialCode: '1' }) as Line
  const beside = [
    { ...answer('b1'), remarks: '放门口', manufactureDate: '2024-01-01' },
    { ...answer('b2'), parentId: 'b1', saleSpecialCode: '3', isAmountClearing: true },
  ]
  const bill = { busiType: 2, billDetail: beside } as Bill
  const lines = soldLinesOf(['o1', 'b1', 'b2'].map(answer), [ordered({ priceType: 0 })], bill, ['n1', 'n2', 'n3'])

  expect(lines).toMatchObject([
    { id: 'n1', busiOrderGoodsId: 'o1', unitPrice: 2.5, saleAmount: 15, shippableQuantity: 40 },
    { id: 'n2', remarks: '放门口', manufactureDate: '2024-01-01', saleAmount: 54 },
    { id: 'n3', parentId: 'n2', saleSpecialCode: '3', saleAmount: 0 },
  ])
  expect(lines[1].busiOrderGoodsId).toBeUndefined()
})

it.each<[string, Partial<OrderLine>, number]>([
  ['costs what its bottles do', { priceType: 0 }, 216],
  ['that was agreed on for nothing costs nothing', { unitPrice: 0, originalPrice: 0 }, 0],
])('a box without a price in the price list %s', (_, fields, saleAmount) => {
  const source = ordered(fields)
  const answer: Line = { ...source, unitQuantity: 2, quantity: 24, unitPrice: 0, originalPrice: 0, priceSource: '' }
  expect(soldLinesOf([answer], [source], { busiType: 0, billDetail: [] as Line[] } as Bill, ['n1'], false, { applySupplyPrice: 'p' })).toMatchObject([{ saleAmount }])
})
