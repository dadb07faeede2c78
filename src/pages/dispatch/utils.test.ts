import { describe, expect, it } from 'vitest'
import { edited, takeBatches, typeQuantity } from '@/bills/kinds/stock/lines'
import { TYPED_PRICE } from '@/bills/lines/calculation'
import { BOTTLE, CASE, water } from '../../../tests/support/stock-line'
import { CHANGED_PRICE, flavourLine, SAME_PRICE, transferRules, typeAmount, typePrice } from './utils'

describe('a line of a transfer', () => {
  const prices = { unitCostPrice: 29.628, referenceUnitPrice: 30, unitPrice: 36 }

  it.each([
    [SAME_PRICE, '2', { quantity: 48, costAmount: 59.26, referenceUnitAmount: 60, unitPrice: '', unitAmount: '' }],
    [CHANGED_PRICE, '2', { quantity: 48, costAmount: 59.26, unitAmount: 72 }],
    // No bottle is split: the amounts follow the corrected quantity.
    [CHANGED_PRICE, '0.1', { quantity: 3, quantityAssist: '3瓶', unitQuantity: 0.125, unitAmount: 4.5 }],
    [CHANGED_PRICE, '', { quantity: 0, unitAmount: 0 }],
  ])('of type %d with %j cases', (type, text, expected) => {
    expect(edited(water(CASE, prices), line => typeQuantity(line, text, transferRules(type)))).toMatchObject(expected)
  })

  it('stays as it is when it is worked out again', () => {
    expect(edited(water(CASE, { unitQuantity: 0.667, quantity: 16 }), transferRules(SAME_PRICE).recount).quantity).toBe(16)
  })

  it('keeps its quantity when no batch is chosen', () => {
    const line = water(CASE, { unitQuantity: 2, quantity: 48, manufactureDate: '2024-01-01' })
    expect(edited(line, copy => takeBatches(copy, [], transferRules(SAME_PRICE)))).toMatchObject({ unitQuantity: 2, quantity: 48, manufactureDate: '' })
  })

  it.each([
    [TYPED_PRICE, 1.5, [{ unitType: 0 as const, price: 2 }]],
    ['批发价', 2, [{ unitType: 0 as const, price: 2 }]],
    // A stored line comes without its prices in other units.
    ['批发价', 1.5, undefined],
  ])('with a price from %s costs %d a bottle', (priceSource, unitPrice, changePriceList) => {
    const line = water(CASE, { ...prices, unitQuantity: 2, priceSource, changePriceList })
    transferRules(CHANGED_PRICE).changeUnit(line, BOTTLE)
    expect(line).toMatchObject({ quantity: 2, unitPrice, unitAmount: unitPrice * 2, costAmount: 2.47 })
  })

  it.each([
    ['10', CASE, 10],
    // The last price was typed for a bottle: a case of 24 costs 24 times as much.
    ['0.5', BOTTLE, 12],
  ])('with %j typed for a unit costs as much in cases, whatever units it has seen', (text, unit, unitPrice) => {
    const rules = transferRules(CHANGED_PRICE)
    const line = water(CASE, { unitQuantity: 2 })
    typePrice(line, CHANGED_PRICE, '7')
    rules.changeUnit(line, BOTTLE)
    rules.changeUnit(line, unit)
    typePrice(line, CHANGED_PRICE, text)
    rules.changeUnit(line, BOTTLE)
    rules.changeUnit(line, CASE)
    expect(line.unitPrice).toBe(unitPrice)
  })

  it('costs the same in cases after a unit that has no price', () => {
    const rules = transferRules(CHANGED_PRICE)
    const changePriceList = [{ unitType: 0 as const, pricetypeName: '批发价', price: 0 }, { unitType: 1 as const, pricetypeName: '批发价', price: 36 }]
    const line = water(CASE, { ...prices, priceSource: '批发价', changePriceList })
    rules.changeUnit(line, BOTTLE)
    rules.changeUnit(line, CASE)
    expect(line.unitPrice).toBe(36)
  })

  it('takes its price from a typed amount', () => {
    expect(edited(water(CASE, { unitQuantity: 3 }), line => typeAmount(line, CHANGED_PRICE, '100')).unitPrice).toBe(33.3333)
  })

  it.each([
    [false, { referenceUnitPrice: 36, referenceUnitAmount: 72 }],
    [true, { referenceUnitPrice: 0, referenceUnitAmount: 0 }],
  ])('of a flavour follows its unit (chosen by hand: %s)', (isChosen, expected) => {
    const line = flavourLine(water(BOTTLE, { refPurchasePrice: 1.5 }), CASE, { unitQuantity: 2, quantity: '' }, isChosen)
    expect(line).toMatchObject({ quantity: 48, costAmount: 59.26, ...expected })
  })
})
