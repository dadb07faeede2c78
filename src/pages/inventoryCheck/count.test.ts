import type { Count } from './count'
import type { StockLine } from '@/api/stockModel'
import { describe, expect, it } from 'vitest'
import { beginAnew } from '@/bills/kinds/stock/begin'
import { edited, typeQuantity } from '@/bills/kinds/stock/lines'
import { BOTTLE, CASE, water } from '../../../tests/support/stock-line'
import { counts } from './constants'
import { countedSince, excludedOf, saveModel, withCounted, withEntered, withExcluded, withMerged } from './count'
import { atCost, countRules, raised } from './utils'

const typed = (line: StockLine, text: string) => edited(line, copy => typeQuantity(copy, text, countRules))

describe('a counted line', () => {
  it.each([
    [CASE, 29.628, '1.5', { quantity: 36, unitQuantity: 1.5, unitAmount: 44.44, unitAssist: '1箱12瓶' }],
    [BOTTLE, 1.2345, '2.5', { quantity: 3, unitQuantity: 3, unitAmount: 3.7, quantityAssist: '3瓶' }],
    [BOTTLE, 1.2345, '0', { quantity: 0, unitQuantity: 0, unitAmount: 0 }],
    [BOTTLE, 1.2345, '.', { quantity: 0, unitQuantity: '', unitAmount: '', unitAssist: '' }],
  ])('in %o at %d, typed %j', (unit, unitPrice, text, expected) => {
    expect(typed(typed(water(unit, { unitPrice }), '7'), text)).toMatchObject(expected)
  })

  it('keeps its number in another unit, at that unit\'s price', () => {
    const line = edited(typed(water(BOTTLE, { unitPrice: 1.2345, barcode: '690' }), '2'), copy => countRules.changeUnit(copy, CASE))
    expect(line).toMatchObject({ unitQuantity: 2, quantity: 48, unitPrice: 29.628, unitAmount: 59.26, barcode: undefined })
  })

  it('grows by exactly what is scanned', () => {
    let line = typed(water(CASE, { unitPrice: 24 }), '1')
    for (let scan = 0; scan < 4; scan++)
      line = raised(line, water(BOTTLE, { quantity: 1 }))
    expect(line).toMatchObject({ quantity: 28, unitQuantity: 1.167, unitAssist: '1箱4瓶' })
    expect(edited(line, countRules.recount).quantity).toBe(28)
  })

  it('keeps the decimals of goods that are weighed', () => {
    expect(raised(typed(water(BOTTLE, {}, true), '0.5'), water(BOTTLE, { quantity: 1 }, true)).unitAssist).toBe('1.5瓶')
  })

  it('takes a new cost in its own unit', () => {
    expect(atCost(typed(water(CASE, { unitPrice: 24 }), '2'), 1.5)).toMatchObject({ costPrice: 36, unitPrice: 24, unitAmount: 72 })
  })
})

describe('the lists of a count', () => {
  const line = (goodsId: string) => water(BOTTLE, { id: goodsId, goodsId, unitAmount: 2 })
  const count = (fields: Partial<Count>) => ({ id: 'own', warehouseId: 'main', billDetail: [], ...fields }) as Count
  const goodsOf = (lines?: StockLine[]) => lines?.map(({ goodsId }) => goodsId).join('')

  it('hold a counted goods nowhere else', () => {
    const before = count({ takingNotBillDetail: [line('a'), line('b')] })
    const after = { ...before, ...withCounted({ ...before, ...withEntered(before, [line('c'), line('d')]) }, [line('a'), line('c')]) }
    expect([after.billDetail, excludedOf(after), after.entered].map(goodsOf)).toEqual(['ac', 'b', 'd'])
  })

  it('leave goods out again whose counted lines are gone', () => {
    const before = count({ takingNotBillDetail: [line('a')] })
    const counted = { ...before, ...withCounted(before, [line('a')]) }
    const after = { ...counted, ...withExcluded(counted, [line('b')]) }
    expect([after, { ...after, billDetail: [] }].map(count => goodsOf(saveModel(count, []).takingNotBillDetail))).toEqual(['b', 'ba'])
  })

  it('begin a new count with what was counted since, and leave nothing out of it', async () => {
    const booked = count({ billDetail: [line('a')], takingNotBillDetail: [line('c')] })
    const { billDetail, takingNotBillDetail } = await beginAnew(counts, counts.added(booked, { ...booked, billDetail: [line('a'), line('b')] })!)
    expect([billDetail, takingNotBillDetail].map(goodsOf)).toEqual(['b', ''])
  })

  const others = ['a', 'b', 'c'].map((goods, index) => ({ id: String(index + 1), billNo: `PD${index + 1}`, billDetail: [line(goods)] }))
  const read = async (ids: string[]) => others.filter(({ id }) => ids.includes(id))

  it('take merged bills once, and name only those of which a line is left', async () => {
    let merged = count({ billDetail: [line('a')] })
    for (let time = 0; time < 2; time++)
      merged = { ...merged, ...await withMerged(merged, others.slice(0, 2), read) }
    expect(goodsOf(merged.billDetail)).toBe('aab')

    const sent = saveModel({ ...merged, billDetail: merged.billDetail.slice(0, 2) }, ['x', 'y'])
    expect(sent.ids).toEqual(['1'])
    expect(sent).not.toHaveProperty('entered')
    expect(sent.billDetail).toMatchObject([{ id: 'x', sortValue: 1, warehouseId: 'main', costAmount: 2 }, { id: 'y', sortValue: 2 }])
  })

  it('keep what was counted since on merged lines when other bills are merged too', async () => {
    const [first, second, third] = others
    const merged = count(await withMerged(count({}), [first, second], read))
    merged.billDetail = merged.billDetail.map(counted => ({ ...counted, quantity: 7 }))
    const { billDetail } = await withMerged(merged, [first, third], read)
    expect(billDetail).toMatchObject([{ goodsId: 'a', quantity: 7 }, { goodsId: 'c', quantity: '' }])
  })

  it.each([
    ['counted further', 'main', { a: 1, b: 3, c: 1 }, 'bc'],
    ['counted again', 'main', { a: 2 }, 'a'],
    ['in another warehouse', 'east', { a: 1 }, 'a'],
  ])('after the same count was stored: %s', (_, warehouseId, quantities, since) => {
    const counted = (warehouseId: string, quantities: object) =>
      count({ warehouseId, billDetail: Object.entries(quantities).map(([goodsId, quantity]) => ({ ...line(goodsId), quantity })) })
    expect(goodsOf(countedSince(counted('main', { a: 1, b: 2 }), counted(warehouseId, quantities)))).toEqual(since)
  })
})
