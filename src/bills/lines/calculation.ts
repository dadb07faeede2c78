import type { LinePolicy } from './policy'
import type { Line, Num } from '@/api/bill'
import { AWAY_FROM_ZERO, calc, TOWARD_ZERO } from '@/common/utils/calc'
import { convertUnitAssist, getUnitInfo, quantityDecimals } from '@/common/utils/unit'
import { isPresent } from '@/common/utils/validate'
import { agreeAnew, discountDeal, followDeal } from './deal'
import { figure } from './figure'

export { figure }

/** The field that was edited: the others follow it in a fixed order. */
export const CALC_TRIGGER = {
  /** The quantity, the unit or the kind of the line. */
  QUANTITY: 1,
  ORIGINAL_PRICE: 2,
  DISCOUNT_RATE: 3,
  UNIT_AMOUNT: 4,
  ORIGINAL_AMOUNT: 5,
  /** `quantity`, `unitQuantity` and `unitAssist` are set already, from several units or from batches. */
  ASSIST_QUANTITY: 6,
  /** The price was taken over from another line. */
  UNIT_PRICE: 7,
  REBATE_AMOUNT: 8,
} as const

export type CalcTrigger = typeof CALC_TRIGGER[keyof typeof CALC_TRIGGER]

export const TYPED_PRICE = '手工录入'

/** The rate of a line in percent: none is no discount, 0 is one. */
function rateOf({ discountRate }: Line): number {
  return isPresent(discountRate) ? figure(discountRate) : 100
}

/** What a quantity in small units reads as in the line's own unit. */
export function readBack(quantity: Num, unitConvert: number): number {
  return calc(quantity).div(unitConvert).toFixedNum(3, AWAY_FROM_ZERO)
}

export function calcQuantity(line: Line, { emptyQuantity }: Pick<LinePolicy, 'emptyQuantity'>, writeAssist = true): void {
  const typed = Number(line.unitQuantity)
  if (line.unitQuantity === '' || Number.isNaN(typed)) {
    line.quantity = emptyQuantity
    line.unitAssist = ''
    return
  }
  const unitConvert = figure(line.unitConvert, 1)
  const info = getUnitInfo(line)
  const readsAsTyped = (quantity: Num) => readBack(quantity, unitConvert) === typed
  // 16 bottles show as 1.334 boxes of 12. Taken back from there, they would be 17.
  if (line.quantity === '' || !readsAsTyped(line.quantity)) {
    const exact = calc(typed).times(unitConvert)
    const decimals = quantityDecimals(info.isPackingRation)
    const less = exact.toFixedNum(decimals, TOWARD_ZERO)
    line.quantity = readsAsTyped(less) ? less : exact.toFixedNum(decimals, AWAY_FROM_ZERO)
    const unitQuantity = readBack(line.quantity, unitConvert)
    if (unitQuantity !== typed)
      line.unitQuantity = unitQuantity
  }
  if (writeAssist)
    line.unitAssist = convertUnitAssist(line.quantity, info)
}

export function calcCost(line: Line): void {
  line.costAmount = calc(figure(line.costPrice)).times(figure(line.quantity)).to2()
  line.unitCostPrice = calc(figure(line.costPrice)).times(figure(line.unitConvert, 1)).to4()
  line.unitCostAmount = calc(line.unitCostPrice).times(figure(line.unitQuantity)).to2()
}

function calcOriginalAmount(line: Line): void {
  line.originalAmount = calc(figure(line.originalPrice)).times(figure(line.unitQuantity)).to2()
}

function calcUnitPrice(line: Line): void {
  line.unitPrice = calc(figure(line.originalPrice)).times(rateOf(line)).div(100).to4()
}

function calcUnitAmount(line: Line): void {
  line.unitAmount = calc(figure(line.unitPrice)).times(figure(line.unitQuantity)).to2()
}

/** The original price at which the line's rate gives its price. No price gives anything at rate 0. */
function followUnitPrice(line: Line): void {
  line.priceSource = TYPED_PRICE
  const rate = rateOf(line)
  if (rate) {
    line.originalPrice = calc(figure(line.unitPrice)).div(rate).times(100).to4()
  }
  else if (!figure(line.originalPrice)) {
    line.originalPrice = figure(line.unitPrice)
    line.discountRate = 100
  }
}

function followUnitAmount(line: Line): void {
  // The amount is typed digit by digit: a price that the first digits gave must follow the next ones too.
  const isUnpriced = Boolean(line.deal?.isUnpriced) || !figure(line.originalPrice)
  if (figure(line.unitQuantity))
    line.unitPrice = calc(figure(line.unitAmount)).div(figure(line.unitQuantity)).to4()
  else
    calcUnitPrice(line)
  if (isUnpriced)
    followUnitPrice(line)
  else
    line.discountRate = calc(figure(line.unitPrice)).div(figure(line.originalPrice)).times(100).toFixedNum(0)
  calcOriginalAmount(line)
  agreeAnew(line, 'amount')
  line.deal = { ...line.deal!, isUnpriced }
}

function followDiscount(line: Line): void {
  calcUnitPrice(line)
  line.deal = discountDeal(line)
}

function followOriginalAmount(line: Line): void {
  line.priceSource = TYPED_PRICE
  line.originalPrice = calc(figure(line.originalAmount)).div(figure(line.unitQuantity, 1)).to4()
  Object.assign(line, { unitPrice: line.originalPrice, unitAmount: line.originalAmount })
  agreeAnew(line, 'amount')
  followDiscount(line)
  line.unitAmount = figure(line.unitQuantity) ? calc(figure(line.originalAmount)).times(rateOf(line)).div(100).to2() : 0
}

const followPrice = (line: Line) => agreeAnew(line, 'price')

type Step = (line: Line) => void

const STEPS: Record<CalcTrigger, Step[]> = {
  [CALC_TRIGGER.QUANTITY]: [calcCost, calcOriginalAmount, calcUnitAmount, followDeal],
  [CALC_TRIGGER.ASSIST_QUANTITY]: [calcCost, calcOriginalAmount, calcUnitAmount, followDeal],
  [CALC_TRIGGER.ORIGINAL_PRICE]: [calcOriginalAmount, calcUnitPrice, calcUnitAmount, followPrice],
  [CALC_TRIGGER.DISCOUNT_RATE]: [followDiscount, calcUnitAmount, followDeal],
  [CALC_TRIGGER.UNIT_PRICE]: [followUnitPrice, calcOriginalAmount, calcUnitAmount, followPrice],
  [CALC_TRIGGER.UNIT_AMOUNT]: [followUnitAmount],
  [CALC_TRIGGER.ORIGINAL_AMOUNT]: [followOriginalAmount],
  [CALC_TRIGGER.REBATE_AMOUNT]: [],
}

/** Recomputes a line in place after one of its fields was edited. */
export function calcLine(line: Line, trigger: CalcTrigger, policy: Pick<LinePolicy, 'emptyQuantity' | 'finish'>, writeAssist = true): void {
  if (trigger === CALC_TRIGGER.QUANTITY)
    calcQuantity(line, policy, writeAssist)
  STEPS[trigger].forEach(step => step(line))
  policy.finish(line)
}
