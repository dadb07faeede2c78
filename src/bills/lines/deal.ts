import type { Deal, Line, Num } from '@/api/bill'
import { pick } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { isPresent } from '@/common/utils/validate'
import { figure } from './figure'

// A price has four decimals, and not every amount can be worked out from one: 240 bottles for 500 are
// 2.0833 each, and 499.99 together. So what was agreed on is remembered as it was said.

/** So much money for so many small units. */
type Rate = [cost: Num | undefined, count: Num | undefined]

function at([cost, count]: Rate, quantity: Num | undefined) {
  return calc(figure(cost)).times(figure(quantity)).div(figure(count) || 1)
}

const amountLeads = ({ unitPriceIsForward, quantity }: Deal) => unitPriceIsForward === false && figure(quantity) !== 0

function agreedRate(deal: Deal): Rate {
  return amountLeads(deal) ? [deal.unitAmount, deal.quantity] : [deal.unitPrice, deal.unitConvert]
}

/** The agreed rate before the discount. The original amount leads only if there is no discount, or if the original price doesn't yield it. */
function originalRate(deal: Deal): Rate {
  const { quantity, originalAmount, originalPrice, unitConvert, unitAmount } = deal
  const byPrice: Rate = [originalPrice, unitConvert]
  const isFirst = figure(originalAmount) === figure(unitAmount) || at(byPrice, quantity).to2() !== figure(originalAmount)
  return amountLeads(deal) && isFirst ? [originalAmount, quantity] : byPrice
}

const OF_DEAL = ['unitConvert', 'quantity', 'unitPrice', 'originalPrice', 'unitAmount', 'originalAmount', 'unitPriceIsForward'] as const

/** What a line says that its goods cost. */
export function dealOf(line: Line): Deal {
  const { unitPrice = line.originalPrice, originalPrice = line.unitPrice } = line
  return { ...pick(line, OF_DEAL), unitPrice, originalPrice }
}

/** The deal of a document's line: it holds in every unit, whatever the price lists say. */
export function fixedDeal(source: Line): Deal {
  return { ...dealOf(source), isFixed: true }
}

/** What a line has to remember when its quantity is about to change: nothing where its price says it all. */
export function dealBeyondPrice(line: Line): Deal | undefined {
  return line.deal ?? (amountLeads(line) ? dealOf(line) : undefined)
}

/** The agreed price or amount. If a discount was typed, it is worked out from the original one. */
function agreed(deal: Deal, rate: Rate, count: Num | undefined, original: number) {
  return isPresent(deal.discountRate) ? at([deal.discountRate, 100], original) : at(rate, count)
}

/** The prices of a unit that holds so many small ones. */
export function pricesAt(deal: Deal, unitConvert: Num | undefined): Pick<Deal, 'unitPrice' | 'originalPrice'> {
  const convert = figure(unitConvert) || 1
  if (convert === (figure(deal.unitConvert) || 1))
    return pick(deal, ['unitPrice', 'originalPrice'])
  const originalPrice = at(originalRate(deal), convert).to4()
  return { unitPrice: agreed(deal, agreedRate(deal), convert, originalPrice).to4(), originalPrice }
}

/** What a quantity comes to. Nothing where the price says it: in the unit for which it was agreed on. */
function amountsAt(deal: Deal, { quantity, unitConvert }: Line): Pick<Line, 'unitAmount' | 'originalAmount'> | undefined {
  const { unitAmount, originalAmount } = deal
  const isWhole = figure(quantity) !== 0 && Math.abs(figure(quantity)) === Math.abs(figure(deal.quantity)) && isPresent(unitAmount) && isPresent(originalAmount)
  if (!isWhole && !amountLeads(deal) && (figure(unitConvert) || 1) === (figure(deal.unitConvert) || 1))
    return undefined
  const original = at(isWhole ? [originalAmount, deal.quantity] : originalRate(deal), quantity).to2()
  return { unitAmount: agreed(deal, isWhole ? [unitAmount, deal.quantity] : agreedRate(deal), quantity, original).to2(), originalAmount: original }
}

/** The person who edits the line has set a price for it, or an amount. What came with a document still holds in every unit. */
export function agreeAnew(line: Line, leads: 'price' | 'amount'): void {
  const isFixed = line.deal?.isFixed
  line.unitPriceIsForward = leads === 'price'
  line.deal = leads === 'amount' || isFixed ? { ...dealOf(line), isFixed } : undefined
}

/** Gives a line whose quantity or unit has changed its amounts, and tells which leads: the price, or the amount. */
export function followDeal(line: Line): void {
  const amounts = line.deal && amountsAt(line.deal, line)
  Object.assign(line, amounts)
  line.unitPriceIsForward = !amounts || calc(figure(line.unitPrice)).times(figure(line.unitQuantity)).to2() === amounts.unitAmount
}

/** A discount comes off what was agreed on, for any quantity that follows. */
export function discountDeal({ deal, discountRate }: Line): Deal | undefined {
  return deal && { ...deal, discountRate, unitPrice: at([discountRate, 100], deal.originalPrice).to4() }
}
