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
  /** The quantity, the unit, or the type of the line: an ordinary one, a gift … */
  QUANTITY: 1,
  ORIGINAL_PRICE: 2,
  DISCOUNT_RATE: 3,
  UNIT_AMOUNT: 4,
  ORIGINAL_AMOUNT: 5,
  /** The quantity, but the caller has set `quantity`, `unitQuantity` and `unitAssist` itself: they aren't worked out again. */
  ASSIST_QUANTITY: 6,
  /** The price was taken over from another line. */
  UNIT_PRICE: 7,
  REBATE_AMOUNT: 8,
} as const

export type CalcTrigger = typeof CALC_TRIGGER[keyof typeof CALC_TRIGGER]

export const TYPED_PRICE = '手工录入'

/** What percentage of the original price is paid: all of it without a rate, nothing at a rate of 0. */
function rateOf({ discountRate }: Line): number {
  return isPresent(discountRate) ? figure(discountRate) : 100
}

/** Converts a quantity in small units into the line's own unit, as its field shows it. */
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
  // 16 bottles show as 1.334 boxes of 12, and 1.334 boxes would round up to 17 bottles: a quantity that shows as typed is kept.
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

/** Works the original price out from the discounted one. At a rate of 0 that can't be done: an original price that is there stays. */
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
  // Goods without a price get it from the amount. That is typed digit by digit: the price must follow each digit, not just the first.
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
