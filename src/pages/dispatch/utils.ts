import type { Num } from '@/api/bill'
import type { UnitEntry } from '@/api/goods'
import type { StockLine } from '@/api/stockModel'
import type { StockRules } from '@/bills/kinds/stock/lines'
import { pick } from 'es-toolkit'
import { amountAt, calcQuantity, convertOf, edited, isNonZero, takeUnit } from '@/bills/kinds/stock/lines'
import { calcCost, figure, TYPED_PRICE } from '@/bills/lines/calculation'
import { inOtherUnit } from '@/bills/lines/price'
import { sumOf } from '@/bills/lines/sum'
import { getBusiSetup } from '@/common/utils/auth'
import { calc } from '@/common/utils/calc'
import { convertMultiUnit, getUnitInfo } from '@/common/utils/unit'

export const SAME_PRICE = 0
export const CHANGED_PRICE = 1

/** The types that the tenant allows, in the order of their codes. */
export function allocateTypes(): { text: string }[] {
  const { enableWarehouseAcct, enablePrichgDispatch } = getBusiSetup() ?? {}
  return [{ text: '同价调拨' }, ...enableWarehouseAcct && enablePrichgDispatch ? [{ text: '变价调拨' }] : []]
}

/** The fields of a line that hold its price, amount and price list on a transfer of that type. */
export function priceFields(type: number) {
  return type === CHANGED_PRICE
    ? { price: 'unitPrice', amount: 'unitAmount', list: 'changePriceList' } as const
    : { price: 'referenceUnitPrice', amount: 'referenceUnitAmount', list: 'samePriceList' } as const
}

export function transferRules(type: number): StockRules {
  const { price, amount, list } = priceFields(type)

  function revalue(line: StockLine) {
    if (type !== CHANGED_PRICE)
      Object.assign(line, { unitPrice: '', unitAmount: '' })
    line.costAmount = amountAt(line.unitCostPrice, line)
    line[amount] = amountAt(line[price], line)
  }

  function recount(line: StockLine) {
    calcQuantity(line)
    revalue(line)
  }

  /** Looks up the price for the new unit in the line's price list. A typed price is converted instead; without a list, any price is. */
  function changeUnit(line: StockLine, unit: UnitEntry) {
    if (figure(line[price]) && (line.priceSource === TYPED_PRICE || !line[list]?.length)) {
      // Converted from the unit for which it was typed, not from the last one: each conversion rounds.
      const { scaledPrice: before } = line
      const typed = before && before.price === line[price] ? before.typed : { price: line[price]!, convert: convertOf(line) }
      line[price] = inOtherUnit(typed.price, typed.convert, unit.convertRelation)
      line.scaledPrice = { price: line[price], typed }
    }
    // Goods without a price in the old unit may have one in the new.
    else if (line[price] !== '' && line.priceSource !== TYPED_PRICE) {
      const listed = line[list]?.find(({ unitType }) => unitType === unit.unitType)
      Object.assign(line, { [price]: listed?.price ?? 0, priceSource: listed?.pricetypeName ?? '' })
    }
    takeUnit(line, unit)
    line.unitCostPrice = inOtherUnit(line.costPrice, 1, unit.convertRelation)
    recount(line)
  }

  return { recount, revalue, changeUnit }
}

export function typePrice(line: StockLine, type: number, text: Num): void {
  const { price, amount } = priceFields(type)
  Object.assign(line, { priceSource: TYPED_PRICE, [price]: text === '' ? '' : figure(text) })
  if (text !== '')
    line[amount] = amountAt(text, line)
}

export function typeAmount(line: StockLine, type: number, text: Num): void {
  const { price, amount } = priceFields(type)
  Object.assign(line, { priceSource: TYPED_PRICE, [amount]: text === '' ? '' : figure(text) })
  if (text !== '')
    line[price] = calc(figure(text)).div(figure(line.unitQuantity, 1)).to4()
}

/** What the server offers for a line on a transfer of that type. */
function offeredPrice(offer: Partial<StockLine> | undefined, type: number) {
  return type === CHANGED_PRICE
    ? { source: offer?.changePriceSource, price: offer?.changePrice || 0, amount: offer?.changePriceAmount || 0 }
    : { source: offer?.samePriceSource, price: offer?.samePrice || 0, amount: offer?.samePriceAmount || 0 }
}

/** A goods on offer, with the price that counts. */
export function withOfferedPrice(goods: StockLine, type: number): StockLine {
  const fields = priceFields(type)
  const { source, price, amount } = offeredPrice(goods, type)
  return { ...goods, priceSource: source, [fields.price]: price, [fields.amount]: amount }
}

export function repriced(lines: StockLine[], offers: Partial<StockLine>[], type: number): StockLine[] {
  return lines.map((line) => {
    const offer = offers.find(({ id }) => id === line.id)
    const { source, price, amount } = offeredPrice(offer, type)
    return { ...line, ...offer && pick(offer, ['samePriceList', 'changePriceList']), priceSource: source || TYPED_PRICE, unitPrice: price, referenceUnitPrice: price, unitAmount: amount, referenceUnitAmount: amount }
  })
}

/** The line of a flavour. The user types its transfer price later, and if he has chosen the unit himself, its reference price too. */
export function flavourLine(goods: StockLine, unit: UnitEntry, typed: Pick<StockLine, 'unitQuantity' | 'quantity'>, isUnitChosen: boolean): StockLine {
  const referenceUnitPrice = isUnitChosen ? 0 : inOtherUnit(goods.refPurchasePrice, convertOf(goods), unit.convertRelation)
  return edited(goods, (line) => {
    takeUnit(line, unit)
    Object.assign(line, typed, { referenceUnitPrice, priceSource: isUnitChosen ? TYPED_PRICE : '参考采购价' })
    calcCost(line)
    transferRules(SAME_PRICE).recount(line)
  })
}

/** The quantity of all lines together, by the size of the units: 3大2中5小. */
export function calcTotalAssist(lines: StockLine[]): string {
  const splits = lines.filter(isNonZero).map(line => convertMultiUnit(line.quantity, getUnitInfo(line)))
  return ([['bigUnitQuantity', '大'], ['middleUnitQuantity', '中'], ['smallUnitQuantity', '小']] as const).map(([part, rank]) => {
    const total = sumOf(splits.map(split => split[part]))
    return total ? `${total}${rank}` : ''
  }).join('')
}
