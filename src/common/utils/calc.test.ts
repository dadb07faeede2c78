import { describe, expect, it } from 'vitest'
import { calc } from './calc'

describe('calc', () => {
  it.each([
    ['sums without noise', () => calc(0.1).plus(0.2).toNum(), 0.3],
    ['products without noise', () => calc(0.1).times(3).toNum(), 0.3],
    ['rounds what is written, not the double behind it', () => calc(1.005).to2(), 1.01],
    ['rounds ties away from zero', () => calc(-1.235).to2(), -1.24],
    ['comes back from a division', () => calc(10).div(3).times(3).to2(), 10],
    ['cuts toward zero', () => calc(-1.239).toFixedNum(2, 1), -1.23],
    ['lifts away from zero', () => calc(0.3333).toFixedNum(3, 0), 0.334],
    ['leaves a whole number when it lifts', () => calc(2).toFixedNum(3, 0), 2],
    ['keeps the sign of the value in a remainder', () => calc(-7).mod(4).toNum(), -3],
    ['reads a long text exactly', () => calc('99999999999999999999.125').to2s(), '99999999999999999999.13'],
    ['writes both decimals', () => calc(5).to2s(), '5.00'],
    ['writes small numbers without an exponent', () => calc(1e-7).toFixed(), '0.0000001'],
    ['shows no negative zero', () => calc(-0.001).to2s(), '0.00'],
    ['knows no negative zero', () => calc(0).times(-5).toNum(), 0],
    ['takes another value as operand', () => calc(2).times(calc('1.5')).toNum(), 3],
    ['groups thousands', () => calc(1234567.5).value.toFormat(), '1,234,567.5'],
  ])('%s', (_, compute, expected) => {
    expect(compute()).toBe(expected)
  })

  it.each(['', 'abc', null, undefined])('turns %j into NaN and never fails', (input) => {
    expect(calc(input).plus(1).to2()).toBeNaN()
    expect(calc(1).plus(input).to2s()).toBe('NaN')
  })

  it('divides by zero without failing', () => {
    expect(calc(1).div(0).to2()).toBe(Infinity)
    expect(calc(0).div(0).toNum()).toBeNaN()
  })
})
