import BigNumber from 'bignumber.js'

/** What a form, a stored record or an answer may hold where a number is meant. */
export type CalcInput = number | string | null | undefined | CalcValue

export const AWAY_FROM_ZERO = 0
export const TOWARD_ZERO = 1

/** Without one: to the nearest, ties away from zero. */
type Rounding = typeof AWAY_FROM_ZERO | typeof TOWARD_ZERO

/** BigNumber with settings for this module alone. Not strict: what is no number gives NaN, never an error. */
const Decimal = BigNumber.clone({ STRICT: false, DECIMAL_PLACES: 20, ROUNDING_MODE: BigNumber.ROUND_HALF_UP })

/** Adding 0 takes the sign from a zero, which would be shown as "-0.00". */
function toDouble(value: BigNumber): number {
  return value.toNumber() + 0
}

function operand(y: CalcInput): BigNumber {
  return new Decimal((y instanceof CalcValue ? y.toNum() : y) as number | string)
}

/**
 * Decimal arithmetic for amounts, prices and quantities. Each step is exact and its result becomes
 * a double again: 0.1 + 0.2 is 0.3, and a chain carries no noise along.
 */
export class CalcValue {
  readonly value: BigNumber

  constructor(x: CalcInput) {
    this.value = new Decimal((x instanceof CalcValue ? x.toString() : x) as number | string)
  }

  plus(y: CalcInput): CalcValue {
    return calc(toDouble(this.value.plus(operand(y))))
  }

  minus(y: CalcInput): CalcValue {
    return calc(toDouble(this.value.minus(operand(y))))
  }

  times(y: CalcInput): CalcValue {
    return calc(toDouble(this.value.times(operand(y))))
  }

  div(y: CalcInput): CalcValue {
    return calc(toDouble(this.value.div(operand(y))))
  }

  /** The remainder has the sign of the value. */
  mod(y: CalcInput): CalcValue {
    return calc(toDouble(this.value.mod(operand(y))))
  }

  toNum(): number {
    return toDouble(this.value)
  }

  toString(): string {
    return this.value.toString()
  }

  /** Exactly so many decimals; without a count, every digit there is. */
  toFixed(decimals?: number, rounding?: Rounding): string {
    const text = decimals === undefined ? this.value.toFixed() : this.value.toFixed(decimals, rounding)
    return text.replace(/^-(?=[0.]+$)/, '')
  }

  toFixedNum(decimals?: number, rounding?: Rounding): number {
    return Number(this.toFixed(decimals, rounding))
  }

  to2(): number {
    return this.toFixedNum(2)
  }

  to4(): number {
    return this.toFixedNum(4)
  }

  to2s(): string {
    return this.toFixed(2)
  }

  to4s(): string {
    return this.toFixed(4)
  }
}

export function calc(x: CalcInput): CalcValue {
  return new CalcValue(x)
}
