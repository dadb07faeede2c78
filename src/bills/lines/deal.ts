import type { Deal, Line, Num } from '@/api/bill'
import { pick } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { isPresent } from '@/common/utils/validate'
import { figure } from './figure'

// A price has four decimals, and not every amount can be worked out from one: 240 bottles for 500 are
// 2.0833 each, and 499.99 together. So a `Deal` keeps price and amount, and says which was agreed on.

/** So much money for so many small units. */
type Rate = [cost: Num | undefined, count: Num | undefined]

function at([cost, count]: Rate, quantity: Num | undefined) {
  return calc(figure(cost)).times(figure(quantity)).div(figure(count) || 1)
}

const amountLeads = ({ unitPriceIsForward, quantity }: Deal) => unitPriceIsForward === false && figure(quantity) !== 0

function agreedRate(deal: Deal): Rate {
  return amountLeads(deal) ? [deal.unitAmount, deal.quantity] : [deal.unitPrice, deal.unitConvert]
}

/** The agreed rate before the discount. The original amount decides only without a discount, or if original price × quantity differs. */
function originalRate(deal: Deal): Rate {
  const { quantity, originalAmount, originalPrice, unitConvert, unitAmount } = deal
  const byPrice: Rate = [originalPrice, unitConvert]
  const isFirst = figure(originalAmount) === figure(unitAmount) || at(byPrice, quantity).to2() !== figure(originalAmount)
  return amountLeads(deal) && isFirst ? [originalAmount, quantity] : byPrice
}

const OF_DEAL = ['unitConvert', 'quantity', 'unitPrice', 'originalPrice', 'unitAmount', 'originalAmount', 'unitPriceIsForward'] as const

/** The prices and amounts of a line, as a deal. */
export function dealOf(line: Line): Deal {
  const { unitPrice = line.originalPrice, originalPrice = line.unitPrice } = line
  return { ...pick(line, OF_DEAL), unitPrice, originalPrice }
}

/** The deal of a document's line: it holds in every unit, whatever the price lists say. */
export function fixedDeal(source: Line): Deal {
  return { ...dealOf(source), isFixed: true }
}

/** The deal that a line must remember before its quantity changes. None if its price is enough to work out the new amount. */
export function dealBeyondPrice(line: Line): Deal | undefined {
  return line.deal ?? (amountLeads(line) ? dealOf(line) : undefined)
}

/** The agreed price or amount for `count` small units. If a discount was typed since, it is that percentage of `original`. */
function agreed(deal: Deal, rate: Rate, count: Num | undefined, original: number) {
  return isPresent(deal.discountRate) ? at([deal.discountRate, 100], original) : at(rate, count)
}

/** The agreed prices for a unit that holds `unitConvert` small ones. */
export function pricesAt(deal: Deal, unitConvert: Num | undefined): Pick<Deal, 'unitPrice' | 'originalPrice'> {
  const convert = figure(unitConvert) || 1
  if (convert === (figure(deal.unitConvert) || 1))
    return pick(deal, ['unitPrice', 'originalPrice'])
  const originalPrice = at(originalRate(deal), convert).to4()
  return { unitPrice: agreed(deal, agreedRate(deal), convert, originalPrice).to4(), originalPrice }
}

/** The amounts of a line by its deal. Undefined if a price was agreed on, and only the quantity is new: price × quantity gives them. */
function amountsAt(deal: Deal, { quantity, unitConvert }: Line): Pick<Line, 'unitAmount' | 'originalAmount'> | undefined {
  const { unitAmount, originalAmount } = deal
  const isWhole = figure(quantity) !== 0 && Math.abs(figure(quantity)) === Math.abs(figure(deal.quantity)) && isPresent(unitAmount) && isPresent(originalAmount)
  if (!isWhole && !amountLeads(deal) && (figure(unitConvert) || 1) === (figure(deal.unitConvert) || 1))
    return undefined
  const original = at(isWhole ? [originalAmount, deal.quantity] : originalRate(deal), quantity).to2()
  return { unitAmount: agreed(deal, isWhole ? [unitAmount, deal.quantity] : agreedRate(deal), quantity, original).to2(), originalAmount: original }
}

/** Notes that the user has set a price or an amount. On a line with a document's price it holds in every unit, as that price did. */
export function agreeAnew(line: Line, leads: 'price' | 'amount'): void {
  const isFixed = line.deal?.isFixed
  line.unitPriceIsForward = leads === 'price'
  line.deal = leads === 'amount' || isFixed ? { ...dealOf(line), isFixed } : undefined
}

/** Sets a line's amounts by its deal after a change of quantity, unit or discount. `unitPriceIsForward`: price × quantity gives them. */
export function followDeal(line: Line): void {
  const amounts = line.deal && amountsAt(line.deal, line)
  Object.assign(line, amounts)
  line.unitPriceIsForward = !amounts || calc(figure(line.unitPrice)).times(figure(line.unitQuantity)).to2() === amounts.unitAmount
}

/** The line's deal with the discount that was typed, which then holds for every later quantity too. */
export function discountDeal({ deal, discountRate }: Line): Deal | undefined {
  return deal && { ...deal, discountRate, unitPrice: at([discountRate, 100], deal.originalPrice).to4() }
}
