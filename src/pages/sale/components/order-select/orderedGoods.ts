import type { Bill, Line, OrderLine, WantedLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { PricedParty } from '@/bills/lines/price'
import { pick } from 'es-toolkit'
import { sale } from '@/bills/kinds/sale/trade'
import { PRICE_TYPE } from '@/bills/kinds/saleOrder/constants'
import { billedTo } from '@/bills/kinds/selling/earmarked'
import { originOf } from '@/bills/kinds/selling/origin'
import { AGREED_PRICES } from '@/bills/kinds/selling/saleLine'
import { CALC_TRIGGER, calcLine, figure } from '@/bills/lines/calculation'
import { dealOf } from '@/bills/lines/deal'
import { agreeOn, fillPrice } from '@/bills/lines/price'
import { isBlank } from '@/bills/settlement/rules/amounts'

const [ORDERED] = AGREED_PRICES

export const isLimited = ({ quantityLimit }: OrderLine) => !isBlank(quantityLimit)

export function isShippable(ordered: OrderLine): boolean {
  return !isLimited(ordered) || (figure(ordered.quantityLimit) !== 0 && figure(ordered.shippableQuantity) > 0)
}

/** How much can be taken at most, in small units. A line without a limit may still say what is left of it. */
export const mostOf = ({ shippableQuantity }: OrderLine) => figure(shippableQuantity) > 0 ? figure(shippableQuantity) : undefined

/** What a tick takes, in small units: all that is left or, of a line without a limit, one of its unit, such as a box. */
export function wholeOf(ordered: OrderLine, { unitConvert }: Line): number {
  return isLimited(ordered) ? figure(ordered.shippableQuantity) : Math.min(figure(unitConvert, 1), mostOf(ordered) ?? Infinity)
}

const hasSetPrice = ({ priceType }: Line) => priceType === PRICE_TYPE.SET

/** Whether the order's price holds, and not what the customer would pay today. */
export function isAgreed(ordered: OrderLine, bill: Bill): boolean {
  return hasSetPrice(ordered) || originOf(bill).isCommonOrder
}

/** Whether a line that the server has filled in still needs a price. Gifts need none, nor do lines that keep the order's price. */
export function lacksPrice({ id, originalPrice, isGift }: Line, ordered: OrderLine[], bill: Bill): boolean {
  return !figure(originalPrice) && !isGift && !ordered.some(line => line.id === id && isAgreed(line, bill))
}

/** Gives `line` the other line's price, converted to the unit of `line`, and works out the amounts. */
function keepPrice(line: Line, { discountRate = 100, deal, ...agreed }: Line): void {
  line.discountRate = discountRate
  agreeOn(line, deal ?? dealOf(agreed))
  calcLine(line, CALC_TRIGGER.ASSIST_QUANTITY, sale.lines)
}

const ASKED = ['id', 'goodsId', 'warehouseId', 'unitQuantity', 'unitType', 'unitPriceIsForward', 'isGift'] as const

/** What the server is asked to fill in: the ticked lines of the order and, `beside` them, those that were added by hand. */
export function wantedLines(ticked: OrderLine[], beside: Line[]): WantedLine[] {
  return [
    ...ticked.map(line => ({
      ...pick(line, [...ASKED, 'quantity']),
      ...hasSetPrice(line) && { ...pick(line, ['unitPrice', 'unitAmount']), discount: 100 },
      isOrderGoods: true,
    })),
    ...beside.map(line => pick(line, [...ASKED])),
  ]
}

const BATCHES = ['manufactureDate', 'manufactureDateRemarks', 'billManufactureDate'] as const

const OF_TYPE = [
  'saleSpecialCode',
  'saleSpecialName',
  'saleIconPath',
  'isGift',
  'isSubsidy',
  'subsidyAmount',
  'supplierId',
  'supplierName',
  'isAmountClearing',
  'isJudgeNegativeGrossProfit',
  'isCompareBasePrice',
] as const

function shipped(answered: Line, ordered: OrderLine, bill: Bill, isForOther: boolean): Line {
  const earlier = bill.billDetail.find(({ busiOrderGoodsId }) => busiOrderGoodsId === ordered.id)
  const line: Line = {
    ...answered,
    ...earlier && figure(earlier.quantity) === figure(answered.quantity) && pick(earlier, [...BATCHES]),
    ...pick(ordered, ['shippableQuantity', 'shippableQuantityUnit', 'quantityLimit', 'quantityLimitUnit', 'priceType']),
    busiOrderGoodsId: ordered.id,
    priceSource: hasSetPrice(ordered) ? ORDERED : answered.priceSource,
    isSubsidy: true,
    remarks: ordered.remarks || earlier?.remarks || '',
    unitPriceIsForward: ordered.unitPriceIsForward,
  }
  // The line was taken before: the price that it has on the sale holds for another quantity too.
  if (earlier && !isForOther && earlier.unitType === line.unitType)
    keepPrice(Object.assign(line, pick(earlier, ['priceSource', 'priceId'])), earlier)
  else if (isAgreed(ordered, bill))
    keepPrice(line, ordered)
  return line
}

/** A line that was added by hand. The server has priced it without knowing what was chosen for it on the phone. */
function kept(answered: Line, earlier: Line): Line {
  const line: Line = { ...answered, ...pick(earlier, [...OF_TYPE, ...BATCHES, 'quantity', 'unitAssist', 'remarks', 'parentId', 'associatedFlag']) }
  calcLine(line, CALC_TRIGGER.ASSIST_QUANTITY, sale.lines)
  return line
}

/** Turns the server's answer into lines of the sale, under new ids. `isForOther`: they go to another customer than before, at his own prices. */
export function soldLinesOf(answered: Line[], ordered: OrderLine[], bill: Bill, ids: string[], isForOther = false, party: PricedParty = {}): Line[] {
  const newIds = new Map(answered.map(({ id }, index) => [id, ids[index]]))
  return answered.map((answer) => {
    const source = ordered.find(({ id }) => id === answer.id)
    if (lacksPrice(answer, ordered, bill)) {
      fillPrice(answer, party, sale.lines)
      calcLine(answer, CALC_TRIGGER.ASSIST_QUANTITY, sale.lines)
    }
    const line = source ? shipped(answer, source, bill, isForOther) : kept(answer, bill.billDetail.find(({ id }) => id === answer.id) ?? answer)
    return {
      ...line,
      id: newIds.get(answer.id)!,
      parentId: line.parentId && newIds.get(line.parentId),
      autoUnitPrice: answer.unitPrice,
      autoDiscountRate: answer.discountRate,
    }
  })
}

/** The sale, now for `store`. If the store only buys goods that were quoted to it, lines that aren't from the order are removed. */
export function forStore(bill: Bill, store: Customer): Bill {
  return {
    ...bill,
    ...billedTo(store),
    billDetail: bill.billDetail.filter(({ busiOrderGoodsId }) => busiOrderGoodsId || !(store.isOffer && store.isOnlyOfferGoods)),
  }
}
