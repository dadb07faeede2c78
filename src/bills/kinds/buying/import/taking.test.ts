import type { Bill, Line } from '@/api/bill'
import { describe, expect, it } from 'vitest'
import { joinUnits } from '@/components/business/biz-assist-input/assist'
import { underNewIds } from '../../../lines/links'
import { useOffers } from '../../../taking/useOffers'
import { purchase, wholePurchase } from '../../purchase/trade'
import { rebateFor } from '../rebates'
import { oddAmountFrom, oddAmountNow, takingFor } from './taking'

/** Five boxes of 24 at 120 a box, of which 30 bottles haven't come. */
function ordered(changes: Partial<Line> = {}): Line {
  const unitList = [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 24 }]
  return {
    ...{ id: 'line', goodsId: 'juice', goodsDetail: { baseInfo: { isPackingRation: false }, unitList, priceList: [] } },
    ...{ unitType: 1, unitName: '箱', unitConvert: 24, unitQuantity: 5, quantity: 120, unitAssist: '5箱' },
    ...{ priceSource: '订单引入', originalPrice: 120, discountRate: 100, unitPrice: 120, unitAmount: 600, purchaseAmount: 600 },
    ...changes,
  } as Line
}

const REBATE = { recordType: 2, rebateAmount: 200, purchaseAmount: 400 } as const

function offered(source: Line) {
  const taking = takingFor(purchase, () => 30)
  const page = useOffers(taking, purchase.lines)
  page.offer([source])
  const [offer] = page.offers.value
  return {
    tick: () => page.tick(offer),
    type: (text: string) => page.type(offer, text),
    enterBottles: (count: number) => page.takeAssist(offer, joinUnits({ bigUnitQuantity: '', middleUnitQuantity: '', smallUnitQuantity: count }, offer.line)),
    inBottles: () => page.chooseUnit(offer, taking.units(offer.line, source)[0]),
    taken: () => page.taken()[0],
  }
}

type Steps = (row: ReturnType<typeof offered>) => unknown[]

describe('the lines of another document', () => {
  it.each<[string, Partial<Line>, Steps, Partial<Line>]>([
    ['a tick takes what is open, in the line\'s unit', {}, row => [row.tick()], { unitQuantity: 1.25, quantity: 30, unitAssist: '1箱6瓶', purchaseAmount: 150 }],
    ['typed boxes count their bottles', {}, row => [row.type('2')], { quantity: 48, purchaseAmount: 240 }],
    ['entered bottles cost what is sent of their box', {}, row => [row.enterBottles(5)], { unitQuantity: 0.209, quantity: 5, purchaseAmount: 25.08 }],
    ['another unit keeps the price of a bottle', {}, row => [row.inBottles(), row.type('7')], { unitPrice: 5, quantity: 7, purchaseAmount: 35 }],
    ['a gift stays free', { recordType: 1, purchaseAmount: 0 }, row => [row.type('2')], { unitAmount: 240, purchaseAmount: 0 }],
    ['a part of the goods brings as much of their rebate', REBATE, row => [row.type('1')], { rebateAmount: 40, purchaseAmount: 80 }],
    ['more goods than are open bring no more rebate', REBATE, row => [row.type('1'), row.type('10')], { rebateAmount: 50, purchaseAmount: 1150 }],
    ['a line that is chosen again forgets what was typed', REBATE, row => [row.type('1'), row.tick(), row.tick()], { quantity: 30, rebateAmount: 50 }],
  ])('%s', (_, changes, steps, expected) => {
    const row = offered(ordered(changes))
    steps(row)
    expect(row.taken()).toMatchObject(expected)
  })

  it('bring their whole rebate again once their number is corrected, and say so to nobody else', () => {
    const row = offered(ordered(REBATE))
    row.type('10')
    const line = row.taken()
    expect([240, 30, 24].map(quantity => rebateFor(line, quantity))).toEqual([50, 50, 40])
    expect(wholePurchase({ billDetail: [line] } as Bill, 0).billDetail[0]).not.toHaveProperty('source')
  })

  const source = { eraseOddAmount: 0.5, billDetail: [ordered(), ordered({ id: 'other', quantity: 60 }), ordered({ id: 'gone back', quantity: 0 })] } as Bill
  const taken = (...quantities: number[]) => quantities.map((quantity, index) => ({ ...source.billDetail[index], quantity }))

  it.each<[string, number[], number]>([
    ['all of it', [120, 60], 0.5],
    ['a part of one line', [120, 59], 0],
    ['one line', [120], 0],
  ])('let the document\'s odd amount off with %s', (_, quantities, odd) => {
    expect(oddAmountFrom(source, taken(...quantities))).toBe(odd)
  })

  it.each<[string, number[], number[], number, number]>([
    ['comes with the last of the goods', [120], [120, 60], 0, 0.5],
    ['goes with the first', [120, 60], [120], 0.5, 0],
    ['stays as the user has typed it', [120, 60], [120], 0.3, 0.3],
    ['stays where he has typed it for a part', [120], [60], 0.5, 0.5],
    ['stays away where he has emptied it', [120, 60], [120, 60], 0, 0],
  ])('the odd amount %s', (_, before, now, eraseOddAmount, odd) => {
    const bill = { billDetail: taken(...now), eraseOddAmount } as Bill
    expect(oddAmountNow(source, bill, taken(...before), ({ id }) => id).eraseOddAmount).toBe(odd)
  })

  it('get ids of their own, and a gift follows its line or stands alone', async () => {
    const lines = [ordered(), ordered({ id: 'gift', parentId: 'line' }), ordered({ id: 'orphan', parentId: 'left out' }), ordered({ id: 'arrived', quantity: '' })]
    const renamed = await underNewIds(lines, async count => ['a', 'b', 'c', 'd'].slice(0, count))
    expect(renamed.map(({ id, parentId }) => [id, parentId])).toEqual([['a', ''], ['b', 'a'], ['c', '']])
  })
})
